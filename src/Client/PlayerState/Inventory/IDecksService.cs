namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>The player's decks: three in every season.</summary>
public interface IDecksService
{
    /// <summary>All decks as the player has left them, saved or not.</summary>
    IObservable<IReadOnlyList<Deck>> OnDecksChanged { get; }

    /// <summary>The deck that was edited last; one without an id before that.</summary>
    IObservable<Deck> OnDeckChanged { get; }

    /// <summary>Drops what has not been saved.</summary>
    void UndoChanges();

    /// <summary>Sends the edited decks to the backend, now or as soon as it can be reached, even after a restart.</summary>
    void SaveChanges();

    bool DeckHasGoalkeeper(string id, int season);

    void RemoveCard(string deckId, string cardId, int season);

    /// <summary>Takes any card: whether the deck can be played is for <see cref="GetValidateDeckObservable"/> to say.</summary>
    void AddCard(string deckId, string cardId, int season);

    string GetDeckName(string deckId, int season);

    /// <summary>
    /// The rules that the deck breaks in this kind of match, now and after every edit: null for none, empty while nobody has said yet.
    /// </summary>
    IObservable<IReadOnlyList<string>?> GetValidateDeckObservable(string deckId, MatchType matchType, int season);

    int GetMaxDeckSize(MatchType matchType);
}
