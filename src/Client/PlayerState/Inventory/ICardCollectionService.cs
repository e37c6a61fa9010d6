namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>All cards of the game with the copies that the player owns, as they are, and filtered and sorted for the screens.</summary>
public interface ICardCollectionService : ICardFilter
{
    /// <summary>The cards that pass the filter, in its order.</summary>
    IObservable<FilteredCards> OnFilteredCardsChanged { get; }

    /// <summary>All cards of the filter's season.</summary>
    IObservable<FilteredCards> OnSeasonFilteredCardsChanged { get; }

    /// <summary>By card id. It is the same object every time.</summary>
    IObservable<IReadOnlyDictionary<string, CardCollectionCardData>> OnDataChanged { get; }

    /// <summary>By instance id.</summary>
    IObservable<IReadOnlyDictionary<string, CardInstance>> OnInstancesChanged { get; }

    /// <summary>The card now and after every change; null when there is none with this id.</summary>
    IObservable<CardCollectionCardData?> GetCard(string? cardId);

    IObservable<CardInstance?> GetCardInstance(string? cardInstanceId);

    /// <summary>Sorts card ids in place, in the order of the player's filter.</summary>
    List<string> SortCardList(List<string> cardList, bool gkAtFront);

    /// <summary>The same by card number.</summary>
    List<string> SortCardListWithDefaultFilter(List<string> cardList, bool gkAtFront);
}
