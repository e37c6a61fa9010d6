using System.Reactive;

namespace Fieldmark.Client.Network.Api;

/// <summary>The player's decks.</summary>
public interface IDecksApi
{
    /// <param name="from">The versions that the deck may replace; none for any. The backend refuses it when it has another one.</param>
    IObservable<Unit> UpsertDeck(
        string deckId, string deckName, IEnumerable<string> cardIds, int season, IReadOnlyList<string>? from = null);
}
