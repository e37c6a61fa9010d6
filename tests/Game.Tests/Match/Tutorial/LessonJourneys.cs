/*
 * Plays academy lessons against a whole stadium of backend, line and game, and disturbs them on
 * the way to show that they can still be finished. `Begin` opens a lesson, and a `Newcomer` plays
 * it until he is on his own; his `Reading` callback runs at the texts, with the latest one last in
 * `Read`, and is where most disturbances are placed. The helpers at the end restart the game, cut
 * the line, lose moves or press at random. Short tests cover chosen lessons, while the explicit
 * ones go through all stages.
 */
using Fieldmark.Backend.World;
using Fieldmark.Client.Kit;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Tests.Match.Flow;
using Microsoft.Data.Sqlite;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Tutorial;

/// <summary>A lesson has no deadline, and can't be given up the first time, so nothing may ever leave the player waiting in one.</summary>
public sealed class LessonJourneys
{
    public static TheoryData<string> Lessons => [.. Academy.Stages];

    /// <summary>The lesson with close-ups that can't be closed, and with picks.</summary>
    [Fact]
    public void A_lesson_goes_on_after_restarts() => Restart("fifth-match", everyNth: 3);

    /// <summary>
    /// Explicit tests run only when they are asked for, which keeps these long journeys out of a
    /// normal run.
    /// </summary>
    [Theory(Explicit = true)]
    [MemberData(nameof(Lessons))]
    public void Every_lesson_goes_on_after_a_restart_at_every_text(string lesson) => Restart(lesson, everyNth: 1);

    [Theory]
    [InlineData("first-match")]
    [InlineData("fifth-match")]
    public void A_lesson_goes_on_whatever_is_pressed(string lesson) => Fidget(lesson, seed: 1);

    [Theory(Explicit = true)]
    [MemberData(nameof(Lessons))]
    public void Every_lesson_goes_on_whatever_is_pressed(string lesson)
    {
        // Seeds 2 to 6 add other random presses to those of seed 1 in the short test.
        for (var seed = 2; seed < 7; seed++)
            Fidget(lesson, seed);
    }

    /// <summary>At a close-up, at a request, and while the manager speaks.</summary>
    [Fact]
    public void A_lesson_goes_on_when_the_line_is_back() => LoseTheLine("sixth-match", text => text is 1 or 2 or 7);

    [Theory(Explicit = true)]
    [MemberData(nameof(Lessons))]
    public void Every_lesson_goes_on_after_the_line_was_lost_at_every_text(string lesson) => LoseTheLine(lesson, _ => true);

    /// <summary>The lesson whose moves are also made on close-ups and in picks.</summary>
    [Fact]
    public void A_lesson_asks_again_for_a_move_that_was_lost() => LoseEveryMove("fifth-match");

    [Theory(Explicit = true)]
    [MemberData(nameof(Lessons))]
    public void Every_lesson_goes_on_after_every_move_was_lost(string lesson) => LoseEveryMove(lesson);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_lesson_goes_on_after_a_power_cut_and_begins_anew_after_an_update_of_its_script(bool isUpdated)
    {
        using var stadium = new Stadium();
        var newcomer = Begin(stadium, "second-match");
        newcomer.PlayUntil(() => newcomer.Read.Count >= 3 && newcomer.Seat.IsAsked);
        // Takes the database together with any side files whose names begin the same way, since
        // recent writes may still be in those.
        var written = Directory.GetFiles(stadium.BackendFolder, "matches.db*").ToDictionary(file => file, File.ReadAllBytes);
        // Plays on past the copy, so that putting it back really loses progress, as a power cut
        // would.
        newcomer.PlayUntil(() => newcomer.Read.Count >= 6 && newcomer.Seat.IsAsked);
        var first = newcomer.Read[0];

        stadium.Close("home");
        stadium.RestartBackend(() =>
        {
            foreach (var (file, content) in written)
                File.WriteAllBytes(file, content);
            if (!isUpdated)
                return;
            // Without pooling, disposing the connection closes the file, so no handle is left on
            // it when the backend uses it again.
            using var matches = new SqliteConnection($"Data Source={Path.Join(stadium.BackendFolder, "matches.db")};Pooling=False");
            matches.Open();
            // Removes the script version from the saved state, which makes the match look as if it
            // came from another script. The state is stored as a blob, hence the casts to text and
            // back.
            using var change = new SqliteCommand(
                "update matches set state = cast(json_remove(cast(state as text), '$.LessonVersion') as blob)", matches);
            change.ExecuteNonQuery();
        });
        newcomer = new Newcomer(stadium.Start());
        newcomer.PlayUntil(() => newcomer.IsOnHisOwn);
        // The first text may be read again only if the lesson began anew; a resumed one goes on
        // from the copied state.
        Assert.Equal(isUpdated, newcomer.Read.Contains(first));
    }

