/*
 * Serves the transfer list, the release of cards for gold, and the market. Changes to the player's
 * own cards and orders run inside PlayerStore.Act, where they are checked against the state they
 * change, while a purchase goes to Buying. The two market streams share a pattern: they ask for
 * the next change first, then read the market, write if the answer differs, and wait. Keep that
 * order, or a change during the reading could be missed.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.Trading;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using static Games.Corvane.TesselMobilePresentation.Trading.V1.GetSellOrderCreationViewModelResponse.Types;

namespace Fieldmark.Backend.Calls;

/// <summary>The market, and cards that are released for gold.</summary>
sealed class TradingCalls(
    PlayerStore players, GameWorld world, Progress progress, PlayerClock clock, Buying buying, MarketView market, Follow follow)
    : TradingService.TradingServiceBase
{
    public override Task<Empty> AddToTransferList(AddToTransferListRequest request, ServerCallContext call) =>
        players.Act(call, player =>
        {
            var copy = Find(player, request.CardInstanceId);
            // Adding a copy twice returns the player unchanged, so the list holds no duplicates.
            return player.TransferList.Contains(copy.Id) ? player : player with { TransferList = player.TransferList.Add(copy.Id) };
        });

    /// <summary>
    /// Unlike adding, this doesn't look for the card itself, so the entry of a copy that the player
    /// no longer has can still be removed. An id that isn't listed changes nothing.
    /// </summary>
    public override Task<Empty> RemoveFromTransferList(RemoveFromTransferListRequest request, ServerCallContext call) =>
        players.Act(call, player => player.TransferList.Contains(request.CardInstanceId)
            ? player with { TransferList = player.TransferList.Remove(request.CardInstanceId) }
            : player);

    public override Task<Empty> ReleaseCard(ReleaseCardRequest request, ServerCallContext call) => players.Act(call, player =>
    {
        var copy = Find(player, request.CardInstanceId);
        // Counts copies of the same card, this one included. With two copies and the card in a
        // deck, the first release passes and the second is refused.
        var isLast = player.Cards.Count(other => other.CardId == copy.CardId) == 1;
        if (isLast && player.Decks.Exists(deck => deck.CardIds.Contains(copy.CardId)))
            throw new Refusal(ErrorCodes.LastCopyInDeck);
        return player.Release(world, progress, [copy]);
    });

    public override Task<EstimateBulkReleaseCardsOutcomeResponse> EstimateBulkReleaseCardsOutcome(
        EstimateBulkReleaseCardsOutcomeRequest request, ServerCallContext call)
    {
        // The same selection as in BulkReleaseCards, so both agree while the cards stay the same.
        // Nothing is reserved: the release selects again from the state it finds, and may differ
        // from the estimate. Change the arguments in both places.
        var copies = call.State().Surplus(world, request.SeasonId, request.UpToTier, request.Batch);
        return Task.FromResult(new EstimateBulkReleaseCardsOutcomeResponse
        {
            CardsReleased = copies.Count,
            CurrencyId = Currencies.Gold,
            CoinsAwarded = copies.Worth(world),
        });
    }

    public override Task<Empty> BulkReleaseCards(BulkReleaseCardsRequest request, ServerCallContext call) =>
        players.Act(call, player =>
            player.Release(world, progress, player.Surplus(world, request.SeasonId, request.UpToTier, request.Batch)));

    public override async Task<GetSellOrderCreationViewModelResponse> GetSellOrderCreationViewModel(
        GetSellOrderCreationViewModelRequest request, ServerCallContext call)
    {
        var card = world.Cards.GetValueOrDefault(request.CardId) ?? throw new Refusal(ErrorCodes.CardUnknown);
        var response = new GetSellOrderCreationViewModelResponse();
        foreach (var (printable, price) in await market.RecentSales(card))
            response.RecentlySold.Add(new RecentlySoldCard { Printable = printable, CurrencyId = Currencies.Gold, BoughtAtPrice = price });
        return response;
    }

    public override Task<CreateSellOrderResponse> CreateSellOrder(CreateSellOrderRequest request, ServerCallContext call) =>
        players.Act(call, player =>
        {
            var copy = Find(player, request.CardInstanceId);
            // The lookup can't fail, since Find returns only copies whose card the world knows.
            var order = Selling.Order(world.Cards[copy.CardId], copy, request.CurrencyAmount, request.Duration, clock.Now);
            return (player.List(world, order), new CreateSellOrderResponse { SellOrderId = order.Id });
        });

    public override Task<Empty> CancelSellOrder(CancelSellOrderRequest request, ServerCallContext call) =>
        players.Act(call, player => player.Cancel(player.OpenOrder(request.SellOrderId)));

    public override Task<BuyNowResponse> BuyNow(BuyNowRequest request, ServerCallContext call) =>
        buying.Buy(call.Player(), call.RequestId(), request.SellOrderId);

    /// <summary>Answers every query, and the latest one again whenever its answer has become another.</summary>
    public override Task SearchSellOrders(
        IAsyncStreamReader<SearchSellOrdersRequest> requests, IServerStreamWriter<SearchSellOrdersResponse> responses,
        ServerCallContext call) => follow.UntilClosed(call, async closed =>
    {
        // The read of the next query is kept as a task, so that waiting for it and watching the
        // market can go on together. Only one read may be pending on a gRPC stream, so a new one
        // starts only after the last has been awaited.
        var reading = requests.MoveNext(closed);
        while (await reading)
        {
            var query = requests.Current;
            reading = requests.MoveNext(closed);
            // Forgotten for each query, so a new one gets an answer even when it equals the
            // previous query's.
            SearchSellOrdersResponse? sent = null;
            do
            {
                // Asked for before the search: a change while it runs then completes this task and
                // leads to another search.
                var change = market.NextChange(closed);
                var found = await market.Search(call.Player(), query, closed);
                if (!found.Equals(sent))
                    await responses.WriteAsync(sent = found, closed);
                // Ends on a new query, the end of the client's stream or a change in the market.
                // WhenAny doesn't throw when one of them is cancelled, hence the check that
                // follows.
                await Task.WhenAny(reading, change);
                closed.ThrowIfCancellationRequested();
            }
            while (!reading.IsCompleted);
        }
    });

    public override Task WatchSellOrder(
        WatchSellOrderRequest request, IServerStreamWriter<WatchSellOrderResponse> responses, ServerCallContext call) =>
        follow.UntilClosed(call, async closed =>
        {
            // The last description also decides what a missing order means: null here means that
            // it was never found in this call.
            WatchSellOrderResponse? sent = null;
            while (true)
            {
                var change = market.NextChange(closed);
                // An order that vanishes while watched is reported as closed, built from its last
                // description. One missing from the start has nothing to build on and is refused.
                var order = await market.Describe(request.SellOrderId)
                    ?? MarketView.Closed(sent ?? throw new Refusal(ErrorCodes.SellOrderGone));
                if (!order.Equals(sent))
                    await responses.WriteAsync(sent = order, closed);
                await change;
                // Stops the loop once the call has closed, before the market is read again.
                closed.ThrowIfCancellationRequested();
            }
        });

    // A machine whose clock is years behind has cards of seasons that it doesn't know yet.
    OwnedCard Find(PlayerState player, string copy) =>
        player.Cards.Find(owned => owned.Id == copy && world.Cards.ContainsKey(owned.CardId))
            ?? throw new Refusal(ErrorCodes.CardUnknown);
}
