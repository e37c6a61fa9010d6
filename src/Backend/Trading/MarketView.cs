using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Profile.V1;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Google.Protobuf.WellKnownTypes;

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
    readonly OrderBook _book;
    readonly TimeProvider _time;
    readonly TimeJumps _jumps;
    readonly Signal _changed = new();

    public MarketView(GameWorld world, PlayerStore players, MarketTable table, TimeProvider time, TimeJumps jumps)
    {
        (_world, _players, _table, _time, _jumps) = (world, players, table, time, jumps);
        _book = new(world, table);
        players.Changed += (before, after) =>
        {
            if (before is null || before.SellOrders == after?.SellOrders)
                return;
            _book.Follow(before.Id, after);
            _changed.Give();
        };
    }

    /// <summary>A player has bought a simulated offer.</summary>
    public void TakeOff(Listing offer)
    {
        _book.TakeOff(offer);
        _changed.Give();
    }

    /// <summary>Ends when the market may look different. Ask before looking, so that a change meanwhile isn't missed.</summary>
    public async Task NextChange(CancellationToken stop) =>
        await ((Task)Task.WhenAny(_changed.Next, _jumps.Next)).WaitAsync(LookAgainAfter, _time, stop)
            .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);

    public async Task<SearchSellOrdersResponse> Search(Player buyer, SearchSellOrdersRequest query, CancellationToken stop)
    {
        using var turn = await buyer.TurnsToSearch.Next(stop);
        return await _book.Search(buyer.Id, buyer.State?.CompletePrints(_world) ?? new HashSet<string>(), query, _time.GetUtcNow());
    }

    /// <summary>One order or offer, also when it is over: it has no time left then. Null when nothing is known of it.</summary>
    public async Task<WatchSellOrderResponse?> Describe(string id)
    {
        var now = _time.GetUtcNow();
        if (Market.Recall(_world, id, now) is { } offer)
        {
            var isOpen = offer.IsOpen(now) && !(await _table.BoughtOffers(now)).Contains(id);
            return Watched(Listing.Of(offer), Selling.TraderOf(id), isOpen);
        }
        return await _table.Find(id) is { } order && (await _players.Find(order.Seller))?.State is { } seller
            ? Watched(order, Snapshot.ProfileOf(seller), order.IsOpen(now))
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
