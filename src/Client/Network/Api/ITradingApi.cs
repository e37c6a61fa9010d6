using System.Reactive;
using Fieldmark.Client.PlayerState;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <summary>The transfer market, and cards that are given up for coins.</summary>
public interface ITradingApi
{
    IObservable<Unit> AddToTransferList(string cardInstanceId);

    IObservable<Unit> RemoveFromTransferList(string cardInstanceId);

    IObservable<CreateSellOrderResponse> CreateSellOrder(string cardInstanceId, TimeSpan duration, int price);

    IObservable<Unit> CancelSellOrder(string sellOrderId);

    /// <summary>Prices that help the player to choose one.</summary>
    IObservable<GetSellOrderCreationViewModelResponse> GetSellOrderCreationViewModel(string cardId);

    /// <summary>
    /// An open call that takes queries and brings what there is. Whoever wants no more completes his side, reads to the end, and disposes it.
    /// </summary>
    Task<AsyncDuplexStreamingCall<SearchSellOrdersRequest, SearchSellOrdersResponse>> GetSearchSellOrderStream();

    IObservable<WatchSellOrderResponse> WatchSellOrder(string sellOrderId);

    IObservable<BuyNowResponse> BuyNow(string sellOrderId);

    IObservable<Unit> ReleaseCard(string cardInstanceId);

    /// <summary>What <see cref="BulkReleaseCards"/> would do.</summary>
    IObservable<EstimateBulkReleaseCardsOutcomeResponse> EstimateBulkReleaseCardsOutcome(string seasonId, CardTier cardTier, int batch);

    /// <summary>Gives up spare cards of a season, up to this tier.</summary>
    IObservable<Unit> BulkReleaseCards(string seasonId, CardTier cardTier, int batch);
}
