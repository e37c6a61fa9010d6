/*
 * Plays through deck editing on the cards page, with taps, drags and keys sent to a whole running
 * game. A test sets up the player, opens the Decks tab, changes a deck, and then compares three
 * places: what the page shows, what the page's model holds, and what game.Kept says was saved.
 * Edits reach the backend some time after the tap, so the tests leave the tab or step the game
 * until the saved deck matches. Two nested helpers stand at the edge of the game: one refuses
 * saves, the other counts validations.
 */
using System.Reactive;
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.Platform.Analytics;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Decks;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Collection.Drawers;
using Fieldmark.Game.Tests.Match.Flow;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Collection;

/// <summary>Editing decks on the cards page.</summary>
public sealed class DeckJourneys
{
    const string WrongSize = "A deck has exactly 20 cards.", NoGoalkeeper = "A deck needs exactly one goalkeeper.";
    const string WrongSeason = "All cards of a deck come from its season.";

    /// <summary>
    /// The stage area that the film of an added card is cut to: 1080 wide and, from 1280 to 1760,
    /// 480 high.
    /// </summary>
    static readonly SKRect Drawer = new(0, 1280, 1080, 1760);

    /// <summary>
    /// Adds the card that is first in the grid. Its id is read before the tap because the grid then
    /// loses that card and another one moves up. Waiting until the id has gone keeps a following
    /// call from picking the same card again.
    /// </summary>
    static void AddFirst(TestGame game)
    {
        var first = game.Listed()[0].Id;
        game.Tap(game.TileOf(first).Action());
        game.StepUntil(() => game.Listed().All(card => card.Id != first), "The card leaving the grid");
    }

    /// <summary>Opens the verdict for training, waits for its lines, and closes it.</summary>
    static void ReadVerdict(TestGame game, params string[] lines)
    {
        // The same button opens the verdict and closes it, so the page is left as it was found and
        // the next call opens it again.
        game.Tap("Training");
        foreach (var line in lines)
            game.See(line);
        // The first line is the headline and no rule, hence the minus one. Three lines demand
        // exactly two rules on screen, and a headline alone demands that none is shown. A broken
        // rule that the caller didn't name therefore fails the test too.
        Assert.Equal(lines.Length - 1, game.Seen<DeckRuleViewModel>().Count());
        game.SavePicture("cards-verdict");
        game.Tap("Training");
        Assert.False(game.Shows(lines[0]));
    }

    /// <summary>
    /// Reads the deck as the backend keeps it. The same deck id can occur in several seasons, so
    /// the one with the highest season counts. If there is no such deck, the result is an empty
    /// array, which lets callers poll it before the first save.
    /// </summary>
    static string[] SavedDeck(TestGame game, string id) =>
        [.. game.Kept.Decks.Where(deck => deck.Id == id).MaxBy(deck => deck.Season)?.CardIds ?? []];

    [Fact]
    public void The_back_key_closes_a_verdict_and_the_drawer_before_it_leaves_the_page()
    {
        using var game = TestGame.AtHome();
        game.OpenCards("Release");
        game.OpenTab("Decks");
        game.Tap("Training");
        game.See("Training: ready to play");
        game.Key("Escape");
        game.Settle();
        Assert.False(game.Shows("Training: ready to play"));

        var handle = game.Named("Handle");
        // The resting place of the handle, taken before the first pull. Both ways of lowering the
        // drawer, the pull and the key, must bring it back to exactly this rectangle.
        var low = handle.StageRect;
        Pull(-60);
        Assert.True(handle.StageRect.Top < 400, "The drawer didn't follow the pointer upwards.");
        Pull(60);
        Assert.Equal(low, handle.StageRect);
        Pull(-60);
        game.Key("Escape");
        game.Settle();
        game.Step(0.5);
        Assert.Equal(low, handle.StageRect);

        // Whoever leaves the page with a verdict open doesn't find it there when he comes back.
        game.Tap("Training");
        game.See("Training: ready to play");
        // Goes back through the service, because the Escape key would close the open verdict and
        // stay on the page.
        game.Get<INavigationService>().Back();
        game.See("Release spare cards");
        game.OpenTab("Decks");
        game.Step(0.5);
        Assert.False(game.Shows("Training: ready to play"));

        // Drags the handle vertically; Y grows downwards, so -60 pulls up and 60 pulls down. The
        // start is read anew for every pull since the handle has moved in between, and the half
        // second lets the drawer come to rest before its place is compared.
        void Pull(float way)
        {
            var start = new SKPoint(handle.StageRect.MidX, handle.StageRect.MidY);
            game.Drag(start, start with { Y = start.Y + way });
            game.Step(0.5);
        }
    }

