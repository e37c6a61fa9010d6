using System.Reactive;

namespace Fieldmark.Client.Network.Api;

/// <summary>The player's decks.</summary>
public interface IDecksApi
{
    IObservable<Unit> UpsertDeck(string deckId, string deckName, IEnumerable<string> cardIds, int season);
}
