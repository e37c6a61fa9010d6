/*
 * Plays matches through the real screens against a local backend while something goes wrong: lines
 * are cut, silent or slow, games restart, clocks run out, a disk is full or a second device joins.
 * A Stadium holds the backend, the lines and the games, and a Seat plays one game and keeps what
 * its server said last. Most tests bring the match to a known point, spoil something, mend it, and
 * then compare the stage or the server's record with what should have come of it. PlayInTrouble
 * puts several troubles into one match, drawn from a seed. Where time matters, a fake or fast
 * clock is shared with the part that has to notice it.
 */
using System.Diagnostics;
using System.Globalization;
using System.Reactive.Linq;
using Fieldmark.Backend.Match;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Platform.Analytics;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Match.Prompts;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>Matches on a bad line, against the clock, through restarts, and against another person.</summary>
public sealed class TroubledMatchJourneys
{
    [Fact]
    public void A_match_ends_rightly_whatever_happens_on_the_way() => PlayInTrouble(1);

    /// <summary>
    /// Runs only when asked for by name, as it plays ten whole matches, seeds 2 to 11. The seed
    /// decides when troubles come, so one that fails can be tried alone.
    /// </summary>
    [Fact(Explicit = true)]
    public void Many_matches_end_rightly_whatever_happens_on_the_way()
    {
        for (var seed = 2; seed < 12; seed++)
            PlayInTrouble(seed);
    }

    /// <summary>
    /// PlayUntil steps only the first game. The local functions handed to it therefore have to step
    /// the other one, or that would stand still and neither would get on.
    /// </summary>
    [Fact]
    public void Two_people_play_each_other()
    {
        // Nobody is given the computer while the backend's clock stands.
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        var slowClock = new JumpingClock(new FollowingClock(clock));
        // The second machine is a minute and a half behind the backend, so a countdown reckoned by
        // its own clock alone would be about 90 seconds too long.
        slowClock.Jump(-TimeSpan.FromSeconds(90));
        using var stadium = new Stadium(backendTime: clock, pauses: true);
        var (one, other) = (stadium.AtHome("one"), stadium.AtHome("other", slowClock));
        // A busy machine may miss the first answer.
        other.Game.Hear(() => other.Game.Get<INetworkTimeService>().IsServerTime, "The time");
        one.Search(MatchType.Friendly);
        other.Search(MatchType.Friendly);
        one.PlayUntil(() => one.Newest != null && other.Newest != null, WaitForEachOther);
        one.PlayUntil(() => one.Newest!.InputRequired != null, WaitForTheKickOff);

        one.PlayUntil(() => other.IsAsked, PlayOn);
        // What is really left, by the backend's clock. The label may say from one second less to
        // ten more: with 40 seconds left, 39 to 50 pass, and the 130 of an uncorrected clock
        // don't.
        var left = DateTimeOffset.FromUnixTimeSeconds(other.Newest!.InputRequired!.Deadline!.Value) - clock.GetUtcNow();
        var shown = other.Player.Screen!.TurnControls.Object.FindAll<TimeRemainingViewModel>().First().TimeText!.Text;
        // The game looks for itself every few seconds whether its clock has been set.
        Assert.InRange(int.Parse(shown, CultureInfo.InvariantCulture), left.TotalSeconds - 1, left.TotalSeconds + 10);
        one.PlayUntil(() => one.IsAtEnd && other.IsAtEnd, PlayOn);

        // Both must be in the same match on opposite sides: if one has index 0, the other has 1.
        Assert.Equal((one.MatchId, 1 - one.PlayerIndex), (other.MatchId, other.PlayerIndex));
        Assert.Equal(one.Newest!.UpdateIndex, other.Newest!.UpdateIndex);
        Assert.DoesNotContain(one.Game.Log.All.Concat(other.Game.Log.All), line => line.StartsWith("warning: MatchService."));

        void PlayOn()
        {
            // The first player only acts, since PlayUntil steps his game after this; the other one
            // acts and is stepped.
            one.Player.Act();
            other.Step();
        }

        void WaitForEachOther()
        {
            other.Game.Step();
            // The clock stands until both have the match on the screen, then moves a millisecond a
            // frame.
            if (one.Player.Screen != null && other.Player.Screen != null)
                clock.Advance(TimeSpan.FromMilliseconds(1));
        }

        // Slowly, or the first turn would be over before anybody has heard of it.
        void WaitForTheKickOff()
        {
            other.Game.Step();
            clock.Advance(TimeSpan.FromMilliseconds(2));
        }
    }