    [Theory]
    [InlineData("academy.duel.totals")]
    [InlineData("academy.duel.skillTypes")]
    public void Both_totals_stay_bright_while_the_first_duel_speaks_of_them(string hint)
    {
        using var stadium = new Stadium();
        var newcomer = Begin(stadium, "first-match");
        var (game, bright) = (newcomer.Seat.Game, 0);
        newcomer.Reading = () =>
        {
            if (newcomer.Read[^1] != game.Runtime.Texts.Get(hint))
                return;
            // Captured at half size, so `IsBright` halves the stage coordinates before it looks up
            // pixels.
            using var picture = game.Runtime.Capture(0.5f);
            using var pixels = SKBitmap.FromImage(picture);
            var cards = game.Runtime.Scenes.FindAll<AttackActiveCardViewModel>();
            bright = cards.Count(card => IsBright(pixels, card.TotalTransform.StageRect));
        };
        // Being on his own also ends the play, so a hint that never comes fails the assertion
        // below instead of playing on.
        newcomer.PlayUntil(() => bright > 0 || newcomer.IsOnHisOwn);
        Assert.Equal(2, bright);

        // Looks along the middle row of the card's total for one pixel of pure chalk, which a
        // darkened total wouldn't have. A place with left 200 and width 100 is searched from x 100
        // to 149.
        static bool IsBright(SKBitmap pixels, SKRect place) =>
            Enumerable.Range((int)place.Left / 2, (int)place.Width / 2).Any(x => pixels.GetPixel(x, (int)place.MidY / 2) == Palette.Chalk);
    }

    [Fact]
    public void Cards_can_be_looked_at_in_a_lesson_and_a_defender_is_explained()
    {
        using var stadium = new Stadium();
        var newcomer = Begin(stadium, "first-match");
        var game = newcomer.Seat.Game;
        // Whose turn it is has been said before the first panel covers it.
        newcomer.Reading = () => Assert.False(game.Runtime.Scenes.FindAll<PhaseBannerViewModel>().Single().Banner.Ribbon.IsLive);
        newcomer.PlayUntil(() => newcomer.Seat.IsAsked && newcomer.Seat.Newest!.Ftue.Stage == "highlightFirstPlaceCardRework");
        // The panel with which the lesson began has been closed.
        Assert.Contains(game.Log.All, line => line.Contains("Setting analytic property: stage_id=match_info"));
        game.Step(1);
        game.Tap(game.See<HandCardViewModel>(card => card.Model is { Player: true }));
        var detail = game.See<DetailCardViewModel>();
        game.Step(0.5);
        game.SavePicture("lesson-detail");
        game.Key("Escape");
        game.StepUntil(() => !detail.IsLive, "The card away");
        // Replaces the callback above, so the ribbon is no longer checked from here on.
        newcomer.Reading = () =>
        {
            // He tries something else first.
            if (newcomer.Read[^1] == game.Runtime.Texts.Get("academy.previewOpponentCard"))
                game.Drag(game.PlaceOf(game.See<HandCardViewModel>(card => card.Model is { Player: true })), new SKPoint(540, 700));
            if (newcomer.Read[^1] == game.Runtime.Texts.Get("academy.card.againstAttackIntro"))
                game.SavePicture("lesson-defender");
        };
        newcomer.PlayUntil(() => newcomer.IsOnHisOwn);
        Assert.Contains(game.Runtime.Texts.Get("academy.card.againstAttackIntro"), newcomer.Read);
    }

    [Fact]
    public void Whoever_has_won_a_lesson_before_can_leave_it_while_he_is_asked_for_a_card()
    {
        using var stadium = new Stadium();
        var newcomer = Begin(stadium, "fifth-match");
        var seat = newcomer.Seat;
        // Waits for the surrender button of the card request itself, since that is the one to be
        // tried.
        newcomer.PlayUntil(() => seat.IsAsked && seat.Player.Screen!.ActiveCardSelection.SurrenderButton.IsLive);
        seat.Game.Tap(seat.Player.Screen!.ActiveCardSelection.SurrenderButton);
        seat.Game.Tap("Give up");
        seat.Game.StepUntil(() => seat.IsAtEnd, "The end");
        seat.Leave();
    }

