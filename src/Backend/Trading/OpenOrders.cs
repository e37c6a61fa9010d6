using System.Collections.Immutable;
using Fieldmark.Backend.Players;

namespace Fieldmark.Backend.Trading;

/// <summary>
/// The table of orders in memory: read once, and then kept in step with what is written. Reading it for every search would hold up
/// the database's one thread, and with it every player's change.
/// </summary>
sealed class OpenOrders(MarketTable table)
{
    // Sorted, so that orders always come in the same sequence.
    ImmutableSortedDictionary<string, SellersOrder[]> _bySeller =
        ImmutableSortedDictionary.Create<string, SellersOrder[]>(StringComparer.Ordinal);

    volatile bool _isRead;

    /// <summary>Follows a change that has been kept.</summary>
    public void Follow(string seller, PlayerState? state)
    {
        var orders = state?.SellOrders.Select(order => new SellersOrder(Listing.Of(order), seller, order.ClosesAt())).ToArray() ?? [];
        ImmutableInterlocked.Update(ref _bySeller, all => all.SetItem(seller, orders));
    }

    public async Task<IEnumerable<Listing>> To(string buyer, DateTimeOffset now)
    {
        if (!_isRead)
        {
            // A seller who is known by now is known better than the rows know him.
            var read = (await table.Unclosed()).GroupBy(order => order.Seller)
                .ToDictionary(orders => orders.Key, orders => orders.ToArray());
            ImmutableInterlocked.Update(ref _bySeller, all => all.AddRange(read.Where(seller => !all.ContainsKey(seller.Key))));
            _isRead = true;
        }
        return _bySeller.Remove(buyer).Values.SelectMany(orders => orders)
            .Where(order => now < order.ClosesAt).Select(order => order.Listing);
    }
}