    [Fact]
    public void A_card_that_is_dropped_after_the_time_has_run_out_goes_back_and_the_match_goes_on()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var stadium = new Stadium(backendTime: clock);
        var seat = stadium.AtHome();
        seat.Search(MatchType.Training);
        // The empty action keeps him from playing, so the turn stays open with a card that can be
        // placed.
        seat.PlayUntil(() => seat.IsAsked && seat.Player.PlayableCards.Any(card => card.Model!.CanPlace), () => { });
        var (game, request) = (seat.Game, seat.Newest!.InputRequired!.Id);
        // Pressed and moved but not let go: the card hangs over the pitch while the time runs out.
        game.Press(game.PlaceOf(seat.Player.PlayableCards.First(card => card.Model!.CanPlace)));
        game.MoveTo(new(540, 1050));

        // The game stands still while the server goes on without it.
        var news = game.Get<IMatchService>().GameState
            .FirstAsync(state => state.InputRequired is { } next && next.Id != request).GetAwaiter();
        // On another thread, because the timers of this clock run on the thread that advances it.
        // The listener above has to be there first, or it could miss the next request.
        ThreadPool.QueueUserWorkItem(_ => clock.Advance(TimeSpan.FromMinutes(3)));
        // Spins without stepping a frame, so the server's news is out while the screen still shows
        // the old turn. Only then is the card dropped.
        Assert.True(SpinWait.SpinUntil(() => news.IsCompleted, TimeSpan.FromSeconds(30)));
        game.Release();

