/*
 * Plays deck edits through whole games and checks where each edit ends up: on the screen, in the
 * folder on disk, and on the backend. Some tests run against the online game, whose line can be
 * cut, silenced and restored; Start opens a game on the shared folder, Shorten makes the edit, and
 * IsOnTheBackend looks for it from a second game. The others use a scripted game, in which the
 * test itself tells the backend's messages and SentDecks records what is sent. An edit goes out
 * after SaveChanges or when the game is paused, so the order of editing, saving, losing the line
 * and signing in is what each test is about.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Errors;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Game.Tests.Network;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Games.Corvane.TesselMobilePresentation.V1;
using Xunit;
using Deck = Fieldmark.Client.PlayerState.Deck;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>What a player does to a deck is not lost, and never ends up with somebody else.</summary>
public sealed class DeckTests : IDisposable
{
    readonly FastClock _clock = new(1);
    readonly OnlineGame _online;
    /// <summary>
    /// Outlives the single game: a game started later on the same path finds what the earlier one
    /// wrote, which is how a test closes the game and opens it again.
    /// </summary>
    readonly TemporaryFolder _machine = new();

    public DeckTests() =>
        _online = new(_clock, replace: services => services.RegisterInstance<IBaseAssetLoaderService<AssetType>>(new WorldFiles()));

    public void Dispose()
    {
        _online.Dispose();
        _machine.Dispose();
    }

    /// <summary>
    /// Reads the latest decks and takes the first that has cards, so an empty deck is passed over.
    /// Throws if there is none.
    /// </summary>
    static Deck First(TestGame game) => game.Get<IDecksService>().Now(decks => decks.OnDecksChanged).First(deck => deck.CardIds.Count > 0);

    /// <summary>
    /// Compares id and season but not the player, since two accounts can hold a deck with the same
    /// id. Without a match it returns the default value, which is why callers expect that CardIds
    /// may be null.
    /// </summary>
    static Deck Find(TestGame game, Deck like) =>
        game.Get<IDecksService>().Now(decks => decks.OnDecksChanged)
            .FirstOrDefault(deck => deck.Id == like.Id && deck.Season == like.Season);

    /// <summary>
    /// With a null secret it creates an account and hands its secret back through opened, so that
    /// the test can sign in to the same account elsewhere. It returns once decks and card
    /// collection have arrived. The caller disposes of the game.
    /// </summary>
    TestGame Start(string? secret, out string opened)
    {
        var game = _online.NewGame(_machine.Path);
        opened = secret ?? OnlineGame.NewAccount(game);
        OnlineGame.SignIn(game, opened);
        game.WaitForState();
        game.StepUntil(() => game.Get<ICardCollectionService>().Now(cards => cards.OnDataChanged).Count > 0);
        return game;
    }

    /// <summary>Takes the last card out, and answers what should be left.</summary>
    static Deck Shorten(TestGame game)
    {
        var deck = First(game);
        game.Get<IDecksService>().RemoveCard(deck.Id, deck.CardIds[^1], deck.Season);
        // Worked out from the deck as it was before the removal, not read back from the service,
        // so that comparing the two means something. The edit is still open here: the test decides
        // when it is saved.
        return deck with { CardIds = [.. deck.CardIds.SkipLast(1)] };
    }

    /// <param name="game">Goes on meanwhile.</param>
    void IsOnTheBackend(TestGame game, string secret, Deck expected)
    {
        // Started without this test's folder, so it can't pick up the edit from the files there
        // and has to hear of it from the backend.
        using var other = _online.NewGame(null);
        OnlineGame.SignIn(other, secret);
        other.WaitForState();
        other.StepUntil(() =>
        {
            // Both games have to move: the first may still have the edit to send while the second
            // waits for it.
            game.Step();
            return Find(other, expected).CardIds?.SequenceEqual(expected.CardIds) == true;
        }, "The edited deck on another machine");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_edit_outlives_a_lost_connection(bool isSilent)
    {
        using var game = Start(null, out var secret);
        var expected = Shorten(game);
        // The line goes before SaveChanges, so the call is made when nothing can get through.
        if (isSilent)
            _online.Line.Silence();
        else
            _online.Line.Cut();
        _clock.Speed = 50;
        var lost = _clock.GetTimestamp();
        game.Get<IDecksService>().SaveChanges();
        game.StepUntil(() => _clock.GetElapsedTime(lost) > TimeSpan.FromMinutes(1));
        _clock.Speed = 1;
        game.Get<IDecksService>().UndoChanges(); // As the choice of a deck does when it opens.
        // The edit was already saved, so undoing must not take it back, even though the backend
        // hasn't confirmed it for over a minute.
        Assert.Equal(expected.CardIds, Find(game, expected).CardIds);
        _online.Line.Restore();
        IsOnTheBackend(game, secret, expected);
    }

    [Fact]
    public void An_edit_reaches_the_backend_before_the_window_closes()
    {
        var game = Start(null, out var secret);
        var expected = Shorten(game);
        // SaveChanges isn't called in this test. Pausing alone has to send the open edit.
        game.Runtime.SetPaused(true);
        game.StepUntil(() => game.Runtime.Saves.AreDone);
        game.Dispose();
        // The game that made the edit is gone and can't send it again, so the online game's own
        // one is stepped in its place.
        IsOnTheBackend(_online.Game, secret, expected);
    }

    [Fact]
    public void An_edit_outlives_a_window_closed_without_a_connection()
    {
        var game = Start(null, out var secret);
        var expected = Shorten(game);
        _online.Line.Cut();
        game.Runtime.SetPaused(true);
        // With the line cut there is no point in waiting for the saves to be done. This short step
        // is all the time the edit has to reach the disk.
        game.Step(0.1);
        game.Dispose();
        _online.Line.Restore();

        // Same folder and same account: the edit comes from the file that the closed game left.
        using var next = Start(secret, out _);
        IsOnTheBackend(next, secret, expected);
    }

    [Fact]
    public void An_old_edit_that_was_never_sent_gives_way_to_a_newer_one_and_the_player_is_told()
    {
        var game = Start(null, out var secret);
        Shorten(game);
        _online.Line.Cut();
        game.Runtime.SetPaused(true);
        game.Step(0.1);
        game.Dispose();
        _online.Line.Restore();

        Deck newer;
        using (var elsewhere = _online.NewGame(null))
        {
            OnlineGame.SignIn(elsewhere, secret);
            elsewhere.WaitForState();
            var deck = First(elsewhere);
            // Both indexes refer to the deck as first read, so the cards at 3 and 4 go. The older
            // edit took the last card instead, so the two results differ in content and not just
            // in age.
            elsewhere.Get<IDecksService>().RemoveCard(deck.Id, deck.CardIds[3], deck.Season);
            elsewhere.Get<IDecksService>().RemoveCard(deck.Id, deck.CardIds[4], deck.Season);
            newer = First(elsewhere);
            elsewhere.Get<IDecksService>().SaveChanges();
            // The newer deck has to be on the backend before the next game starts, or the old edit
            // would find nothing newer to give way to.
            elsewhere.StepUntil(() => elsewhere.Runtime.Saves.AreDone);
        }

        using var next = Start(secret, out _);
        next.StepUntil(() => next.Log.All.Any(line => line.Contains("deck_outdated")), "The word about it");
        // Compared as a set, so a different order of the cards doesn't matter here. The check
        // after it compares in order and therefore starts from the deck as this game shows it.
        next.StepUntil(() => Find(next, newer).CardIds?.ToHashSet().SetEquals(newer.CardIds) == true, "The newer deck");
        IsOnTheBackend(next, secret, First(next));
    }

    [Fact]
    public void An_edit_to_a_deck_that_is_still_open_outlives_a_kill_and_one_that_was_undone_does_not()
    {
        using var killed = Start(null, out var secret);
        var edited = Shorten(killed);
        // SaveChanges hasn't been called, yet the open edit is written to the disk. The file can
        // be copied once the saves are done.
        killed.StepUntil(() => killed.Runtime.Saves.AreDone);
        // What a kill leaves is what lies on the disk at that moment.
        using var copy = new TemporaryFolder();
        File.Copy(_machine[DecksService.UnsavedDecksFilename], copy[DecksService.UnsavedDecksFilename]);
        killed.Get<IDecksService>().UndoChanges();
        killed.StepUntil(() => killed.Runtime.Saves.AreDone);
        Assert.Equal("{}", File.ReadAllText(_machine[DecksService.UnsavedDecksFilename]));

        // Starts from the copy made before the undo. The edit in it has to be sent, although its
        // player never saved it.
        using var again = _online.NewGame(copy.Path);
        OnlineGame.SignIn(again, secret);
        again.WaitForState();
        IsOnTheBackend(again, secret, edited);
    }

    [Fact]
    public void An_edit_waits_for_its_player_and_touches_nobody_elses_deck()
    {
        using var game = Start(null, out var first);
        var expected = Shorten(game);
        game.Get<IRequestAuthentication>().ClearRefreshToken();

        var second = OnlineGame.NewAccount(game);
        OnlineGame.SignIn(game, second);
        // The first player's edit is one card short, so a full count of 20 shows that it hasn't
        // been laid over the second player's deck.
        game.StepUntil(() => Find(game, expected).CardIds?.Count == 20, "The second player's whole deck");
        var untouched = Find(game, expected);
        // The first player's edit is still waiting at this point. Saving as the second player must
        // not send it.
        game.Get<IDecksService>().SaveChanges();
        game.Step(3);
        IsOnTheBackend(game, second, untouched);

        OnlineGame.SignIn(game, first);
        game.StepUntil(() => Find(game, expected).CardIds?.SequenceEqual(expected.CardIds) == true, "The first player's edit");
        IsOnTheBackend(game, first, expected);
        // By now whatever was sent in the second player's name has long arrived.
        IsOnTheBackend(game, second, untouched);
    }

    /// <summary>
    /// Stands in for the backend's deck calls and keeps each one as a list entry, so a test can
    /// count them. The name and the versions the edit started from are not kept.
    /// </summary>
    sealed class SentDecks : List<Deck>, IDecksApi
    {
        /// <summary>
        /// Succeeds at once unless a test sets its own stream to hold the answer back.
        /// </summary>
        public IObservable<Unit> Answer { get; init; } = Observable.Return(Unit.Default);

        public IObservable<Unit> UpsertDeck(string id, string name, IEnumerable<string> cards, int season, IReadOnlyList<string>? from)
        {
            Add(new(id, [.. cards], season));
            return Answer;
        }
    }

    static WatchResponse DeckOf(params string[] cards) =>
        new() { Decks = new() { SeasonDecks = { [1] = new() { Decks = { ["deck-0"] = new() { Season = 1, Cards = { cards } } } } } } };

    [Fact]
    public void A_deck_is_saved_in_its_players_name_and_does_not_fall_back()
    {
        var sent = new SentDecks();
        using var scripted = new ScriptedGame(services => services.RegisterInstance<IDecksApi>(sent));
        var decks = scripted.Game.Get<IDecksService>();
        var before = DeckOf("a", "b");
        scripted.Tell(before);
        decks.RemoveCard("deck-0", "a", 1);
        scripted.Game.Get<IRequestAuthentication>().ClearRefreshToken();
        // Pausing asks for a save, as closing the window does, but nobody is signed in. The edit
        // has to stay where it is.
        scripted.Game.Runtime.SetPaused(true);
        scripted.Game.Runtime.SetPaused(false);
        scripted.SignIn("somebody else");
        Assert.Empty(sent);
        scripted.SignIn("somebody");
        Assert.Equal(["b"], Assert.Single(sent).CardIds);

        // What was told just after that may be older. What is still told later is what another machine has made of it.
        scripted.Tell(before);
        Assert.Equal(["b"], First(scripted.Game).CardIds);
        // The message with a and b came right after the answer and was held back in favour of b.
        // After two seconds without another message it counts, and the deck has both cards again.
        scripted.Pass(TimeSpan.FromSeconds(2));
        Assert.Equal(["a", "b"], First(scripted.Game).CardIds);
    }

    /// <param name="toldMeanwhile">The deck as the backend tells it between the call and its answer.</param>
    [Theory]
    [InlineData(null, "b")] // The stream is still down.
    [InlineData("a b", "b")] // Another deck has changed.
    [InlineData("c", "c")] // Another machine has saved the same deck a moment later.
    public void A_late_answer_leaves_the_deck_as_the_backend_has_it(string? toldMeanwhile, string expected)
    {
        // Answers when the test says so, which leaves room for a message between call and answer.
        // Take(1) ends the stream after that answer.
        var answer = new Subject<Unit>();
        using var scripted = new ScriptedGame(services => services.RegisterInstance<IDecksApi>(new SentDecks { Answer = answer.Take(1) }));
        var decks = scripted.Game.Get<IDecksService>();
        scripted.Tell(DeckOf("a", "b"));
        decks.RemoveCard("deck-0", "a", 1);
        decks.SaveChanges();
        if (toldMeanwhile != null)
            scripted.Tell(DeckOf(toldMeanwhile.Split(' ')));
        answer.OnNext(Unit.Default);
        scripted.Game.StepUntil(() => scripted.Game.Runtime.Saves.AreDone);
        scripted.Pass(TimeSpan.FromSeconds(2));
        // For "a b" the deck told is the one from before the edit, so b stays. For "c" it is
        // neither the old deck nor the edit, so it wins over the answer that comes later.
        Assert.Equal([expected], First(scripted.Game).CardIds);
    }

    [Fact]
    public void The_next_player_has_no_decks_until_their_own_arrive()
    {
        using var scripted = new ScriptedGame();
        scripted.Tell(DeckOf("a", "b"));
        scripted.SignIn("somebody else");
        // Seasons are also told anew whenever the time is set.
        scripted.Tell(new() { Seasons = new() { Seasons_ = { new SeasonInfo { SeasonNumber = 1 } } } });
        // The message about seasons has no decks in it and must not bring back those of the
        // previous player.
        Assert.Empty(scripted.Game.Get<IDecksService>().Now(decks => decks.OnDecksChanged));
        scripted.Tell(DeckOf("c"));
        Assert.Equal(["c"], First(scripted.Game).CardIds);
    }

    [Fact]
    public void A_deck_that_the_backend_refuses_to_check_cant_be_played()
    {
        using var scripted = new ScriptedGame(services => services.Intercept<ITrainingModeApi>((method, answer) =>
            method != nameof(ITrainingModeApi.ValidateDeck) ? answer
                : Observable.Throw<ValidateDeckResponse>(new RequestException("") { ErrorCode = "season_unknown" })));
        scripted.Tell(DeckOf("a", "b"));
        // Null is also what a playable deck gives, so the test waits for the error code itself and
        // not merely for a change.
        IReadOnlyList<string>? verdict = null;
        using var watch = scripted.Game.Inside(() =>
            scripted.Game.Get<IDecksService>().GetValidateDeckObservable("deck-0", MatchType.Training, 1).Subscribe(now => verdict = now));
        scripted.Pass(TimeSpan.FromSeconds(1));
        Assert.Equal(["season_unknown"], verdict);
    }

    [Fact]
    public void The_backend_says_whether_a_deck_can_be_played()
    {
        using var game = Start(null, out _);
        var decks = game.Get<IDecksService>();
        var deck = First(game);
        Assert.True(decks.DeckHasGoalkeeper(deck.Id, deck.Season));
        Assert.Equal("Deck 1", decks.GetDeckName(deck.Id, deck.Season));
        var answers = new List<IReadOnlyList<string>?>();
        using var watch = game.Inside(() =>
            decks.GetValidateDeckObservable(deck.Id, MatchType.Training, deck.Season).Subscribe(answers.Add));
        game.StepUntil(() => answers.Count == 2);
        // The empty list comes first, before the backend has answered. Null then means that the
        // deck can be played, and a list with entries gives the reasons why not.
        Assert.Equal([[], null], answers);

        // Without its goalkeeper, and then with the goalkeeper at the end: one question, and the goalkeeper goes to the front.
        decks.RemoveCard(deck.Id, deck.CardIds[0], deck.Season);
        Assert.False(decks.DeckHasGoalkeeper(deck.Id, deck.Season));
        // Short enough that no question goes out yet. Otherwise the deck without a goalkeeper
        // would bring an answer of its own, and the count of answers with reasons below would be
        // two.
        game.Step(0.5);
        decks.RemoveCard(deck.Id, deck.CardIds[5], deck.Season);
        decks.AddCard(deck.Id, deck.CardIds[0], deck.Season);
        game.StepUntil(() => answers[^1] is { Count: > 0 });
        // Two cards were removed and one put back, so the deck is one short and its size is the
        // reason given.
        Assert.Equal(["deck_size"], answers[^1]);
        Assert.Equal(deck.CardIds[0], First(game).CardIds[0]);
        Assert.Single(answers, answer => answer is { Count: > 0 });
        decks.UndoChanges();
        game.StepUntil(() => answers[^1] == null);
    }
}
