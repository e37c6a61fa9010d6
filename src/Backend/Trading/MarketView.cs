using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Profile.V1;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Google.Protobuf.WellKnownTypes;
using static Games.Corvane.TesselMobilePresentation.Trading.V1.SearchSellOrdersRequest.Types;

namespace Fieldmark.Backend.Trading;

/// <summary>The market as a buyer sees it: the orders of players and the offers of simulated ones, side by side.</summary>
sealed class MarketView
{
    const int SalesInHistory = 5;

    /// <summary>Simulated players come and go without a word, and orders expire so.</summary>
    static readonly TimeSpan LookAgainAfter = TimeSpan.FromSeconds(30);

    readonly GameWorld _world;
    readonly PlayerStore _players;
    readonly MarketTable _table;
    readonly OpenOrders _orders;
    readonly TimeProvider _time;
    TaskCompletionSource _changed = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public MarketView(GameWorld world, PlayerStore players, MarketTable table, TimeProvider time)
    {
        (_world, _players, _table, _time) = (world, players, table, time);
        _orders = new(table);
        players.Changed += (before, after) =>
        {
            if (before is null || before.SellOrders == after?.SellOrders)
                return;
            _orders.Follow(before.Id, after);
            Refresh();
        };
    }

    /// <summary>Lets everybody who is looking look again.</summary>
    public void Refresh() => Interlocked.Exchange(ref _changed, new(TaskCreationOptions.RunContinuationsAsynchronously)).SetResult();

    /// <summary>Ends when the market may look different. Ask before looking, so that a change meanwhile isn't missed.</summary>
    public async Task NextChange(CancellationToken stop) =>
        await Volatile.Read(ref _changed).Task.WaitAsync(LookAgainAfter, _time, stop)
            .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);

    public async Task<SearchSellOrdersResponse> Search(string buyer, SearchSellOrdersRequest query)
    {
        var now = _time.GetUtcNow();
        var offers = Market.Offers(_world, now).Select(Listing.Of).ExceptBy(await _table.BoughtOffers(now), offer => offer.Id);

        var cards = query.Filters?.CardIds?.AllowedCardIds.ToHashSet();
        var printable = query.Filters?.Printability;
        var found = (await _orders.To(buyer, now)).Concat(offers)
            .Where(listing => cards?.Contains(listing.CardId) != false && (printable is null || printable == listing.Printable));
        return new() { SellOrders = { Sorted(found, query).Select(listing => listing.Message) } };
    }

    /// <summary>One order or offer, also when it is over: it has no time left then. Null when nothing is known of it.</summary>
    public async Task<WatchSellOrderResponse?> Describe(string id)
    {
        var now = _time.GetUtcNow();
        if (Market.Recall(_world, id, now) is { } offer)
        {
            var isOpen = Market.IsOpen(offer, now) && !(await _table.BoughtOffers(now)).Contains(id);
            return Watched(Listing.Of(offer), Selling.TraderOf(id), isOpen);
        }
        return await _table.Find(id) is { } order && (await _players.Find(order.Seller))?.State is { } seller
            ? Watched(order.Listing, Snapshot.ProfileOf(seller), now < order.ClosesAt)
            : null;
    }

    public static WatchSellOrderResponse Closed(WatchSellOrderResponse order) => new(order) { ExpiresAt = new() };

    /// <summary>What players paid for a card lately, filled up with what simulated ones did.</summary>
    public async Task<IEnumerable<(bool Printable, int Price)>> RecentSales(Card card)
    {
        var now = _time.GetUtcNow();
        var sales = await _table.Sales(card.Id, now.AddDays(-Market.DaysOfHistory), SalesInHistory);
        return sales.Concat(Market.RecentSales(card, now)).Take(SalesInHistory);
    }

    // Listings always come in the same order and the sort is stable, so equal offers keep their places from one answer to the next.
    static IEnumerable<Listing> Sorted(IEnumerable<Listing> listings, SearchSellOrdersRequest query)
    {
        var sign = query.SortOrder == SortOrder.Descending ? -1 : 1;
        var byTime = query.SortBy == SortByField.SortByTimeLeft;
        return listings.OrderBy(listing => sign * (byTime ? listing.ExpiresAt.UtcTicks : listing.Price));
    }

    static WatchSellOrderResponse Watched(Listing listing, Profile seller, bool isOpen)
    {
        var order = new WatchSellOrderResponse
        {
            CardId = listing.CardId,
            ExpiresAt = listing.ExpiresAt.ToTimestamp(),
            Printable = listing.Printable,
            SellerProfile = seller,
            CurrencyId = Currencies.Gold,
            BuyNowAmount = listing.Price,
        };
        return isOpen ? order : Closed(order);
    }
}
