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

/// <summary>What decides a card's place: a number, and a text where the number says too little.</summary>
/// <remarks>No value type: code that sorts by one can't be compiled ahead, and the first list would wait for it.</remarks>
public sealed record SortKey(long Number, string? Text = null) : IComparable<SortKey>
{
    public int CompareTo(SortKey? other) =>
        Number != other!.Number ? Number.CompareTo(other.Number) : string.CompareOrdinal(Text, other.Text);
}

/// <summary>An order in which the player can have a list of cards.</summary>
/// <param name="FirstDirection">The best come first, and names begin with A. The player can turn it round.</param>
public sealed record CardOrder(
    SortType Type, LocalizedString Name, Func<IListedCard, SortKey> Key, SortDirection FirstDirection = SortDirection.Ascending)
{
    const SortDirection BestFirst = SortDirection.Descending;

    /// <summary>In the order in which the player is offered them.</summary>
    public static IReadOnlyList<CardOrder> All { get; } =
    [
        // As an album is filled: season after season, by what is printed on the cards, and 2 before 10.
        new(SortType.CardNumber, "filters.sorting.cardNumber",
            card => new(((long)card.CardData.Season << 32) + (card.CardData.Number?.Length ?? 0), card.CardData.Number)),
        new(SortType.Energy, "filters.sorting.energy", card => new(card.CardData.Cost.Value)),
        new(SortType.Name, "filters.sorting.name", card => new(0, card.CardData.SecondName)),
        new(SortType.Attack, "filters.sorting.attack", card => new(card.CardData.Attack.Value), BestFirst),
        new(SortType.Defence, "filters.sorting.defence", card => new(card.CardData.Defence.Value), BestFirst),
        new(SortType.Skill, "filters.sorting.skill", card => new(card.CardData.Skill.Value), BestFirst),
        new(SortType.Copies, "filters.sorting.copies", card => new(card.Copies), BestFirst),
        new(SortType.Rarity, "filters.sorting.rarity", card => new((long)card.CardData.Tier), BestFirst),
        new(SortType.Price, "filters.sorting.price", card => new(card.Price)),
        new(SortType.TimeRemaining, "filters.sorting.timeRemaining", card => new(card.ExpiresAt.Ticks)),
    ];

    public static CardOrder Of(SortType type) => All.First(order => order.Type == type);

    /// <summary>Cards that are equal go by their ids, so no two lists differ; the direction turns all of it around.</summary>
    public IEnumerable<T> Sort<T>(IEnumerable<T> items, SortDirection direction, Func<T, IListedCard> cardOf)
    {
        var sorted = items.OrderBy(item => Key(cardOf(item))).ThenBy(item => cardOf(item).CardData.Id, StringComparer.Ordinal);
        return direction == SortDirection.Descending ? sorted.Reverse() : sorted;
    }
}
