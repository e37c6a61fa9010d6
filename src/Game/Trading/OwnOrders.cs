/*
 * Narrows the player's sell orders in memory by printability, ownership and card data, then sorts
 * what is left. The two filters are merged for the work and handed back unmerged with the result.
 */
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Trading;

namespace Fieldmark.Game.Trading;

/// <summary>Filters and sorts the player's own orders, as the backend does it with those of others.</summary>
static class OwnOrders
{
    public static FilteredActiveSellOrders Filter(TradingCardData[] orders, CardFilterParameters chosen, CardFilterParameters narrower)
    {
        var filter = chosen.WithOverride(narrower, includeSort: false);
        var terms = CardFilterParametersUtils.GetSearchTerms(filter);
        // A null Printable or Owned falls back to the order's own value, so the comparison holds
        // and nothing is dropped.
        var kept = orders
            .Where(order => (filter.Printable ?? order.IsPrintable) == order.IsPrintable)
            .Where(order => (filter.Owned ?? order.IsOwned) == order.IsOwned)
            .Where(order => CardFilterParametersUtils.CardDataMatchesFilter(order.CardData, filter, terms));
        return new([.. CardOrder.Of(filter.SortType).Sort(kept, filter.SortDirection, order => order)], chosen, narrower);
    }
}
