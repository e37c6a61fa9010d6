/*
 * Carries an order through its life as steps from one PlayerState to the next, which the caller
 * has to keep. Order checks the terms and fixes tax and closing times, and List then moves the
 * copy out of the seller's cards into SellOrders. From there it leaves through Sell, for gold, or
 * through TakeBack, which Cancel and CloseDueOrders share.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Profile.V1;
using Google.Protobuf.WellKnownTypes;
using WatchResponse = Games.Corvane.TesselMobilePresentation.Ui.V1.WatchResponse;

namespace Fieldmark.Backend.Trading;

/// <summary>The life of a sell order in its seller's state: listed, and then sold, taken back or expired.</summary>
static class Selling
{
    /// <summary>The market is everybody's: nobody fills it alone.</summary>
    public const int MostOrders = 100;

    /// <summary>
    /// Durations compare by value, so one from a request is found here if its seconds and
    /// nanoseconds equal those of a listing length.
    /// </summary>
    static readonly Duration[] Durations = [.. Market.ListingDays.Select(days => TimeSpan.FromDays(days).ToDuration())];

    public static SellOrder Order(Card card, OwnedCard copy, int price, Duration? duration, DateTimeOffset now)
    {
        if (duration is null || !Durations.Contains(duration))
            throw new Refusal(ErrorCodes.RequestInvalid);
        if (price < Market.LowestPrice(card.Tier) || price > Market.HighestPrice(card))
            throw new Refusal(ErrorCodes.PriceOutOfBounds);
        // Made first because SoldAt takes it too, and TraderOf later picks the simulated buyer by
        // it.
        var id = Guid.NewGuid().ToString("N");
        var expiresAt = now + duration.ToTimeSpan();
        var rivalBuysAt = Market.SoldAt(id, card, copy.Printable, price, now, expiresAt);
        return new(id, copy, price, Market.TaxOf(card.Tier, price), expiresAt, rivalBuysAt) { ListedAt = now };
    }

    public static PlayerState List(this PlayerState player, GameWorld world, SellOrder order)
    {
        if (player.SellOrders.Count >= MostOrders)
            throw new Refusal(ErrorCodes.TooManySellOrders);
        var after = player with
        {
            Cards = player.Cards.Remove(order.Copy),
            TransferList = player.TransferList.Remove(order.Copy.Id),
            SellOrders = player.SellOrders.Add(order),
        };
        // While another copy is left, no deck or team loses the card. The check needs the new
        // state, from which the copy is already gone.
        if (!after.Owns(order.Copy.CardId))
            RequireTeamWithout(after, world, world.Cards[order.Copy.CardId]);
        return after;
    }

    public static SellOrder OpenOrder(this PlayerState player, string id) =>
        player.SellOrders.Find(order => order.Id == id) ?? throw new Refusal(ErrorCodes.SellOrderGone);

    /// <summary>
    /// The fee is half the tax, rounded down, but at least 1: a tax of 5 costs 2, and a tax of 1
    /// costs 1.
    /// </summary>
    public static PlayerState Cancel(this PlayerState player, SellOrder order) =>
        player.Pay(Currencies.Gold, order.CancelFee()).TakeBack(order);

    public static PlayerState Sell(this PlayerState player, SellOrder order, Profile buyer, DateTimeOffset at)
    {
        // With a price of 200 and a tax of 10, Earn is given 190. The message reports what Earn
        // says has arrived.
        player = (player with { SellOrders = player.SellOrders.Remove(order) })
            .Earn(Currencies.Gold, order.Price - order.Tax, out var arrived);
        return player.Show(new WatchResponse
        {
            SellOrderCompleted = new()
            {
                SellOrderId = order.Id,
                CardId = order.Copy.CardId,
                Printable = order.Copy.Printable,
                CurrencyId = Currencies.Gold,
                BoughtAtPrice = order.Price,
                BoughtAt = at.ToTimestamp(),
                BuyerProfile = buyer,
                SellerReceived = arrived,
                TransactionTax = order.Tax,
            },
        });
    }

    /// <summary>Ends the orders whose time has come, in the order in which it came.</summary>
    public static PlayerState CloseDueOrders(this PlayerState player, DateTimeOffset now)
    {
        // The loop walks the orders as they were at the start, while player is replaced at each
        // step. A simulated sale is dated with its RivalBuysAt, not with now, so a seller who was
        // away learns when it happened.
        foreach (var order in player.SellOrders.Where(order => order.ClosesAt() <= now).OrderBy(order => order.ClosesAt()))
            player = order.RivalBuysAt is { } at ? player.Sell(order, TraderOf(order.Id), at) : player.TakeBack(order);
        return player;
    }

    /// <summary>The simulated player at the other end of an order or an offer.</summary>
    public static Profile TraderOf(string id)
    {
        var rival = Rivals.Pick(id, 1)[0];
        return new() { DisplayName = rival.Name, AvatarId = rival.AvatarId, BannerId = rival.BannerId };
    }

    // The copy is set aside again, ready for another try.
    static PlayerState TakeBack(this PlayerState player, SellOrder order) => player with
    {
        Cards = player.Cards.Add(order.Copy),
        TransferList = player.TransferList.Add(order.Copy.Id),
        SellOrders = player.SellOrders.Remove(order),
    };

    /// <summary>Nobody sells himself out of the game: his decks stay whole, and he can still field a team in the running season.</summary>
    static void RequireTeamWithout(PlayerState player, GameWorld world, Card sold)
    {
        if (player.Decks.Exists(deck => deck.CardIds.Contains(sold.Id)))
            throw new Refusal(ErrorCodes.LastCopyInDeck);
        if (!sold.IsPlayable || sold.Season != world.Running.Number)
            return;
        // Counts different cards, not copies: three copies of one forward count once. Ids that the
        // world doesn't know give null and drop out.
        var alike = player.Cards.Select(copy => copy.CardId).Distinct().Select(world.Cards.GetValueOrDefault)
            .Count(card => card is { IsPlayable: true } && card.Season == sold.Season && card.IsGoalkeeper == sold.IsGoalkeeper);
        if (sold.IsGoalkeeper && alike == 0)
            throw new Refusal(ErrorCodes.NotEnoughGoalkeepers);
        // One place in the team is the goalkeeper's, so Size - 1 others are enough, and one fewer
        // is refused.
        if (!sold.IsGoalkeeper && alike < DeckRules.Size - 1)
            throw new Refusal(ErrorCodes.NotEnoughPlayers);
    }
}