    [Fact]
    public void A_deck_is_built_from_nothing_and_played()
    {
        using var folder = new TemporaryFolder();
        using var game = TestGame.AtHome(folder: folder.Path);
        // Leaves the player with the cards of his deck, whose ids are returned. These 20 are
        // therefore all that the grid can offer to the empty second deck, and the saved deck can
        // be compared with them later.
        var cards = game.KeepOnlyTheDeck();
        game.OpenCards("Decks");
        game.See("All your cards that can play are in this deck.");
        // Deck ids count from zero while the names count from one: Deck 2 is saved as deck-1.
        game.Pick("Deck 1", "Deck 2");
        game.See("0/20");
        ReadVerdict(game, "Training: not ready yet", WrongSize, NoGoalkeeper);

        for (var i = 0; i < 20; i++)
        {
            AddFirst(game);
            if (i == 3)
                game.Look("cards-decks");
            if (i == 4)
                game.SaveFilm("cards-deck-add", 0.45, part: Drawer);
        }
        game.See("20/20");
        ReadVerdict(game, "Training: ready to play");
        game.Tap(game.Named("Handle"));
        game.SaveFilm("cards-deck-expand", 0.4);
        game.Look("cards-deck-expanded");

        game.OpenTab("View");
        // Both sides are sorted, because the cards were added in the order of the grid and not in
        // that of the first deck.
        game.StepUntil(() => SavedDeck(game, "deck-1").Order().SequenceEqual(cards.Order()), "The deck on the backend");
        // A second visit to the tab without any edit. It must not be reported, so the log below
        // still has a single line, with a count of 1 for the twenty cards that were added in one
        // go.
        game.OpenTab("Decks");
        game.OpenTab("View");
        // The events are read from a file, so the writing has to be finished first.
        game.StepUntil(() => game.Runtime.Saves.AreDone);
        var report = Assert.Single(File.ReadLines(folder[Path.Join("client", EventFile.FileName)]), line => line.Contains("deck_edited"));
        Assert.Contains($"\"season-{game.Listed()[0].Season}-deck-1_edited\":1", report);

        var seat = new Seat(game);
        game.Get<INavigationService>().PushState("/frontend/deck-selection");
        game.Tap("Deck 2");
        game.Step(0.1);
        game.See("Training: ready to play");
        game.Tap("Find match");
        game.StepUntil(() => seat.Newest != null, "The match");
    }

    [Fact]
    public void Each_broken_rule_says_why_and_a_draft_that_is_too_large_is_kept()
    {
        using var game = TestGame.AtHome(Player.Rich);
        var cards = game.StarterDeck();
        game.OpenCards("Decks");
        game.Look("cards-decks-rich");
        // Without this card the deck has 19 and breaks the rule of size alone. The goalkeeper is
        // cards[0], whose removal further down adds the second broken rule.
        game.Tap(game.TileOf(cards[1], isSmall: true).Action());
        game.SaveFilm("cards-deck-remove", 0.3);
        ReadVerdict(game, "Training: not ready yet", WrongSize);

        game.Tap(game.TileOf(cards[0], isSmall: true).Action());
        game.See("18/20");
        ReadVerdict(game, "Training: not ready yet", WrongSize, NoGoalkeeper);

        // Takes away the player's copies of a card that is still in the deck. This is what brings
        // up the line about a card he doesn't own.
        game.Change(player => player with { Cards = player.Cards.RemoveAll(copy => copy.CardId == cards[2]) });
        // A double click must not put the card in twice. The last check would notice it: the loop
        // stops at a deck size of 50, and with a double among them there would be 49 different ids
        // instead of 50.
        game.DoubleClick(game.PlaceOf(game.TileOf(game.Listed()[0].Id).Action()));
        game.Step(0.1);
        while (game.Page().Drawer is CardCollectionDecksDrawerModel { DeckSize: < 50 })
            AddFirst(game);
        // At 50 cards the draft is full, and no tile in the grid offers to add another.
        Assert.All(game.Page().CardList, tile => Assert.False(tile.CanAdd));
        ReadVerdict(game, "Training: not ready yet", WrongSize, NoGoalkeeper, "This deck has a card that you don’t own.");

        game.OpenTab("View");
        // The draft breaks three rules and is saved all the same: the rules decide about playing,
        // not about keeping.
        game.StepUntil(() => SavedDeck(game, "deck-0").Distinct().Count() == 50, "The draft on the backend");
    }

