/*
 * Settles a purchase on the market for either kind of seller. Buy looks for the id among the
 * simulated offers first and in MarketTable next; the purchase then runs through PlayerStore, as
 * Act for the buyer alone or as ChangeBoth for buyer and seller. Both routes share Receive, which
 * takes the gold and adds the copy, and both end in AddSale, which refuses a listing id that
 * already has a sale.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Trading.V1;

namespace Fieldmark.Backend.Trading;

/// <summary>Purchases on the market. Of two who want the same copy one gets it, and the other pays nothing.</summary>
sealed class Buying(GameWorld world, PlayerStore players, PlayerClock clock, MarketTable table, Progress progress, MarketView view)
{
    public async Task<BuyNowResponse> Buy(Player buyer, string? request, string id)
    {
        if (Market.Find(world, id, clock.Now) is { } offer)
            return await FromRival(buyer, request, Listing.Of(offer));
        if (await table.Find(id) is { } order && await players.Find(order.Seller) is { } seller)
            return await FromPlayer(buyer, request, seller, order);
        // Refused in the buyer's turn, where a purchase that is sent again finds the answer that it had.
        return await players.Change<BuyNowResponse>(buyer, request, _ => throw new Refusal(ErrorCodes.SellOrderGone));
    }

    async Task<BuyNowResponse> FromRival(Player buyer, string? request, Listing offer)
    {
        var copy = new OwnedCard(Guid.NewGuid().ToString("N"), offer.CardId, offer.Printable);
        // The change below sets this to false, so it stays true only when Act returns without
        // running it.
        var isRemembered = true;
        var answer = await players.Act(
            buyer, request,
            player =>
            {
                isRemembered = false;
                if (player.CompletePrints(world).Contains(offer.CardId))
                    throw new Refusal(ErrorCodes.SellOrderGone);
                return Receive(player, copy, offer.Price);
            },
            database => MarketTable.AddSale(database, offer, clock.Now));
        // A remembered answer may belong to another offer.
        if (!isRemembered)
            view.TakeOff(offer);
        return answer;
    }

    Task<BuyNowResponse> FromPlayer(Player buyer, string? request, Player seller, Listing listing)
    {
        if (seller.Id == buyer.Id)
            throw new Refusal(ErrorCodes.OwnSellOrder);
        return players.ChangeBoth(
            buyer, seller, request,
            (buying, selling) =>
            {
                // The row in the table only led here; the order in the seller's state gives the
                // copy and the price. OpenOrder throws by itself when the order is gone, so the
                // null check catches a seller without a state.
                var order = selling?.OpenOrder(listing.Id) ?? throw new Refusal(ErrorCodes.SellOrderGone);
                var (bought, answer) = Receive(buying, order.Copy, order.Price);
                return (bought, selling.Sell(order, Snapshot.ProfileOf(buying), clock.Now), answer);
            },
            database => MarketTable.AddSale(database, listing, clock.Now));
    }

    (PlayerState, BuyNowResponse) Receive(PlayerState player, OwnedCard copy, int price)
    {
        var card = world.Cards.GetValueOrDefault(copy.CardId) ?? throw new Refusal(ErrorCodes.CardUnknown);
        // Worked out before the copy is added: afterwards the buyer would own the card, and
        // ScoreDelta would be 0 for a new one too.
        var answer = new BuyNowResponse
        {
            StartingScore = player.PointsIn(world, card.Season),
            ScoreDelta = player.Owns(card.Id) ? 0 : Economy.CollectionPoints(card),
        };
        var paid = player.Pay(Currencies.Gold, price);
        return (progress.Did(paid with { Cards = paid.Cards.Add(copy) }, Feat.CardBought), answer);
    }
}