        // Another id means that the server has moved on from the turn that was missed.
        seat.PlayUntil(() => seat.IsAsked && seat.Newest.InputRequired!.Id != request, () => { });
        seat.LookAtRest();
        // Exactly one strike, for the turn that ran out; the late card must not cost a second.
        Assert.Equal(1, seat.Newest.Teams[seat.PlayerIndex].Strikes);
        Assert.DoesNotContain(game.Log.All, line => line.StartsWith("warning: MatchService."));
    }

    /// <summary>
    /// While the disk is full the backend can't keep the move, so time must neither count against
    /// the player nor bring a new state. Once there is room again, the move has to count without
    /// his making it anew.
    /// </summary>
    [Fact]
    public void A_move_that_cannot_be_written_down_for_ten_minutes_counts_afterwards()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var stadium = new Stadium(backendTime: clock);
        var seat = stadium.AtHome();
        seat.Search(MatchType.Training);
        seat.PlayUntil(() => seat.IsAsked && seat.Player.PlayableCards.Any(card => card.Model!.CanPlace), () => { });
        var (game, before) = (seat.Game, seat.Newest!);
        var card = seat.Player.PlayableCards.First(card => card.Model!.CanPlace);
        // The number is taken down now, because the move is later recognised by this card having
        // left the hand.
        var index = card.Model!.CardIndex;
        using (new FullDisk(stadium.BackendFolder))
        {
            game.Press(game.PlaceOf(card));
            game.MoveTo(new(540, 1050));
            game.Release();
            game.See("The server slipped");
            // Ten steps of a minute, with a moment for the game after each, so that both sides
            // live through the wait instead of leaping over it.
            for (var minute = 0; minute < 10; minute++)
            {
                Pass(stadium, clock, TimeSpan.FromMinutes(1));
                game.Step(0.1);
            }
            // The very same object: no new state has reached the seat in the ten minutes.
            Assert.Same(before, seat.Newest);
        }
        // His lost time may be given back before the move is made once more.
        seat.PlayUntil(() => seat.IsAsked && !seat.Newest!.Teams[seat.PlayerIndex].Hand.Contains(index), () => { });
        seat.LookAtRest();
        // No strike, though far more time went by than the three minutes that cost one in the test
        // of the dropped card.
        Assert.Equal(0, seat.Newest!.Teams[seat.PlayerIndex].Strikes);
        Assert.DoesNotContain(game.Log.All, line => line.StartsWith("warning: MatchService."));
    }

    [Fact]
    public void Giving_up_asks_first_and_neither_Escape_nor_a_popup_disturbs_the_match()
    {
        using var stadium = new Stadium();
        var seat = stadium.AtHome();
        // Counts how often a match is joined and how often the way leads home. Both must be 1 at
        // the end, so a second join or a doubled return would show.
        var (game, joins, homes) = (seat.Game, 0, 0);
        game.Get<IMatchService>().MatchStartOptions.Where(options => options != null).Subscribe(_ => joins++);
        seat.Search(MatchType.Friendly);
        seat.PlayUntil(() => seat.IsAsked, () => { });
        // Only the exact path counts. The settings open at /frontend/options and are no way home.
        game.Get<INavigationService>().OnLocationChanged += (url, _) => homes += url.AbsolutePath == "/frontend" ? 1 : 0;

        game.Get<INavigationService>().PushState("/frontend/options", new() { { "Dialog", true } });
        game.See("Settings");
        game.Step(1);
        game.Key("Escape");
        game.Tap(seat.Player.Screen!.TurnControls.SurrenderButton);
        game.See("Play on");
        game.Key("Escape");
        game.Step();
        game.Key("Escape");
        // Pausing waits for a measured ping, so that the match has had an answer from the server
        // by then.
        game.First(game.Get<IMatchService>().ConnectionPing.Where(ping => ping > 0));
        game.Runtime.SetPaused(true);
        game.Runtime.SetPaused(false);
        game.Tap(seat.Player.Screen.TurnControls.SurrenderButton);
        game.Tap("Give up");
        seat.PlayUntil(() => seat.IsAtEnd);
        // The button is pressed twice at one spot, first by bare input and then by a tap. The
        // count of homecomings shows that the second press leads nowhere else.
        var end = game.PlaceOf(seat.Player.EndButton!);
        game.Runtime.Input.Press(0, end);
        game.Runtime.Input.Release(0, end);
        game.Tap(end);
        game.StepUntil(() => game.IsHome);

        Assert.Equal((1, 1, 1 - seat.PlayerIndex), (joins, homes, seat.Newest!.EndState!.WinningTeam));
        Assert.Single(game.Log.All, line => line.Contains("event: match_pause"));
        // The events are read from a file, so what is still being saved must be written first.
        game.StepUntil(() => game.Runtime.Saves.AreDone);
        var events = File.ReadAllLines(Path.Join(game.Get<PersistentStore>().InternalStorage, EventFile.FileName));
        var told = Assert.Single(events, line => line.Contains("match_end"));
        Assert.Contains($"\"match_id\":\"{seat.MatchId}\"", told);
        // That is the time before the first answer.
        Assert.Contains("\"ping_fail_count\":1,", told);
        // Neither the settings nor the pause may count as a lost connection.
        Assert.Contains("\"game_mode\":\"Friendly\",\"network_reconnect_screen_count\":0", told);
    }

    /// <summary>
    /// Once the match is over its line isn't needed any more, so a failure must neither cover the
    /// result nor leave a match to come back to.
    /// </summary>
    [Fact]
    public void The_result_stays_on_the_screen_when_the_line_fails()
    {
        var clock = new FastClock(1);
        using var stadium = new Stadium(clock);
        var seat = stadium.AtHome();
        seat.Search(MatchType.Training);
        seat.PlayUntil(() => seat.IsAsked, () => { });
        seat.Game.Tap(seat.Player.Screen!.TurnControls.SurrenderButton);
        seat.Game.Tap("Give up");
        seat.PlayUntil(() => seat.IsAtEnd, () => { });

        (stadium.Line.IsDown, clock.Speed) = (true, 200);
        stadium.Line.Cut();
        var since = clock.GetTimestamp();
        // Six minutes on a clock that runs 200 times as fast take about two real seconds.
        seat.Game.StepUntil(() => clock.GetElapsedTime(since) > TimeSpan.FromMinutes(6), "Time", limit: 600);
        Assert.True(seat.IsAtEnd && seat.Game.Shows("You lose"));
        // He leaves while the line is still down, and it is mended only afterwards; home has to be
        // reached from there.
        seat.Leave();
        clock.Speed = 1;
        stadium.Line.Mend();
        seat.Game.StepUntil(() => seat.Game.IsHome && seat.Game.CanPress("Play"), "Home");
        Assert.False(seat.Game.Get<IMatchReconnectService>().HasLostMatch);
    }

    [Fact]
    public void Whoever_lost_touch_comes_back_into_the_match_once_the_line_is_up()
    {
        var clock = new FastClock(1);
        using var stadium = new Stadium(clock);
        var seat = stadium.AtHome();
        seat.Search(MatchType.Training);
        // More than six states in, so that there is a running match to come back to and not just
        // its beginning.
        seat.PlayUntil(() => seat.IsAsked && seat.Shown > 6);
        var match = seat.MatchId;
        stadium.Line.IsDown = true;
        stadium.Line.Cut();
        // Speeds the clock up until the game gives the match up, and slows it again on the way
        // home.
        seat.LoseTouch(clock);

        // Until then the game waits for the whole line.
        clock.Speed = 20;
        seat.Game.Tap("Try again");
        clock.Speed = 1;
        stadium.Line.Mend();
        seat.Game.Tap("OK");
        seat.PlayUntil(() => seat.IsAsked, () => { });
        seat.LookAtRest();
        // The id is read from the newest start options, so it shows that he is back in the old
        // match and not in a new one.
        Assert.Equal(match, seat.MatchId);
    }

    [Fact]
    public void A_match_that_a_second_device_has_taken_over_comes_back_when_that_is_switched_off()
    {
        using var device = new TemporaryFolder();
        using var game = TestGame.AtHome().Expect("match_joined_elsewhere");
        var seat = new Seat(game);
        seat.Search(MatchType.Training);
        seat.PlayUntil(() => seat.IsAsked && seat.Shown > 6);
        // The folder is copied while the first game runs, so its saves have to be finished, or the
        // second device might start without the match.
        game.StepUntil(() => game.Runtime.Saves.AreDone);
        foreach (var file in Directory.GetFiles(game.Get<PersistentStore>().InternalStorage).Where(file => !file.EndsWith(".lock")))
            File.Copy(file, device[Path.GetFileName(file)]);
        // The second device starts from the copy and is switched off at the end of this block;
        // what follows happens with the first one alone.
        using (var second = game.PlayTwice(device.Path))
        {
            var other = new Seat(second);
            second.StepUntil(() => other.IsAsked, "The match on the second device");
            game.See("You play on elsewhere");
        }

        // He may have been holding a card when that came.
        game.Release();
        game.Tap("OK");
        // IsAsked alone isn't enough, for the seat keeps its last state and the condition can
        // still hold from before the takeover. The active scene shows that the match is back.
        seat.PlayUntil(() => seat.IsAsked && game.Runtime.Scenes.Active?.Name == "Match", () => { });
        seat.LookAtRest();
    }

    [Fact]
    public void Two_games_on_one_folder_come_back_each_into_its_own_match()
    {
        using var game = TestGame.AtHome();
        var first = new Seat(game);
        first.Search(MatchType.Training);
        first.PlayUntil(() => first.IsAsked && first.Shown > 6);
        // The first call starts a match of its own beside the running one, the second must be led
        // back into it. In between, the second game is ended.
        var match = PlayBeside(null);
        Assert.NotEqual(first.MatchId, match);
        Assert.Equal(match, PlayBeside(match));
        // The first match has to go on past where it was, unharmed by the two games beside it.
        first.PlayUntil(() => first.IsAsked && first.Shown > 12);

        // It is killed again at the end.
        string PlayBeside(string? left)
        {
            using var second = game.PlayTwice();
            var other = new Seat(second);
            if (left == null)
            {
                second.GoHome();
                other.Search(MatchType.Training);
            }
            second.StepUntil(() => other.IsAsked && other.Shown > 2, "The match in the second game");
            // The match must be saved before the game is killed, as the next start on this folder
            // finds its way back by it.
            second.StepUntil(() => second.Runtime.Saves.AreDone);
            return other.MatchId;
        }
    }

    [Fact]
    public void A_search_on_a_dead_line_is_noticed_like_everything_else()
    {
        using var stadium = new Stadium();
        var game = stadium.AtHome().Game;
        var since = 0L;
        // The line falls silent at the moment the search opens: calls before that still get
        // through, and the time is measured from there.
        game.Get<INavigationService>().OnLocationChanged += (url, _) =>
        {
            if (!url.AbsolutePath.StartsWith("/matchmaking"))
                return;
            (stadium.Line.IsSilent, since) = (true, Stopwatch.GetTimestamp());
        };
        new Seat(game).Search(MatchType.Training);
        game.See("Reconnecting");
        // Measured in real time, as this game has no clock of its own: sooner than 5 seconds would
        // be a false alarm, later than 20 too slow.
        Assert.InRange(Stopwatch.GetElapsedTime(since).TotalSeconds, 5, 20);
    }

    /// <summary>
    /// The match notices the silence first and finds a new line. The rest of the game must change
    /// over with it, and not wait until its own connection gives up.
    /// </summary>
    [Fact]
    public void Once_a_match_has_another_line_so_has_everything_else()
    {
        using var stadium = new Stadium(new FastClock(1));
        var seat = stadium.AtHome();
        seat.Search(MatchType.Training);
        seat.PlayUntil(() => seat.IsAsked, () => { });
        // What is open now stays so, and is never heard of again.
        stadium.Line.IsSilent = true;
        seat.Game.StepUntil(() => seat.IsConnecting, "The silence");
        stadium.Line.Mend();
        seat.Game.StepUntil(() => !seat.IsConnecting, "The match");
        // Forgets what was told before, so that only news over the new line ends the wait.
        seat.Game.PartsTold.Clear();
        var since = Stopwatch.GetTimestamp();
        seat.Game.Hear(() => seat.Game.PartsTold.Count > 0, "The player's state");
        // The connection itself would find out after half a minute.
        Assert.True(Stopwatch.GetElapsedTime(since) < TimeSpan.FromSeconds(15));
    }

    /// <summary>
    /// The silence falls either as the match is being opened, before its screen appears, or once
    /// the player has been asked. The two cases offer different buttons, but both must lead home
    /// and leave no match behind.
    /// </summary>
    [Theory]
    [InlineData(true, "Give up match")]
    [InlineData(false, "Leave match")]
    public void A_match_on_a_silent_line_can_be_left_for_good(bool beforeItAppears, string wayOut)
    {
        var clock = new FastClock(1);
        using var stadium = new Stadium(clock);
        var seat = stadium.AtHome();
        seat.Game.Get<INavigationService>().OnLocationChanged += (url, _) =>
        {
            if (beforeItAppears && url.AbsolutePath == "/match")
                FallSilent();
        };
        seat.Search(MatchType.Training);
        seat.PlayUntil(() => stadium.Line.IsSilent || seat.IsAsked, () => { });
        // Falling silent twice changes nothing, so this also serves the case in which the line
        // went with the navigation.
        FallSilent();
        if (beforeItAppears)
            seat.Game.StepUntil(() => seat.Player.Screen != null);

        // It costs the match, so it is asked as the flag does.
        seat.Game.Tap(wayOut);
        seat.Game.Tap("Play on");
        seat.Game.Tap(wayOut);
        seat.Game.Tap("Give up");
        seat.Game.StepUntil(() => seat.Game.IsHome, "The way home");
        stadium.Line.Mend();
        // The concession can only get through once the line is mended, so the game is stepped
        // until its saves are done.
        seat.Game.StepUntil(() => seat.Game.Runtime.Saves.AreDone, "The concession");

        Assert.DoesNotContain(seat.Game.Log.Errors, line => line.Contains("Concede"));
        clock.Speed = 1;
        seat = stadium.AtHome();
        // A fresh start reaches home without a state from any match, so he wasn't led back into
        // the one he left.
        Assert.Null(seat.Newest);

        void FallSilent() => (stadium.Line.IsSilent, clock.Speed) = (true, 5);
    }

    [Fact]
    public void A_cup_match_that_does_not_come_back_can_be_given_up_and_the_server_hears_of_it_in_the_end()
    {
        var clock = new FastClock(1);
        using var stadium = new Stadium(clock);
        var seat = stadium.AtHome();
        seat.Search(MatchType.Competitive);
        seat.PlayUntil(() => seat.IsAsked, () => { });
        // Taken down now, because the seat is replaced by that of a restarted game, which never
        // gets to see the match.
        var (id, team) = (seat.MatchId, seat.PlayerIndex);

        // Ends the running game and starts it again on the same folder, which leads back to the
        // match by itself.
        seat = stadium.Start();
        // Once set the silence stays, also on the way home, until the line is mended below.
        seat.Game.Get<INavigationService>().OnLocationChanged += (url, _) => stadium.Line.IsSilent |= url.AbsolutePath == "/match";
        seat.Game.Tap("Give up match");
        seat.Game.See("Your opponent wins, and it costs you 3 goals in the cup. You get no XP, and nothing counts for your challenges.");
        seat.Game.Key("Escape");
        seat.Game.Tap("Give up match");
        seat.Game.See("Play on");
        seat.Game.Step(0.3);
        seat.Game.SavePicture("give-up-match");
        seat.Game.Tap("Give up");
        seat.Game.StepUntil(() => seat.Game.IsHome, "The way home");
        var since = clock.GetTimestamp();
        clock.Speed = 50;
        // Five minutes at fifty times the speed, about six real seconds: the concession has to
        // outlast a long time without an answer.
        seat.Game.StepUntil(() => clock.GetElapsedTime(since) > TimeSpan.FromMinutes(5), "Time", limit: 600);
        clock.Speed = 1;
        stadium.Line.Mend();

        // Asks the backend's own table and not the game, so it is certain that the server has
        // heard of it.
        seat.Game.StepUntil(() => Kept(stadium, id).State.Result != null, "The concession");
        // A turn that runs out leaves a strike, as the test of the dropped card shows; here none
        // may have been counted.
        Assert.Equal(0, Kept(stadium, id).State.Teams[team].Strikes);
    }

    [Fact]
    public void A_match_that_never_appears_leads_home_and_says_why()
    {
        var clock = new FastClock(1);
        using var stadium = new Stadium(clock);
        var seat = stadium.AtHome();
        // Silent and fast only while the match is being opened. The next change of place, such as
        // the way home, mends the line and slows the clock again.
        seat.Game.Get<INavigationService>().OnLocationChanged += (url, _) =>
            (stadium.Line.IsSilent, clock.Speed) = url.AbsolutePath == "/match" ? (true, 20) : (false, 1);
        seat.Search(MatchType.Training);

        seat.Game.See(seat.Game.Runtime.Texts.Get("errors.match_connection_lost.title"));
        Assert.Contains(seat.Game.Runtime.Scenes, scene => scene.Name == "Frontend");
    }

    /// <summary>On another thread, for what the backend does then must not wait for the game's next frame. It is done afterwards.</summary>
    static void Pass(Stadium stadium, FakeTimeProvider clock, TimeSpan time) => Task.Run(async () =>
    {
        clock.Advance(time);
        await stadium.Backend.Services.GetRequiredService<MatchTable>().Ids();
    }).Wait();

    /// <summary>
    /// Loaded on a pool thread, so that blocking on the result doesn't hold up work that wants to
    /// come back to the caller's context.
    /// </summary>
    static KeptMatch Kept(Stadium stadium, string id) =>
        Task.Run(() => stadium.Backend.Services.GetRequiredService<MatchTable>().Load(id)).Result;

    /// <summary>
    /// Troubles take turns by their number: 0 cuts the line, 1 restarts the game, 2 silences the
    /// line and 3 only slows it, then it begins again. The seed decides how many states lie between
    /// them.
    /// </summary>
    static void PlayInTrouble(int seed)
    {
        var random = new Random(seed);
        using var stadium = new Stadium();
        var (line, seat) = (stadium.Line, stadium.AtHome());
        var (attacks, duels, restarts, sawOverlay) = (new HashSet<string>(), 0, 0, false);
        var told = new Dictionary<int, string?>();
        Listen();
        seat.Search(MatchType.Friendly);
        for (var trouble = 0; ; trouble++)
        {
            // Five to nineteen states further on, counted from at least 2, so the first trouble
            // waits until state 8 or later is shown.
            var due = Math.Max(seat.Shown, 2) + random.Next(5, 20);
            seat.PlayUntil(() => seat.IsAtEnd || seat.Shown > due);
            if (seat.IsAtEnd)
                break;
            if (trouble % 4 == 1)
            {
                (seat, restarts) = (stadium.Start(), restarts + 1);
                // The restarted game has its own services and sounds, so the listeners have to be
                // attached anew, while the counts go on.
                Listen();
                seat.PlayUntil(() => seat.IsAtEnd || seat.IsAsked, () => { });
                if (seat.IsAsked)
                    seat.LookAtRest();
                continue;
            }
            (line.IsDown, line.IsSilent, line.Delay) = (trouble % 4 == 0, trouble % 4 == 2, TimeSpan.FromMilliseconds(trouble % 4 * 10));
            if (line.IsDown)
                line.Cut();
            // He plays on into it.
            due = seat.Shown + 5;
            // A dead line is left alone until the overlay covers the match, a slow one for five
            // more states. Mending it sooner would leave the loss unnoticed.
            seat.PlayUntil(() => seat.IsAtEnd || (line.IsDown || line.IsSilent ? IsCovered() : seat.Shown > due));
            sawOverlay |= IsCovered();
            line.Mend();
        }

        // Guards against a match too short to prove anything: the overlay and a restart must both
        // have happened.
        Assert.True(sawOverlay && restarts > 0);
        // A duel that was cut off begins again, but none that had been seen.
        Assert.InRange(duels, attacks.Count, attacks.Count + restarts);
        seat.Leave();

        bool IsCovered() => seat.Game.Runtime.Scenes.FindAll<ReconnectionScreenViewModel>().Any(overlay => overlay.IsLive);

        // Duels are counted by the sound that opens them, attacks by their ids. The set outlives a
        // restart, so an attack seen in both games counts once, though its sound may be heard
        // twice.
        void Listen()
        {
            var runtime = seat.Game.Runtime;
            runtime.Sounds.Posted += (sound, _) => duels += sound.Name == "UI_ATTACKSEQUENCEBEGIN" ? 1 : 0;
            // An attack counts only when its state is shown, not when it arrives, so told keeps
            // the id by state index until then. States without an attack give null, which OfType
            // drops.
            var match = seat.Game.Get<IMatchService>();
            match.GameState.ObserveOn((SynchronizationContext)runtime.MainThread)
                .Subscribe(state => told[state.UpdateIndex] = state.Attack?.Id);
            // Whoever comes back into his own time has missed what was before it.
            match.LatestGameDeltaIndex.Select(told.GetValueOrDefault).OfType<string>().Subscribe(id => attacks.Add(id));
        }
    }
}
