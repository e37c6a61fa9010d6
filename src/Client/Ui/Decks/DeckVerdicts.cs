using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>Follows the server's word on the deck that is shown. It outlives the page's models, so only edits ask again.</summary>
/// <param name="matchTypes">The kinds of match that the deck may be for.</param>
public sealed class DeckVerdicts(IDecksService decks, params MatchType[] matchTypes)
{
    readonly CompositeDisposable _asking = [];
    (string Id, int Season, DeckRulesetContainerModel Rulesets)? _followed;

    public DeckRulesetContainerModel Of(Deck deck)
    {
        if (_followed is var (id, season, rulesets) && id == deck.Id && season == deck.Season)
            return rulesets;
        Stop();
        _followed = (deck.Id, deck.Season, new() { Models = [.. matchTypes.Select(type => Follow(deck, type))] });
        return _followed.Value.Rulesets;
    }

    public void Stop()
    {
        _asking.Clear();
        _followed = null;
    }

    DeckRulesetModel Follow(Deck deck, MatchType matchType)
    {
        var verdict = decks.GetValidateDeckObservable(deck.Id, matchType, deck.Season).Replay(1);
        _asking.Add(verdict.Connect());
        return new(matchType, verdict);
    }
}
