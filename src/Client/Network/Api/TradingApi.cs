/*
 * Carries the transfer market and the release of cards to the trading service. Changes and single
 * questions are unary calls under the usual deadline: those whose answer matters return it, the
 * others only a Unit. A single sell order is followed by a reopening stream, and searches run over
 * a two-way call that the caller owns.
 */
using System.Reactive;
using Fieldmark.Client.PlayerState;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="ITradingApi"/>
public sealed class TradingApi : BaseApi<TradingService.TradingServiceClient>, ITradingApi
{
    public IObservable<Unit> AddToTransferList(string cardInstanceId) =>
        Do(options => Client.AddToTransferListAsync(new() { CardInstanceId = cardInstanceId }, options));

    public IObservable<Unit> RemoveFromTransferList(string cardInstanceId) =>
        Do(options => Client.RemoveFromTransferListAsync(new() { CardInstanceId = cardInstanceId }, options));

    /// <summary>
    /// The time span becomes a protobuf duration, so an hour and a half is sent as 5400 seconds;
    /// the price goes unchanged as the currency amount.
    /// </summary>
    public IObservable<CreateSellOrderResponse> CreateSellOrder(string cardInstanceId, TimeSpan duration, int price) =>
        Ask(options =>
            Client.CreateSellOrderAsync(
                new() { CardInstanceId = cardInstanceId, Duration = duration.ToDuration(), CurrencyAmount = price }, options));

    public IObservable<Unit> CancelSellOrder(string sellOrderId) =>
        Do(options => Client.CancelSellOrderAsync(new() { SellOrderId = sellOrderId }, options));

    public IObservable<GetSellOrderCreationViewModelResponse> GetSellOrderCreationViewModel(string cardId) =>
        Ask(options => Client.GetSellOrderCreationViewModelAsync(new() { CardId = cardId }, options));

    /// <summary>
    /// No query is sent here: the caller writes the first one. Unlike the observables, this begins
    /// with the method call and not with a subscription.
    /// </summary>
    public Task<AsyncDuplexStreamingCall<SearchSellOrdersRequest, SearchSellOrdersResponse>> GetSearchSellOrderStream() =>
        Converse(options => Client.SearchSellOrders(options));

    /// <summary>
    /// The stream doesn't complete by itself, even once the order is closed; the subscriber has to
    /// dispose it.
    /// </summary>
    public IObservable<WatchSellOrderResponse> WatchSellOrder(string sellOrderId) =>
        Watch(options => Client.WatchSellOrder(new() { SellOrderId = sellOrderId }, options));

    public IObservable<BuyNowResponse> BuyNow(string sellOrderId) =>
        Ask(options => Client.BuyNowAsync(new() { SellOrderId = sellOrderId }, options));

    public IObservable<Unit> ReleaseCard(string cardInstanceId) =>
        Do(options => Client.ReleaseCardAsync(new() { CardInstanceId = cardInstanceId }, options));

    /// <summary>
    /// Fills the same three fields as BulkReleaseCards. Keep the two alike, or the player is shown
    /// an outcome other than the one that follows.
    /// </summary>
    public IObservable<EstimateBulkReleaseCardsOutcomeResponse> EstimateBulkReleaseCardsOutcome(
        string seasonId, CardTier cardTier, int batch) =>
        Ask(options =>
            Client.EstimateBulkReleaseCardsOutcomeAsync(
                new() { SeasonId = seasonId, UpToTier = cardTier.ToAPI(), Batch = batch }, options));

    /// <summary>
    /// The tier is an upper bound and not an exact match, so lower tiers are given up too.
    /// </summary>
    public IObservable<Unit> BulkReleaseCards(string seasonId, CardTier cardTier, int batch) =>
        Do(options => Client.BulkReleaseCardsAsync(new() { SeasonId = seasonId, UpToTier = cardTier.ToAPI(), Batch = batch }, options));

    protected override TradingService.TradingServiceClient CreateClient(ChannelBase channel) => new(channel);
}
