namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>What a list of cards is sorted by.</summary>
public enum SortType
{
    CardNumber = 0,
    Energy = 1,
    Name = 2,
    Attack = 3,
    Defence = 4,
    Skill = 5,
    Copies = 6,
    Rarity = 7,
    Price = 8,
    TimeRemaining = 9,
}

/// <summary>From which end a list is sorted.</summary>
public enum SortDirection
{
    Ascending = 0,
    Descending = 1,
}

/// <summary>A card with all that a list can know of it. What a list doesn't know is the same for all its cards.</summary>
public interface IListedCard
{
    CardData CardData { get; }

    int Copies => 0;

    int Price => 0;

    DateTime ExpiresAt => default;
}

/// <summary>An order in which the player can have a list of cards.</summary>
/// <param name="FirstDirection">The best come first, and names begin with A. The player can turn it round.</param>
public sealed record CardOrder(
    SortType Type, LocalizedString Name, Comparison<IListedCard> Compare, SortDirection FirstDirection = SortDirection.Ascending)
{
    const SortDirection BestFirst = SortDirection.Descending;

    /// <summary>In the order in which the player is offered them.</summary>
    public static IReadOnlyList<CardOrder> All { get; } =
    [
        new(SortType.CardNumber, "filters.sorting.cardNumber", CompareNumbers),
        new(SortType.Energy, "filters.sorting.energy", By(card => card.CardData.Cost.Value)),
        new(SortType.Name, "filters.sorting.name", (a, b) => string.CompareOrdinal(a.CardData.SecondName, b.CardData.SecondName)),
        new(SortType.Attack, "filters.sorting.attack", By(card => card.CardData.Attack.Value), BestFirst),
        new(SortType.Defence, "filters.sorting.defence", By(card => card.CardData.Defence.Value), BestFirst),
        new(SortType.Skill, "filters.sorting.skill", By(card => card.CardData.Skill.Value), BestFirst),
        new(SortType.Copies, "filters.sorting.copies", By(card => card.Copies), BestFirst),
        new(SortType.Rarity, "filters.sorting.rarity", By(card => (int)card.CardData.Tier), BestFirst),
        new(SortType.Price, "filters.sorting.price", By(card => card.Price)),
        new(SortType.TimeRemaining, "filters.sorting.timeRemaining", By(card => card.ExpiresAt)),
    ];

    public static CardOrder Of(SortType type) => All.First(order => order.Type == type);

    /// <summary>
    /// Sorts a list. Cards that are equal go by their ids, so no two lists differ, and unknown cards stand before all others; the
    /// direction turns all of it around.
    /// </summary>
    public IComparer<IListedCard?> In(SortDirection direction)
    {
        var sign = direction == SortDirection.Descending ? -1 : 1;
        return Comparer<IListedCard?>.Create((a, b) => sign * (
            a == null || b == null ? (a == null ? 0 : 1) - (b == null ? 0 : 1)
            : Compare(a, b) is not 0 and var order ? order
            : string.CompareOrdinal(a.CardData.Id, b.CardData.Id)));
    }

    static Comparison<IListedCard> By<T>(Func<IListedCard, T> key) where T : IComparable<T> => (a, b) => key(a).CompareTo(key(b));

    /// <summary>As an album is filled: season after season, by what is printed on the cards.</summary>
    static int CompareNumbers(IListedCard a, IListedCard b) => a.CardData.Season != b.CardData.Season
        ? a.CardData.Season.CompareTo(b.CardData.Season)
        : string.CompareOrdinal(a.CardData.Number, b.CardData.Number);
}
