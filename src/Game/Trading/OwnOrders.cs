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
        var sign = filter.SortDirection == SortDirection.Descending ? -1 : 1;
        var kept = orders
            .Where(order => (filter.Printable ?? order.IsPrintable) == order.IsPrintable)
            .Where(order => (filter.Owned ?? order.IsOwned) == order.IsOwned)
            .Where(order => CardFilterParametersUtils.CardDataMatchesFilter(order.CardData, filter, terms))
            .Order(Comparer<TradingCardData>.Create((a, b) => sign * CompareCards(a, b, filter.SortType)));
        return new([.. kept], chosen, narrower);
    }

    static int CompareCards(TradingCardData a, TradingCardData b, SortType sortType)
    {
        var (first, second) = (a.CardData, b.CardData);
        var byKey = sortType switch
        {
            SortType.Energy => first.Cost.Value.CompareTo(second.Cost.Value),
            SortType.Name => string.CompareOrdinal(first.SecondName, second.SecondName),
            SortType.Attack => first.Attack.Value.CompareTo(second.Attack.Value),
            SortType.Defence => first.Defence.Value.CompareTo(second.Defence.Value),
            SortType.Skill => first.Skill.Value.CompareTo(second.Skill.Value),
            SortType.Rarity => first.Tier.CompareTo(second.Tier),
            SortType.Price => a.Price.CompareTo(b.Price),
            SortType.TimeRemaining => a.ExpiresAt.CompareTo(b.ExpiresAt),
            _ => 0,
        };
        return byKey != 0 ? byKey : string.CompareOrdinal(first.Id, second.Id);
    }
}