    [Fact]
    public void A_deck_from_elsewhere_with_a_double_and_a_stranger_says_so_and_can_be_mended()
    {
        using var game = TestGame.AtHome();
        var deck = game.KeepOnlyTheDeck();
        var cards = game.First(game.Get<ICardDataService>().OnCardDataUpdated);
        var season = cards[deck[0]].Season;
        // Another position than that of deck[0], the goalkeeper, keeps the stranger from breaking
        // the goalkeeper rule as well. He is also given to the player below, so that ownership
        // isn't at fault either.
        var stranger = cards.Values.First(card => card.Season != season && card.Position != cards[deck[0]].Position).Id;
        game.Give(stranger, digital: 1);
        // 18 cards, one of them again, and the stranger make 20. The size is thus right, and the
        // double and the season are the two rules left to break.
        game.Change(player => player with { Decks = [new(season, "deck-0", "Deck 1", [.. deck[..18], deck[1], stranger])] });
        game.OpenCards("Decks");
        ReadVerdict(game, "Training: not ready yet", "Every card can be in a deck only once.", WrongSeason);

        // Removes one of the two entries of this card and not both: 20 become 19. The rule about
        // doubles is then kept, and the one about size is broken in its place.
        game.Tap(game.TileOf(deck[1], isSmall: true).Action());
        game.See("19/20");
        ReadVerdict(game, "Training: not ready yet", WrongSize, WrongSeason);
    }

    [Fact]
    public void A_card_that_leaves_the_deck_is_never_blank_in_the_grid()
    {
        using var game = TestGame.AtHome();
        var deck = game.KeepOnlyTheDeck();
        game.OpenCards("Decks");
        // The pictures of the deck have to be there first, otherwise a face could be blank merely
        // because it is still loading.
        game.WaitForPictures();
        var grid = game.Runtime.Scenes.FindAll<CardCollectionCardRowContainerViewModel>().Single().Object;
        foreach (var card in deck[..4])
        {
            game.Tap(game.TileOf(card, isSmall: true).Action());
            game.StepUntil(() => game.Listed().Any(listed => listed.Id == card), "The card in the grid");
            // Looked at in the very moment in which the card is listed, with no further step in
            // between, so that a face that is blank for a short while is caught. Faces out of
            // sight don't count.
            var faces = grid.FindAll<FullCardViewModel>().Where(face => face.Object.IsSeen()).ToArray();
            Assert.Contains(faces, face => face.Model!.ImageId == card);
            Assert.All(faces, face => Assert.NotNull(face.Art.Picture));
        }
    }

    [Fact]
    public void An_edit_outlives_a_window_that_is_closed_at_once()
    {
        using var folder = new TemporaryFolder();
        string[] cards;
        using (var game = TestGame.AtHome(folder: folder.Path))
        {
            cards = game.KeepOnlyTheDeck();
            game.OpenCards("Decks");
            game.Tap(game.TileOf(cards[1], isSmall: true).Action());
            // Pauses straight after the tap, without a step in which the edit could be sent at
            // leisure. The next game opens the same folder, must show 19 cards, and has to bring
            // the edit to the backend.
            game.Runtime.SetPaused(true);
        }
        using var next = TestGame.AtHome(folder: folder.Path);
        next.OpenCards("Decks");
        next.See("19/20");
        next.StepUntil(() => !SavedDeck(next, "deck-0").Contains(cards[1]), "The edit on the backend");
    }

