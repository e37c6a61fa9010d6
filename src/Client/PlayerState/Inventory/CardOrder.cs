namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>
/// The order of cards in every list. Cards that are equal by the sort type go by their ids, so no two lists differ; the direction turns
/// all of it around.
/// </summary>
sealed class CardOrder(SortType sortType, SortDirection direction) : IComparer<CardCollectionCardData?>
{
    readonly int _sign = direction == SortDirection.Descending ? -1 : 1;

    public int Compare(CardCollectionCardData? x, CardCollectionCardData? y)
    {
        if (x == null || y == null)
            return _sign * ((x == null ? 0 : 1) - (y == null ? 0 : 1));
        var (a, b) = (x.CardData, y.CardData);
        var order = sortType switch
        {
            SortType.CardNumber => CompareNumbers(a, b),
            SortType.Energy => a.Cost.Value.CompareTo(b.Cost.Value),
            SortType.Name => string.CompareOrdinal(a.SecondName, b.SecondName),
            SortType.Attack => a.Attack.Value.CompareTo(b.Attack.Value),
            SortType.Defence => a.Defence.Value.CompareTo(b.Defence.Value),
            SortType.Skill => a.Skill.Value.CompareTo(b.Skill.Value),
            SortType.Copies => x.Copies.CompareTo(y.Copies),
            SortType.Rarity => a.Tier.CompareTo(b.Tier),
            _ => 0,
        };
        return _sign * (order != 0 ? order : string.CompareOrdinal(a.Id, b.Id));
    }

    /// <summary>As an album is filled: season after season, by what is printed on the cards.</summary>
    static int CompareNumbers(CardData a, CardData b) =>
        a.Season != b.Season ? a.Season.CompareTo(b.Season) : string.CompareOrdinal(a.Number, b.Number);
}
