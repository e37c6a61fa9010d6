/*
 * Takes a game apart step by step and asks after each step what a kill at that moment would leave.
 * Run wraps one scripted game on a folder and turns words such as "edit" or "carry-out" into
 * actions; Backend holds one deck per player and separates receiving a call, carrying it out and
 * answering it. Kill copies the deck files as they are on the disk, and a new Run on that copy
 * shows what survived. Cards are single letters, so a whole deck can be compared as a sorted
 * string.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Protocol;
using Grpc.Core;
using Xunit;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>The game can be killed at any moment of an edit: the next one has every player's deck as it was left.</summary>
public sealed class KilledDeckTests
{
    const string First = "somebody", Second = "somebody else";

    /// <summary>Those of which any order loses nothing.</summary>
    static readonly string[] Steps =
    [
        "edit", "edit", "add", "undo", "save", "save", "carry-out", "carry-out", "answer", "answer", "lose", "tell", "wait", "leave",
        "return",
    ];

    /// <summary>
    /// Builds a new dictionary on each use, since Play writes into the one it keeps.
    /// </summary>
    static Dictionary<string, string> NewDecks => new() { [First] = "abcdefgh", [Second] = "stuvwxyz" };

    /// <summary>
    /// Each word is a step for Run.Do. In the first row, the edit turns "abcdefgh" into "bcdefgh",
    /// and that must hold after a kill at each of the seven steps, whether or not the backend had
    /// it by then.
    /// </summary>
    [Theory]
    [InlineData("edit save carry-out answer tell wait tell")]
    [InlineData("edit save tell carry-out tell answer wait")]
    [InlineData("edit edit undo edit save undo carry-out answer undo wait")]
    [InlineData("edit save edit carry-out answer tell wait save carry-out answer wait")]
    [InlineData("edit save edit save edit carry-out answer undo wait")]
    [InlineData("edit save carry-out edit save carry-out answer tell wait")]
    [InlineData("edit save carry-out answer edit save tell carry-out answer wait tell")]
    [InlineData("edit save lose edit wait undo carry-out answer wait")]
    [InlineData("edit save carry-out leave return carry-out answer wait")]
    [InlineData("edit leave edit save return carry-out answer leave carry-out answer wait")]
    [InlineData("edit save edit leave edit return edit lose save carry-out answer wait")]
    [InlineData("edit save refuse save tell wait leave edit return carry-out answer wait")]
    [InlineData("edit save edit refuse edit save refuse edit undo")]
    [InlineData("elsewhere edit save carry-out answer wait tell")]
    public void A_game_that_is_killed_between_two_steps_loses_nothing(string steps) => Play(steps.Split(' '));

    /// <summary>
    /// The seed makes the 25 drawn steps repeatable. Steps are drawn with repetition, so one that
    /// is listed twice comes up twice as often.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Steps_in_any_order_lose_nothing(int seed) => Play(new Random(seed).GetItems(Steps, 25));

    /// <summary>
    /// Runs on request, as it is long: 150 seeds with 25 steps each make 3750 kills, each followed
    /// by a new game.
    /// </summary>
    [Fact(Explicit = true)]
    public void Many_steps_in_any_order_lose_nothing()
    {
        for (var seed = 0; seed < 150; seed++)
            Play(new Random(seed).GetItems(Steps, 25));
    }

    static void Play(string[] steps)
    {
        using var folder = new TemporaryFolder();
        using var game = new Run(folder.Path, new(NewDecks));
        var left = NewDecks;
        for (var done = 1; done <= steps.Length; done++)
        {
            game.Do(steps[done - 1]);
            // Updates the entry of whoever is signed in. The other player's entry stays as it was
            // last shown, which is what has to be there when they return.
            left[game.Backend.Player] = game.Shown;
            using var killed = game.Kill();
            // The new backend starts from a copy of the decks, so what the next game sends doesn't
            // reach the one still being played. Calls that were not carried out are lost with the
            // kill and have to come again from the files.
            using var next = new Run(killed.Path, new(game.Backend.Decks));
            foreach (var player in (string[])[First, Second])
            {
                next.SignIn(player);
                // Taken before any call is answered: the edit has to be visible straight after the
                // sign-in, not just once the backend has it.
                var atOnce = next.Shown;
                next.Finish();
                Assert.True(
                    (left[player], left[player], left[player]) == (atOnce, next.Shown, next.Backend.Decks[player]),
                    $"Killed after \"{string.Join(' ', steps.Take(done))}\", when {player} had {left[player]}. "
                        + $"The next game shows {atOnce} and then {next.Shown}, and the backend has {next.Backend.Decks[player]}.");
            }
        }
    }

    [Theory]
    [InlineData("edit", "save carry-out answer tell wait")]
    [InlineData("edit save", "carry-out answer wait")]
    [InlineData("edit save", "edit carry-out answer save wait")]
    [InlineData("edit save lose", "wait carry-out leave return carry-out answer wait")]
    [InlineData("edit save edit save", "leave return edit carry-out answer wait")]
    public void A_newer_deck_of_another_machine_wins_whenever_the_game_is_killed(string before, string after)
    {
        using var folder = new TemporaryFolder();
        using var game = new Run(folder.Path, new(NewDecks));
        foreach (var step in before.Split(' '))
            game.Do(step);
        // The other machine's deck arrives first, and the remaining steps follow. "mnop" is not a
        // deck that the edit started from, so the edit has to give way at each of them.
        foreach (var step in after.Split(' ').Prepend("elsewhere"))
        {
            game.Do(step);
            using var killed = game.Kill();
            using var next = new Run(killed.Path, new(game.Backend.Decks));
            next.Finish();
            // The step is on both sides so that a failure shows where it happened.
            Assert.Equal((step, "mnop", "mnop"), (step, next.Shown, next.Backend.Decks[First]));
        }
        // The game that was never killed must end the same way, with no call left open.
        Assert.Equal(("mnop", false), (game.Shown, game.Backend.IsAsked));
    }

    [Theory]
    [InlineData(Second, "bcdefgh", "tuvwxyz")]
    [InlineData(First, "cdefgh", "stuvwxyz")]
    public void Two_games_on_one_folder_keep_each_others_edits(string playerOfOther, string first, string second)
    {
        using var folder = new TemporaryFolder();
        using var one = new Run(folder.Path, new(NewDecks));
        using var other = new Run(folder.Path, new(NewDecks));
        // A Run starts as the first player, so this changes something in the first row alone. In
        // the second row both games edit the same deck.
        other.SignIn(playerOfOther);
        one.Do("edit");
        other.Do("edit");
        // Of two edits to one deck the later one counts.
        if (playerOfOther == First)
            other.Do("edit");
        using var killed = other.Kill();
        // This backend knows nothing of the edits, so whatever arrives there was read from the
        // shared folder.
        using var next = new Run(killed.Path, new(NewDecks));
        foreach (var player in (string[])[First, Second])
        {
            next.SignIn(player);
            next.Finish();
        }
        Assert.Equal((first, second), (next.Backend.Decks[First], next.Backend.Decks[Second]));
        // Once both players' edits are delivered, nothing may be left in the file to be sent
        // again.
        using var later = next.Kill();
        Assert.Equal("{}", File.ReadAllText(later["decks.sav"]));
    }

    [Fact]
    public void A_refused_deck_is_shown_and_waits_until_it_is_changed()
    {
        using var folder = new TemporaryFolder();
        using var game = new Run(folder.Path, new(NewDecks));
        foreach (var step in (string[])["edit", "save", "refuse", "save", "tell", "wait"])
            game.Do(step);
        // The second save asks nothing, as the deck is the same one that was refused. The player
        // goes on seeing it all the same.
        Assert.Equal(("bcdefgh", false), (game.Shown, game.Backend.IsAsked));
        game.Do("edit");
        game.Do("save");
        game.Finish();
        Assert.Equal("cdefgh", game.Backend.Decks[First]);
    }

    /// <summary>What an earlier version left when both players had saved an edit without a connection, and the second was at another.</summary>
    const string SavedEdits = """
        {
          "somebody": [
            {"Id": "deck-0", "CardIds": ["c", "d", "e", "f", "g", "h"], "Season": 1, "From": ["a40f9656f2c60254", "0171eb076bbbdfd9"]}
          ],
          "somebody else": [
            {"Id": "deck-0", "CardIds": ["t", "u", "v", "w", "x", "y", "z"], "Season": 1, "From": ["925f4a2084dcb9ac"]}
          ]
        }
        """,
        OpenEdits = """
        {
          "somebody else": [
            {"Id": "deck-0", "CardIds": ["u", "v", "w", "x", "y", "z"], "Season": 1, "From": ["925f4a2084dcb9ac", "aac1b1721ad81810"]}
          ]
        }
        """;

    /// <summary>
    /// Null means that the file isn't there. An open edit goes before a saved one of the same deck:
    /// "uvwxyz" and not "tuvwxyz". A file that breaks off in the middle is passed over without harm
    /// to the other, and an entry without "From" is still delivered.
    /// </summary>
    [Theory]
    [InlineData(SavedEdits, OpenEdits, "cdefgh", "uvwxyz")]
    [InlineData(SavedEdits, "{}", "cdefgh", "tuvwxyz")]
    [InlineData(SavedEdits, """{"somebody": [{""", "cdefgh", "tuvwxyz")]
    [InlineData(null, OpenEdits, "abcdefgh", "uvwxyz")]
    [InlineData("""{"somebody": [{"Id": "deck-0", "CardIds": ["a"], "Season": 1}]}""", null, "a", "stuvwxyz")]
    public void The_files_of_an_earlier_version_are_read(string? saved, string? open, string first, string second)
    {
        using var folder = new TemporaryFolder();
        if (saved != null)
            File.WriteAllText(folder["decks.sav"], saved);
        if (open != null)
            File.WriteAllText(folder["open-decks.sav"], open);
        TemporaryFolder killed;
        // This first game does no more than read the files and get killed. The edits have to
        // survive that as well, so the next game works on what it left.
        using (var game = new Run(folder.Path, new(NewDecks)))
            killed = game.Kill();
        using (killed)
        {
            Backend backend;
            using (var game = new Run(killed.Path, new(NewDecks)))
            {
                backend = game.Backend;
                foreach (var player in (string[])[Second, First])
                {
                    game.SignIn(player);
                    game.Finish();
                }
            }
            Assert.Equal((first, second), (backend.Decks[First], backend.Decks[Second]));
            // Gets the same backend object, so a call that came again for either player would show
            // in IsAsked.
            using var next = new Run(killed.Path, backend);
            next.SignIn(Second);
            Assert.False(backend.IsAsked);
        }
    }

    /// <summary>
    /// Puts the cards in a fixed order, so two decks with the same cards are equal as strings
    /// however the game arranges them.
    /// </summary>
    static string Sorted(IEnumerable<string> cards) => string.Concat(cards.Order(StringComparer.Ordinal));

    /// <summary>One run of the game on the machine whose folder this is.</summary>
    sealed class Run : IDisposable
    {
        readonly ScriptedGame _scripted;
        readonly string _folder;

        /// <summary>
        /// The sign-in comes last because it needs both the backend and the scripted game.
        /// </summary>
        public Run(string folder, Backend backend)
        {
            (_folder, Backend) = (folder, backend);
            _scripted = new(services => services.RegisterInstance<IDecksApi>(backend), folder);
            SignIn(First);
        }

        public Backend Backend { get; }

        public string Shown => Sorted(Decks.Now(decks => decks.OnDecksChanged).First(deck => deck.Id == "deck-0").CardIds);

        IDecksService Decks => _scripted.Game.Get<IDecksService>();

        /// <summary>
        /// The backend has to know the player before the game signs in, since an edit that was
        /// waiting may be sent at that moment and is booked under this name.
        /// </summary>
        public void SignIn(string player)
        {
            Backend.Player = player;
            _scripted.SignIn(player);
            Tell();
        }

        public void Do(string step)
        {
            switch (step)
            {
                // Takes the lowest letter away: "abcdefgh" becomes "bcdefgh". An empty deck falls
                // through to the next case and gets a card instead, so the step changes something
                // either way.
                case "edit" when Shown.Length > 0:
                    Decks.RemoveCard("deck-0", Shown[..1], 1);
                    break;
                case "edit" or "add":
                    // Adds the lowest letter that is missing: "i" for "abcdefgh", but "a" for
                    // "bcdefgh", which brings the first deck back.
                    Decks.AddCard("deck-0", $"{"abcdefghijklmnopqrstuvwxyz".First(card => !Shown.Contains(card))}", 1);
                    break;
                case "undo":
                    Decks.UndoChanges();
                    break;
                case "save":
                    Decks.SaveChanges();
                    break;
                case "carry-out":
                    Backend.CarryOut();
                    break;
                case "answer":
                    Backend.Answer();
                    break;
                case "lose":
                    Backend.Fail(new("lost") { ResponseStatus = StatusCode.Unavailable });
                    break;
                case "refuse":
                    Backend.Fail(new("refused") { ErrorCode = "deck_size" });
                    break;
                case "tell":
                    Tell();
                    break;
                case "wait":
                    _scripted.Pass(TimeSpan.FromSeconds(11));
                    break;
                case "leave":
                    SignIn(Second);
                    break;
                case "return":
                    SignIn(First);
                    break;
                case "elsewhere":
                    // Changes the first player's deck whoever is signed in. What is told
                    // afterwards is the deck of the current player.
                    Backend.Decks[First] = "mnop";
                    Tell();
                    break;
                default:
                    throw new ArgumentException(step);
            }
            _scripted.Game.Step();
        }

        /// <summary>Answers all calls until there are none, and tells what has come of it.</summary>
        public void Finish()
        {
            for (var round = 1; Backend.IsAsked; round++)
            {
                // An answer can lead the game to call again, for example with an edit made
                // meanwhile. More than five rounds would mean that it doesn't come to rest.
                Assert.InRange(round, 1, 5);
                Do("carry-out");
                Do("answer");
            }
            Do("tell");
            Do("wait");
        }

        /// <summary>What lies on the disk now, as a kill would leave it.</summary>
        public TemporaryFolder Kill()
        {
            // Files are read and written one after the other, so this comes after all that has been asked for.
            _scripted.Game.First(_scripted.Game.Get<IFileIo>().Load<object>(Path.Join(_folder, "nothing")));
            var left = new TemporaryFolder();
            // The pattern takes in both "decks.sav" and "open-decks.sav". The caller disposes of
            // the folder with the copies.
            foreach (var file in Directory.GetFiles(_folder, "*decks.sav"))
                File.Copy(file, left[Path.GetFileName(file)]);
            return left;
        }

        public void Dispose() => _scripted.Dispose();

        void Tell()
        {
            var cards = Backend.Decks[Backend.Player].Select(card => $"{card}");
            _scripted.Tell(
                new() { Decks = new() { SeasonDecks = { [1] = new() { Decks = { ["deck-0"] = new() { Season = 1, Cards = { cards } } } } } } });
        }
    }

    /// <summary>Has one deck for each player, a letter for each card. The test says when it carries out a call, and when it answers.</summary>
    sealed class Backend(Dictionary<string, string> decks) : IDecksApi
    {
        /// <summary>
        /// Keeps the player of the moment of the call, so that a later change of player doesn't
        /// move the deck to somebody else. CarryOut sets IsOutdated and Answer reads it.
        /// </summary>
        sealed record Call(string Player, string Cards, IReadOnlyList<string>? From)
        {
            public Subject<Unit> Answer { get; } = new();

            public bool IsOutdated { get; set; }
        }

        /// <summary>
        /// A call moves from the first list to the second when it is carried out, and leaves that
        /// when it is answered. One that fails leaves the first list directly.
        /// </summary>
        readonly List<Call> _asked = [], _done = [];

        public Dictionary<string, string> Decks { get; } = new(decks);

        public string Player { get; set; } = First;

        /// <summary>
        /// Leaves out calls that were carried out but not yet answered.
        /// </summary>
        public bool IsAsked => _asked.Count > 0;

        public IObservable<Unit> UpsertDeck(string id, string name, IEnumerable<string> cards, int season, IReadOnlyList<string>? from)
        {
            _asked.Add(new(Player, Sorted(cards), from));
            return _asked[^1].Answer.Take(1);
        }

        /// <summary>Also what the game no longer waits for, since nobody can call it back.</summary>
        public void CarryOut()
        {
            foreach (var call in _asked)
            {
                var deck = Decks[call.Player];
                // A call is outdated if the deck here differs from its cards and isn't among the
                // versions it started from. With "abcdefgh" here, an edit to "bcdefgh" that names
                // that version goes through; with "mnop" it doesn't. The same call carried out
                // twice does no harm, as the cards then match. Without a list of versions the
                // comparison with false fails, and the call is accepted.
                call.IsOutdated = deck != call.Cards && call.From?.Contains(DeckVersion.Of(deck.Select(card => $"{card}"))) == false;
                if (!call.IsOutdated)
                    Decks[call.Player] = call.Cards;
            }
            _done.AddRange(_asked);
            _asked.Clear();
        }

        public void Answer()
        {
            // The outcome was settled when the call was carried out, so a deck that has changed
            // since makes no difference to the answer.
            foreach (var call in Take(_done))
                if (call.IsOutdated)
                    call.Answer.OnError(new RequestException("outdated") { ErrorCode = ErrorCodes.DeckOutdated });
                else
                    call.Answer.OnNext(Unit.Default);
        }

        /// <summary>Answers so what it hasn't carried out.</summary>
        public void Fail(RequestException failure)
        {
            // Leaves the decks alone: for the game the call has failed, and on the backend nothing
            // has happened.
            foreach (var call in Take(_asked))
                call.Answer.OnError(failure);
        }

        /// <summary>Whoever hears an answer may call again.</summary>
        static Call[] Take(List<Call> calls)
        {
            // The copy and the clearing both come before the first answer. A call made in response
            // would otherwise change the list during the loop, or be cleared away with the old
            // ones.
            Call[] taken = [.. calls];
            calls.Clear();
            return taken;
        }
    }
}