    [Fact]
    public void The_chosen_deck_and_its_verdict_outlast_popups_and_searches()
    {
        var validations = new Validations();
        using var game = TestGame.AtHome(replace: validations.Count);
        var season = game.First(game.Get<ISeasonsService>().ActiveSeason)!;
        // Enters the page by its address with a deck already chosen: deck-2 is the one named Deck
        // 3.
        game.Get<INavigationService>().PushState("/frontend", new()
        {
            { "FrontendTab", FrontendTab.Cards }, { "CardCollectionTab", CardCollectionTab.Decks }, { "DeckId", "deck-2" },
            { "seasonId", season.Id },
        });
        game.Settle();
        game.Pick("Deck 3", "Deck 2");
        game.See(WrongSize);
        // The count after the first verdict is the base. Opening a card and searching change
        // nothing in the deck, so they must not add to it.
        var asked = validations.Asked;

        game.Tap(game.TileOf(game.Listed()[0].Id));
        game.See("You own");
        game.Step(0.5);
        game.Key("Escape");
        game.Settle();
        game.Tap(game.See<TextField>());
        game.Type("a");
        game.Step(2);
        game.See("0/20");
        Assert.Equal(asked, validations.Asked);

        // Empties the search before a card is added. The old verdict has to vanish at once, and
        // the new one costs exactly one more validation.
        game.Key("Backspace");
        game.Step(0.1);
        AddFirst(game);
        Assert.False(game.Shows(WrongSize));
        game.See(WrongSize);
        Assert.Equal(asked + 1, validations.Asked);
    }

    [Fact]
    public void A_save_that_is_refused_is_told_once()
    {
        var backend = new RefusingDecks();
        // The refusal is an error that the test wants, so it is announced to the game beforehand.
        using var game = TestGame.AtHome(replace: services => services.RegisterInstance<IDecksApi>(backend)).Expect("refused");
        var cards = game.KeepOnlyTheDeck();
        game.OpenCards("Decks");
        game.Tap(game.TileOf(cards[1], isSmall: true).Action());
        game.Tap("View");
        game.See("Wrong number of cards");
        game.Tap("OK");
        // Leaving the tab is what saves a deck. Coming and going again without a new edit must not
        // repeat the refused save, so the backend is called once, while the draft keeps its 19
        // cards.
        game.Settle();
        game.OpenTab("Decks");
        game.OpenTab("View");
        game.OpenTab("Decks");
        game.See("19/20");
        Assert.Equal(1, backend.Calls);
    }

    /// <summary>
    /// Refuses every save with the code for a wrong deck size. The call number serves as the
    /// error's instance, so a second refusal would differ from the first and could not pass for the
    /// same one.
    /// </summary>
    sealed class RefusingDecks : IDecksApi
    {
        public int Calls { get; private set; }

        public IObservable<Unit> UpsertDeck(string id, string name, IEnumerable<string> cards, int season, IReadOnlyList<string>? from)
        {
            Calls++;
            return Observable.Throw<Unit>(new RequestException("refused") { ErrorCode = "deck_size", ErrorInstance = $"{Calls}" });
        }
    }

    /// <summary>Counts how often a deck is validated for training.</summary>
    sealed class Validations
    {
        public int Asked { get; private set; }

        /// <summary>
        /// Given to the game as its replace step. It looks at the name of the called method and
        /// hands the answer on unchanged, so the game plays as it would without it.
        /// </summary>
        public void Count(ContainerBuilder services) => services.Intercept<ITrainingModeApi>((method, answer) =>
        {
            Asked += method == nameof(ITrainingModeApi.ValidateDeck) ? 1 : 0;
            return answer;
        });
    }
}
