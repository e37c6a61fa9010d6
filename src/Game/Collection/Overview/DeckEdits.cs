using System.Reactive.Linq;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Services;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>Notes which decks the player edits, to save and to report them when he turns to something else.</summary>
sealed class DeckEdits : IDisposable
{
    readonly IDecksService _decks;
    readonly IAnalyticsService _analytics;
    readonly List<string> _edited = [];
    readonly IDisposable _noting;

    public DeckEdits(IDecksService decks, IAnalyticsService analytics)
    {
        (_decks, _analytics) = (decks, analytics);
        // The stream begins with the last edit of an earlier visit.
        _noting = decks.OnDeckChanged.Skip(1).Subscribe(deck => _edited.Add(KeyOf(deck)));
    }

    public static string KeyOf(Deck deck) => $"season-{deck.Season}-{deck.Id}";

    public void Finish()
    {
        _decks.SaveChanges();
        if (_edited.Count > 0)
            _analytics.SendEvent("deck_edited", new JObject(_edited.Distinct().Select(deck => new JProperty($"{deck}_edited", 1))));
        _edited.Clear();
    }

    public void Dispose()
    {
        Finish();
        _noting.Dispose();
    }
}
