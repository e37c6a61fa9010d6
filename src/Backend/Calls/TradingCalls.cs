using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Cards that players part with: set aside for the market, or released for gold. The market itself is still closed.</summary>
sealed class TradingCalls(PlayerStore players, GameWorld world, Progress progress) : TradingService.TradingServiceBase
{
    public override Task<Empty> AddToTransferList(AddToTransferListRequest request, ServerCallContext call) => players.Change(call, player =>
    {
        var copy = Find(player, request.CardInstanceId);
        return player.TransferList.Contains(copy.Id) ? player : player with { TransferList = player.TransferList.Add(copy.Id) };
    });

    public override Task<Empty> RemoveFromTransferList(RemoveFromTransferListRequest request, ServerCallContext call) => players.Change(call, player =>
        player.TransferList.Contains(request.CardInstanceId) ? player with { TransferList = player.TransferList.Remove(request.CardInstanceId) } : player);

    public override Task<Empty> ReleaseCard(ReleaseCardRequest request, ServerCallContext call) => players.Change(call, player =>
    {
        var copy = Find(player, request.CardInstanceId);
        if (player.Cards.Count(other => other.CardId == copy.CardId) == 1 && player.Decks.Exists(deck => deck.CardIds.Contains(copy.CardId)))
            throw new Refusal(ErrorCodes.LastCopyInDeck);
        return player.Release(world, progress, [copy]);
    });

    public override Task<EstimateBulkReleaseCardsOutcomeResponse> EstimateBulkReleaseCardsOutcome(
        EstimateBulkReleaseCardsOutcomeRequest request, ServerCallContext call)
    {
        var copies = call.State().Surplus(world, request.SeasonId, request.UpToTier, request.Batch);
        return Task.FromResult(new EstimateBulkReleaseCardsOutcomeResponse
        {
            CardsReleased = copies.Count,
            CurrencyId = Currencies.Gold,
            CoinsAwarded = copies.Worth(world),
        });
    }

    public override Task<Empty> BulkReleaseCards(BulkReleaseCardsRequest request, ServerCallContext call) => players.Change(call, player =>
        player.Release(world, progress, player.Surplus(world, request.SeasonId, request.UpToTier, request.Batch)));

    public override Task<GetSellOrderCreationViewModelResponse> GetSellOrderCreationViewModel(
        GetSellOrderCreationViewModelRequest request, ServerCallContext call) => throw Closed();

    public override Task<CreateSellOrderResponse> CreateSellOrder(CreateSellOrderRequest request, ServerCallContext call) => throw Closed();

    public override Task<Empty> CancelSellOrder(CancelSellOrderRequest request, ServerCallContext call) => throw Closed();

    public override Task SearchSellOrders(
        IAsyncStreamReader<SearchSellOrdersRequest> requests, IServerStreamWriter<SearchSellOrdersResponse> responses, ServerCallContext call) => throw Closed();

    public override Task WatchSellOrder(WatchSellOrderRequest request, IServerStreamWriter<WatchSellOrderResponse> responses, ServerCallContext call) => throw Closed();

    public override Task<BuyNowResponse> BuyNow(BuyNowRequest request, ServerCallContext call) => throw Closed();

    static Refusal Closed() => new(ErrorCodes.MarketClosed);

    // A machine whose clock is years behind has cards of seasons that it doesn't know yet.
    OwnedCard Find(PlayerState player, string copy) =>
        player.Cards.Find(owned => owned.Id == copy && world.Cards.ContainsKey(owned.CardId)) ?? throw new Refusal(ErrorCodes.CardUnknown);
}
