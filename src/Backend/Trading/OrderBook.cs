using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using static Games.Corvane.TesselMobilePresentation.Trading.V1.SearchSellOrdersRequest.Types;

namespace Fieldmark.Backend.Trading;

/// <summary>
/// Everything that is for sale, in memory and always sorted: read from the table once, and then kept in step with what is written.
/// A search is one walk through it, and never holds up the database's one thread, on which every player's change waits.
/// </summary>
sealed class OrderBook(GameWorld world, MarketTable table)
{
    /// <summary>Nobody looks through more, and clients take only so large an answer.</summary>
    const int MostFound = 5000;

    readonly Lock _lock = new();
    readonly SortedSet<Listing> _byPrice = SortedBy(listing => listing.Price);
    readonly SortedSet<Listing> _byExpiry = SortedBy(listing => listing.ExpiresAt.UtcTicks);
    readonly Dictionary<string, Listing[]> _bySeller = [];
    readonly HashSet<string> _boughtOffers = [];
    int? _hourOfOffers;
    volatile bool _isRead;

    /// <summary>Follows a change of a seller that has been kept; null when his account is gone.</summary>
    public void Follow(string seller, PlayerState? state)
    {
        lock (_lock)
            Replace(seller, state?.SellOrders.Select(order => Listing.Of(order, seller)) ?? []);
    }

    /// <summary>Follows the purchase of a simulated offer that has been kept.</summary>
    public void TakeOff(Listing offer)
    {
        lock (_lock)
        {
            _boughtOffers.Add(offer.Id);
            Remove(offer);
        }
    }

    /// <param name="complete">Numbered prints of which the buyer has all copies, so that no simulated player can sell one.</param>
    public async Task<SearchSellOrdersResponse> Search(
        string buyer, IReadOnlySet<string> complete, SearchSellOrdersRequest query, DateTimeOffset now)
    {
        if (!_isRead)
            await Read(now);
        var cards = query.Filters?.CardIds?.AllowedCardIds.ToHashSet();
        var printable = query.Filters?.Printability;
        var sorted = query.SortBy == SortByField.SortByTimeLeft ? _byExpiry : _byPrice;
        var found = new SearchSellOrdersResponse();
        lock (_lock)
        {
            Restock(now);
            foreach (var listing in query.SortOrder == SortOrder.Descending ? sorted.Reverse() : sorted)
            {
                var isWanted = (printable ?? listing.Printable) == listing.Printable && cards?.Contains(listing.CardId) != false;
                if (!isWanted || !listing.IsOpen(now) || listing.Seller == buyer)
                    continue;
                if (listing.Seller == Listing.Simulated && complete.Contains(listing.CardId))
                    continue;
                found.SellOrders.Add(listing.Message);
                if (found.SellOrders.Count == MostFound)
                    break;
            }
        }
        return found;
    }

    async Task Read(DateTimeOffset now)
    {
        var (orders, bought) = (await table.Unclosed(), await table.BoughtOffers(now));
        lock (_lock)
        {
            _boughtOffers.UnionWith(bought);
            // A seller who is known by now is known better than the rows know him.
            foreach (var ofSeller in orders.GroupBy(order => order.Seller).Where(ofSeller => !_bySeller.ContainsKey(ofSeller.Key)))
                Replace(ofSeller.Key, ofSeller);
            _isRead = true;
        }
    }

    void Restock(DateTimeOffset now)
    {
        if (_hourOfOffers == Market.HourOf(now))
            return;
        _hourOfOffers = Market.HourOf(now);
        Replace(Listing.Simulated, Market.Offers(world, now).Where(offer => !_boughtOffers.Contains(offer.Id)).Select(Listing.Of));
    }

    void Replace(string seller, IEnumerable<Listing> listings)
    {
        foreach (var listing in _bySeller.GetValueOrDefault(seller, []))
            Remove(listing);
        foreach (var listing in _bySeller[seller] = [.. listings])
        {
            _byPrice.Add(listing);
            _byExpiry.Add(listing);
        }
    }

    void Remove(Listing listing)
    {
        _byPrice.Remove(listing);
        _byExpiry.Remove(listing);
    }

    // The id decides between equals, so that they keep their places from one answer to the next.
    static SortedSet<Listing> SortedBy(Func<Listing, long> key) =>
        new(Comparer<Listing>.Create((a, b) => key(a) != key(b) ? key(a).CompareTo(key(b)) : string.CompareOrdinal(a.Id, b.Id)));
}
