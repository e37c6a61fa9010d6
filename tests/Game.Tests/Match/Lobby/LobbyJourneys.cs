/*
 * Walks from home through the deck selection to the search for an opponent and back, by button,
 * Escape or the message of a refused search. A test navigates with PickDeck or PushState, then
 * lets See and StepUntil run the game until the expected screen is there. The constructor listens
 * to every change of location, so a test can check the way that was taken as well as the screen it
 * ended on. xUnit makes a new instance for each test, so neither the game nor the list of places
 * is shared.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.Ui.Decks;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Collection.CardView;
using Fieldmark.Game.Match.Lobby;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Lobby;

/// <summary>From home to the search for an opponent, and back.</summary>
public sealed class LobbyJourneys : IDisposable
{
    // The backend's clock stands still, so nobody is found in a friendly.
    readonly TestGame _game = TestGame.AtHome(backend: options => options with { Time = new FakeTimeProvider(JumpingClock.Midweek) });
    /// <summary>
    /// Holds paths without their query, so a search is found here as /matchmaking/Friendly whatever
    /// season and deck it was for. Listening begins once the game is at home, so the way there is
    /// not in it.
    /// </summary>
    readonly List<string> _visited = [];

    public LobbyJourneys() => _game.Get<INavigationService>().OnLocationChanged += (url, _) => _visited.Add(url.AbsolutePath);

    int Season => _game.First(_game.Get<ISeasonsService>().ActiveSeason)!.SeasonNumber;

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_double_click_searches_once_and_giving_up_goes_back_once(bool byEscape)
    {
        PickDeck(MatchType.Friendly);
        _game.See("Friendly: ready to play");
        Assert.True(_game.Shows("Friendly"));
        _game.WaitForPictures();
        _game.Step(0.5);
        _game.SavePicture("deck-selection");
        // Looked up once before the first press. The second click has to land on the same point
        // even if the button has already gone, and looking it up by its text again could fail.
        var find = _game.PlaceOf("Find match");
        _game.Runtime.Input.Press(0, find);
        _game.Runtime.Input.Release(0, find);
        _game.Tap(find);
        _game.See("Looking for an opponent");
        _game.WaitForPictures();
        _game.Step(1);
        _game.SavePicture("match-search-friendly");

        if (byEscape)
            _game.Key("Escape");
        else
            _game.Tap("Cancel");
        _game.See("Friendly: ready to play");
        // Leaves time for a second step back to happen, which the list of places would then show.
        _game.Step(1);

        // A second search or a second way back would add a fourth entry.
        Assert.Equal(["/frontend/deck-selection", "/matchmaking/Friendly", "/frontend/deck-selection"], _visited);
    }

    [Fact]
    public void A_card_of_the_deck_can_be_read()
    {
        PickDeck(MatchType.Friendly);
        _game.See("Friendly: ready to play");
        var states = new List<WidgetState>();
        // What lies at the point is only a part of the button, so the button is looked for among
        // its parents. Listening starts before the card is opened, to catch changes on the way
        // back too.
        _game.Runtime.Input.FindAt(_game.PlaceOf("Find match"))!.GetInParents<Button>()!.StateChanged += states.Add;
        _game.DoubleClick(_game.PlaceOf(_game.See<DeckSelectionCardViewModel>()), 0.2);
        _game.See<CardCollectionViewCardViewModel>();
        _game.Step(0.6);
        _game.Key("Escape");
        _game.See("Friendly: ready to play");
        _game.Tap("Find match");
        _game.See("Looking for an opponent");
        // It would lose a press while the backend is asked about the same deck again.
        Assert.DoesNotContain(WidgetState.Off, states);
    }

    [Fact]
    public void An_empty_deck_says_which_rules_it_breaks_and_stays_chosen()
    {
        PickDeck(MatchType.Friendly);
        _game.Tap("Deck 2");
        _game.See("Friendly: not ready yet");
        _game.Step(0.5);
        _game.SavePicture("deck-selection-invalid");
        Assert.Equal(2, _game.Seen<DeckRuleViewModel>().Count());
        Assert.False(_game.Shows("Find match"));
        _game.Tap(new SkiaSharp.SKPoint(700, 1800));
        _game.Key("Escape");
        _game.StepUntil(() => _game.IsHome);

        // The empty deck is still chosen on the second visit, so the screen is not ready from the
        // start.
        PickDeck(MatchType.Friendly);
        _game.See("Friendly: not ready yet");
        Assert.DoesNotContain("/matchmaking/Friendly", _visited);

        _game.Key("Escape");
        _game.StepUntil(() => _game.IsHome);
        // Without a match type among the parameters the screen opens for training. That it is
        // ready shows that the empty deck was remembered for friendlies only.
        _game.Get<INavigationService>().PushState("/frontend/deck-selection");
        _game.See("Training: ready to play");
        Assert.True(_game.Shows("Doesn’t count for challenges"));
    }

    [Fact]
    public void An_earlier_season_is_remembered_but_not_for_the_competition()
    {
        PickDeck(MatchType.Friendly);
        var view = _game.See<DeckSelectionScreenViewModel>();
        var present = Shown();
        // Found by the name of its object, as Tap with a string looks for a text.
        _game.Tap(view.Object.FindAll<Engine.Widgets.Button>().Single(button => button.Object.Name == "Previous season"));
        _game.See("Doesn’t count for challenges");
        Assert.NotEqual(present, Shown());

        // Navigates while the deck selection is already open. The same view gets a new model, so
        // the test waits for the match type in it before it reads the season.
        PickDeck(MatchType.Competitive);
        _game.StepUntil(() => view.Model!.MatchType == MatchType.Competitive);
        Assert.Equal(present, Shown());
        Assert.False(view.Model!.CardCollectionSeasonPickerModel.HasPreviousSeason);

        // The earlier season comes back, so the visit to the competition has not overwritten the
        // choice.
        PickDeck(MatchType.Friendly);
        _game.See("Doesn’t count for challenges");

        // Reads the model anew at each call, since the view's model is replaced when the season or
        // the match type changes.
        string Shown() => view.Model!.CardCollectionSeasonPickerModel.SeasonButtonModel.Name;
    }

    /// <summary>
    /// The placeholder becomes the number of the active season. The rows are a deck with too few
    /// cards, a deck that does not exist, an address without a deck, a match type in the wrong
    /// case, and the academy, which cannot be searched for in this way.
    /// </summary>
    [Theory]
    [InlineData("Training?seasonId=season-{0}&DeckId=deck-1", "deck_size")]
    [InlineData("Training?seasonId=none&DeckId=deck-0", "deck_unknown")]
    [InlineData("Training?seasonId=season-{0}", "invalid_params")]
    [InlineData("training?seasonId=season-{0}&DeckId=deck-0", "invalid_params")]
    [InlineData("Academy", "invalid_params")]
    public void A_search_that_is_refused_leads_back_and_says_why(string address, string code)
    {
        _game.Expect(code, "Invalid params");
        var decks = _game.Get<IDecksService>();
        // Puts a single card into deck-1, so that the first row has a deck that exists but breaks
        // the rule about size.
        decks.AddCard("deck-1", _game.First(decks.OnDecksChanged).SelectMany(deck => deck.CardIds).First(), Season);
        decks.SaveChanges();
        // Waits until the saved deck comes back among the player's decks. A search sent earlier
        // could be refused because the deck is unknown, which is another code than the row
        // expects.
        _game.First(_game.Get<IFrontendService>().OnDecksChanged.Where(kept => kept!.Any(deck => deck.Id == "deck-1")));

        _game.Get<INavigationService>().PushState("/matchmaking/" + address.Replace("{0}", $"{Season}"));

        _game.See(_game.Runtime.Texts.Get($"errors.{code}.title"));
        _game.Tap("OK");
        _game.StepUntil(() => _game.IsHome, "The way home");
    }

    [Fact]
    public void A_search_that_is_refused_below_a_popup_is_left_with_it()
    {
        _game.Expect("deck_unknown");
        var navigation = _game.Get<INavigationService>();
        navigation.PushState($"/matchmaking/Training?seasonId=season-{Season}&DeckId=none");
        // Both navigations come before the game takes a step, so the popup already lies over the
        // search when the refusal arrives.
        navigation.PushState("/frontend/support", new() { { "Dialog", true } });

        _game.See(_game.Runtime.Texts.Get("errors.deck_unknown.title"));
        _game.Tap("OK");
        _game.See("Find answers");
        // The popup has outlived the message. Closing it must lead home and not to the refused
        // search beneath it.
        _game.Key("Escape");
        _game.StepUntil(() => _game.IsHome, "The way home");
    }

    /// <summary>
    /// The type travels as a parameter and not in the address, so each visit leaves the same path
    /// in the list of places.
    /// </summary>
    void PickDeck(MatchType type) => _game.Get<INavigationService>().PushState("/frontend/deck-selection", new() { { "MatchType", type } });
}
