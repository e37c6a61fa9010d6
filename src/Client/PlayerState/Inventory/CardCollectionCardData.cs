namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>A card, and the copies that the player owns.</summary>
public sealed class CardCollectionCardData(CardData cardData) : IListedCard
{
    List<string>? _instanceIds, _printableInstanceIds;

    public CardData CardData { get; } = cardData;

    public int Copies => InstanceIds.Count;

    public int PrintableCopies => PrintableInstanceIds.Count;

    public bool IsPrintable => PrintableCopies > 0;

    public IReadOnlyList<string> InstanceIds => _instanceIds ?? (IReadOnlyList<string>)[];

    public IReadOnlyList<string> PrintableInstanceIds => _printableInstanceIds ?? (IReadOnlyList<string>)[];

    internal void Add(CardInstance instance)
    {
        (_instanceIds ??= []).Add(instance.Id);
        if (instance.Printable)
            (_printableInstanceIds ??= []).Add(instance.Id);
    }
}

/// <summary>A list of cards, with the filters that made it and what the player has of its season.</summary>
/// <param name="CombinedFilter">The player's filter, narrowed by the screen's.</param>
/// <param name="TotalSeasonCardCount">Cards of the season, or of all seasons when the filter names none; no other filter counts.</param>
/// <param name="SeasonCardsValue">Points of the season's collection, or without a season the number of owned cards.</param>
public sealed record FilteredCards(
    CardCollectionCardData[] Cards, CardFilterParameters FilterParameters = default, CardFilterParameters FilterOverride = default,
    CardFilterParameters CombinedFilter = default, int TotalSeasonCardCount = 0, int OwnedSeasonCardCount = 0, int SeasonCardsValue = 0);