    /// <summary>Each move goes into a dead line the first time, and the game only finds out afterwards.</summary>
    static void LoseEveryMove(string lesson)
    {
        using var stadium = new Stadium();
        var newcomer = Begin(stadium, lesson);
        var seat = newcomer.Seat;
        // The ids of requests met so far. Each is silenced only once, so that the repeated move
        // can get through.
        HashSet<string?> asked = [];
        var lost = 0;
        // Runs when the client notes that it has sent something. Only then is the silent line cut,
        // so the move is already lost when the game notices, and mended at once so that it can
        // reconnect.
        using var moves = seat.Game.Get<IMatchService>().LastActionTimestamp.Subscribe(sentAt =>
        {
            if (sentAt == 0 || !stadium.Line.IsSilent)
                return;
            lost++;
            stadium.Line.Cut();
            stadium.Line.Mend();
        });
        // Drives the seat directly instead of through the newcomer's own loop, because the line
        // has to fall silent before he acts on a new request.
        seat.PlayUntil(() => newcomer.IsOnHisOwn, () =>
        {
            if (seat.IsAsked && asked.Add(seat.Newest!.InputRequired!.Id))
                stadium.Line.IsSilent = true;
            // On a slow machine the game may notice before he has moved.
            if (IsReconnecting(seat.Game))
                stadium.Line.Mend();
            else
                newcomer.Act();
        });
        // Without this, a lesson in which no move was lost would pass and prove nothing.
        Assert.NotEqual(0, lost);
    }

    static bool IsReconnecting(TestGame game) => game.Runtime.Scenes.FindAll<ReconnectionScreenViewModel>().Any(view => view.IsLive);

    static void LoseTheLine(string lesson, Func<int, bool> atText)
    {
        using var stadium = new Stadium();
        var newcomer = Begin(stadium, lesson);
        var game = newcomer.Seat.Game;
        newcomer.Reading = () =>
        {
            // The count includes the text now on show, so 1 means the first.
            if (!atText(newcomer.Read.Count))
                return;
            // The line is marked as down before it is cut, so that the game can't reconnect at
            // once and the waiting screen has to appear.
            stadium.Line.IsDown = true;
            stadium.Line.Cut();
            game.StepUntil(() => IsReconnecting(game), "The wait for the line");
            stadium.Line.Mend();
            game.StepUntil(() => !IsReconnecting(game), "The line");
        };
        newcomer.PlayUntil(() => newcomer.IsOnHisOwn);
        // Makes sure that the lesson was really read through and didn't end early; the texts are
        // listed if it fails.
        Assert.True(newcomer.Read.Count >= 9, string.Join("\n", newcomer.Read));
    }

    /// <summary>
    /// Closes and restarts the game at every nth new text until the lesson is finished. With 3, he
    /// leaves at the third, sixth and ninth text that wasn't known before. Texts shown again after
    /// a restart don't count, so he can't be sent away by the same one forever. Later rounds don't
    /// open the lesson themselves: the game has to find its way back.
    /// </summary>
    static void Restart(string lesson, int everyNth)
    {
        using var stadium = new Stadium();
        HashSet<string> known = [];
        for (var newcomer = Begin(stadium, lesson); ; newcomer = new Newcomer(stadium.Start()))
        {
            // The loop variable is shared by all rounds, so the callbacks capture a copy that
            // stays with this round's newcomer.
            var present = newcomer;
            present.Reading = () => present.IsAway = known.Add(present.Read[^1]) && known.Count % everyNth == 0;
            present.PlayUntil(() => present.IsAway || present.IsOnHisOwn);
            if (!present.IsAway)
                break;
        }
        Assert.True(known.Count >= 9, string.Join("\n", known));
    }

    static void Fidget(string lesson, int seed)
    {
        using var stadium = new Stadium();
        var newcomer = Begin(stadium, lesson);
        var (game, player) = (newcomer.Seat.Game, newcomer.Seat.Player);
        // A fixed seed makes a failing run repeatable, as far as the presses go.
        var wild = new WildPointer(game.Runtime, player, new Random(seed));
        newcomer.Reading = () =>
        {
            // One frame per press or movement, ending early once the player is asked to leave.
            foreach (var _ in wild.Fit().TakeWhile(_ => !player.IsAskedToLeave))
                game.Step();
            // Takes the pointer away, so that a press left hanging doesn't disturb the newcomer's
            // next move.
            game.Runtime.Input.Leave(0);
            game.Step();
        };
        newcomer.PlayUntil(() => newcomer.IsOnHisOwn);
    }

    /// <summary>
    /// Goes to matchmaking with the id of the lesson, starting from home; the caller still has to
    /// play it.
    /// </summary>
    static Newcomer Begin(Stadium stadium, string lesson)
    {
        var newcomer = new Newcomer(stadium.AtHome());
        newcomer.Seat.Game.Get<INavigationService>().PushState("/matchmaking/Academy", new() { { "FtueId", lesson } });
        return newcomer;
    }
}
