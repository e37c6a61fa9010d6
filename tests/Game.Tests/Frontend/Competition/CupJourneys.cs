/*
 * Plays through the weekly cup as a player meets it: matches, table, prizes, promotion,
 * relegation, lost connections and long absences. Start opens a game on the folder of _machine
 * with the date of _time, so a second Start in a test finds the player that the first one left.
 * Stand sets his league and record, PlayCup takes him from home into a match, and moving _time by
 * seven days ends the week. Stand has to come before that jump, as the week is settled by the
 * record it finds. The tests look at the stage and at what the backend keeps, in game.Kept.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.Platform.Notifications;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Frontend.Competition;
using Fieldmark.Game.Frontend.Competition.Leaderboard;
using Fieldmark.Game.Frontend.Competition.Prizes;
using Fieldmark.Game.Tests.Collection;
using Fieldmark.Game.Tests.Frontend.Home;
using Fieldmark.Game.Tests.Match.Flow;
using Fieldmark.Game.Tests.PlayerState;
using Fieldmark.Game.Tests.Rewards;
using Games.Corvane.TesselMobilePresentation.Competitive.V1;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend.Competition;

/// <summary>The cup through time, with the real client and the real backend.</summary>
public sealed class CupJourneys : IDisposable
{
    /// <summary>
    /// Extreme records, so that the result of a week doesn't hang on how the others in the table
    /// do: Unbeaten brings place 1, and Beaten brings relegation.
    /// </summary>
    static readonly CupRecord Unbeaten = new(30, 0, 0, 60), Beaten = new(0, 0, 9, -40);

    readonly TemporaryFolder _machine = new();
    /// <summary>
    /// Client and backend both take their date from this clock, which stands still until a test
    /// moves it.
    /// </summary>
    readonly FakeTimeProvider _time = new(JumpingClock.Midweek);

    public void Dispose() => _machine.Dispose();

    [Fact]
    public void A_player_plays_his_way_up_while_the_game_runs()
    {
        using var game = Start();
        Stand(game, Leagues.Lowest, Unbeaten);
        var seat = PlayCup(game);
        seat.PlayToTheEnd();
        seat.Leave();
        game.WaitUntilAllIsShown();
        game.See("4 of 5 cup energy");

        game.TapAtHome("Table");
        var own = game.See<LeaderboardEntryViewModel>(row => row.Model!.Entry.IsPlayer).Model!.Entry;
        // The 31 matches are the 30 of Unbeaten and the one just played.
        Assert.Equal((1, 31), (own.Position, own.Wins + own.Draws + own.Loses));
        game.Look("journey-table");
        game.Tap("See the prizes");
        game.See("You: place 1");
        // The week is still running, so the prizes can be looked at but not taken.
        Assert.False(game.Shows("Collect"));

        // The week ends while he looks at it, and is told when he comes home.
        _time.Advance(TimeSpan.FromDays(7));
        // Leagues count downwards, so a promotion lowers the number. The backend has settled the
        // week here while the player still has the prizes open.
        game.StepUntil(() => game.Kept.Competition.League == 7);
        game.Key("Escape");
        game.See("See the prizes");
        game.Step(0.5);
        game.Key("Escape");
        game.See("Promoted");
        Assert.Equal(1, game.Get<IValueTrackerService>().Now(service => service.ValueTrackers)["PromotionAwarded"]);
        game.Look("journey-promoted");
        game.Tap("See your prizes");
        game.See("You: place 1");
        game.Look("journey-prizes");
        // Two quick presses on the button must still lead to the rewards.
        game.DoubleClick(game.PlaceOf("Collect"));
        Assert.Contains(game.TakeRewards(), reward => reward.Tier == Client.PlayerState.CardTier.FieldmarkPerformers);
        game.HearManager();
        game.See("League 7");
    }

    [Fact]
    public void Prizes_are_promised_only_to_whoever_has_played_this_week()
    {
        using var game = Start();
        Stand(game, 5, CupRecord.None);
        game.TurnTo(MatchType.Competitive);
        game.TapAtHome("Table");
        game.Tap("See the prizes");
        game.See("Your place counts once you have played a cup match this week.");
        game.Look("journey-prizes-not-played");
        Assert.All(game.Seen<RewardBracketViewModel>(), step => Assert.True(step.Model!.Locked));

        // The page is still open, and has to follow the new record without being opened again.
        Stand(game, 5, Unbeaten);
        game.See("You also get the prizes of every step below yours.");
        Assert.False(game.Seen<RewardBracketViewModel>().First().Model!.Locked);
    }

    [Fact]
    public void A_cup_match_that_goes_on_into_monday_counts_for_the_new_week()
    {
        // Sets the clock to 30 seconds before the week ends. The 31 seconds that pass during the
        // match then carry it one second into the new week.
        _time.Advance(CupWeek.At(_time.GetUtcNow()).EndsAt - _time.GetUtcNow() - TimeSpan.FromSeconds(30));
        using var game = Start();
        Stand(game, 5, Unbeaten);
        var seat = PlayCup(game);
        seat.PlayUntil(() => seat.IsAsked);
        _time.Advance(TimeSpan.FromSeconds(31));
        seat.PlayToTheEnd();
        game.See("This match counts for the new week");
        game.See("90");
        game.Look("journey-new-week");
        seat.Leave();
        // One match means that the 30 of the old week are gone and this one is entered in the new
        // week.
        game.StepUntil(() => game.Kept.Competition.Record.Matches == 1);
        // A cup match costs one energy, but that was taken in the old week, and the new one begins
        // with all of it.
        Assert.Equal(Leagues.MaximumEnergy, game.Kept.Competition.Energy);
    }

    [Fact]
    public void Prizes_are_paid_once_wherever_the_game_is_ended_and_whatever_the_clock_does()
    {
        // This game is closed before the week ends, so the next one to start finds the result
        // waiting.
        using (var game = Start())
            Stand(game, 5, Unbeaten);
        _time.Advance(TimeSpan.FromDays(7));
        Action<TestGame>[] steps =
        [
            game => game.See("Promoted"),
            game => game.Tap("See your prizes"),
            game => game.Tap("Collect"),
            game => game.TakeRewards(),
        ];

        var owned = new HashSet<(int Gold, int Cards, int League)>();
        // Each round starts the game anew and gets one step further before it is ended: first it
        // only sees the promotion, and in the fourth round it takes the rewards. The steps begin
        // with "Promoted" each time, so the result must be told again until it has been dealt
        // with.
        for (var taken = 1; taken <= steps.Length; taken++)
        {
            using var game = Start();
            foreach (var step in steps.Take(taken))
                step(game);
            game.Step(1);
            // Only the last round has taken everything, so only there the commands about the ended
            // week have to disappear.
            game.StepUntil(() => taken < steps.Length || game.Kept.Commands.All(command => command.EndedWeek == null));
            // Equal states fall together in the set. Since the first round counts too, the prizes
            // must be in the wallet before they are collected on the stage.
            owned.Add(Owned(game));
        }
        // The clock goes back a week and then returns to where it was. AdjustTime can do this,
        // whereas Advance and SetUtcNow refuse to go back.
        foreach (var days in new[] { -7, 7 })
        {
            _time.AdjustTime(_time.GetUtcNow().AddDays(days));
            using var game = Start();
            game.Step(1);
            Assert.DoesNotContain(game.Kept.Commands, command => command.EndedWeek != null);
            // While the clock is a week back, the league is not compared but entered as 4; gold
            // and cards have to match in both cases.
            owned.Add(Owned(game) with { League = days > 0 ? Owned(game).League : 4 });
        }

        // The clock is back in the new week here, so seven days earlier lies in the week that was
        // won, in league 5 at place 1.
        var prizes = Leagues.Prizes(CupWeek.At(_time.GetUtcNow().AddDays(-7)), 5, 1).Where(goods => goods.Id == Currencies.Gold);
        Assert.Equal((Economy.StartingGold + prizes.Sum(goods => goods.Count), 4), (Assert.Single(owned).Gold, owned.Single().League));

        static (int Gold, int Cards, int League) Owned(TestGame game) =>
            (game.Kept.Wallet[Currencies.Gold], game.Kept.Cards.Count, game.Kept.Competition.League);
    }

    [Fact]
    public void Whoever_is_relegated_without_a_prize_gets_on_with_the_back_key()
    {
        using var game = Start();
        Stand(game, 5, Beaten);
        _time.Advance(TimeSpan.FromDays(7));
        game.See("Relegated");
        game.Step(0.5);
        var own = game.See<LeaderboardEntryViewModel>(row => row.Model!.Entry.IsPlayer).Object.StageRect;
        // The player's own row must end above the button, or it would cover the row he came to
        // see.
        Assert.True(own.Bottom < game.See<Label>(label => label.Text == "Continue").Object.StageRect.Top);
        game.Key("Escape");
        game.See("No prize this time. The new week has begun.");
        Assert.All(game.Seen<RewardBracketViewModel>(), step => Assert.True(step.Model!.Locked));
        game.Step(0.5);
        // The first press led from the table to the prizes, and this one leads home.
        game.Key("Escape");
        game.HearManager();
        game.WaitUntilAllIsShown();
        game.See("League 6");
    }

    [Fact]
    public void Whoever_asks_for_the_table_without_a_line_is_led_home_and_gets_it_once_the_line_is_back()
    {
        using var game = TestGame.Play(player: Player.Rich, hasLine: true).Expect("Code: network_error");
        game.GoHome();
        game.TurnTo(MatchType.Competitive);
        game.Line!.Cut();
        game.TapAtHome("Table");
        game.StepUntil(() => game.Runtime.Scenes.Active?.Name == "Leaderboard", "The way to the table");
        // Without an answer the table must not keep him: the scene opens, fails and gives way to
        // home.
        game.StepUntil(() => game.IsHome, "The way home");

        game.Line.Restore();

        game.TapAtHome("Table");
        game.See<LeaderboardEntryViewModel>(row => row.Model!.Entry.IsPlayer);
    }

    [Fact]
    public void A_line_that_is_back_while_the_player_still_waits_brings_the_table()
    {
        using var game = TestGame.Play(player: Player.Rich, hasLine: true, timeProvider: _time);
        game.GoHome();
        game.TurnTo(MatchType.Competitive);
        game.Line!.Cut();
        game.TapAtHome("Table");

        // Twelve seconds go by for the player, with the clock and the game moving together, until
        // the game admits that it is reconnecting.
        for (var passed = 0.0; passed < 12; passed += TestGame.Frame)
            Pass(TestGame.Frame);
        Assert.True(game.Shows("Reconnecting"));
        game.Line.Restore();
        // The line takes real time, so that the player's goes by slowly.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Pass(0.006);
            return game.Seen<LeaderboardEntryViewModel>().Any(row => row.Model!.Entry.IsPlayer);
        }, TimeSpan.FromMinutes(1)));

        // Moves the clock and the game by the same time. If only one of them moved, timeouts and
        // frames would drift apart.
        void Pass(double seconds)
        {
            _time.Advance(TimeSpan.FromSeconds(seconds));
            game.Step(seconds);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_week_whose_table_is_lost_still_hands_over_its_prizes(bool neverComes)
    {
        // The two ways to lose a table: an answer that never comes, and one that comes without any
        // content.
        var lost = neverComes
            ? Observable.Never<WatchCompetitionLeaderboardResponse>()
            : Observable.Return(new WatchCompetitionLeaderboardResponse());
        // Only the answer with the table is exchanged, told by its type; the other calls of this
        // service still reach the backend.
        using var game = Start(services => services.Intercept<ICompetitiveModeApi>((_, answer) =>
            answer is IObservable<WatchCompetitionLeaderboardResponse> ? lost : answer));
        Stand(game, 1, Unbeaten);
        _time.Advance(TimeSpan.FromDays(7));
        // A table that never comes is waited for at first, and then given up in favour of the
        // plain message.
        if (neverComes)
            game.See("One moment");
        game.See("The week is over");
        game.Tap("See your prizes");
        game.TakeRewards();
        game.StepUntil(() => game.Kept.Commands.All(command => command.EndedWeek == null));
    }

    [Fact]
    public void A_table_that_is_slow_to_come_is_waited_for_on_a_page_of_its_own()
    {
        // Serves as a gate: the table is not asked for until this subject sends a value, so the
        // test decides how long the wait lasts.
        var line = new Subject<Unit>();
        using var game = Start(services => services.Intercept<ICompetitiveModeApi>((_, answer) =>
            answer is IObservable<WatchCompetitionLeaderboardResponse> tables ? line.Take(1).SelectMany(tables) : answer));
        Stand(game, 5, Unbeaten);
        // A name that looks like markup has to appear letter by letter, which the check for
        // IsPlain below makes sure of.
        game.Change(player => player with { Name = "<b>Ann</b>" });
        game.TurnTo(MatchType.Competitive);
        game.See("League 5");
        game.TapAtHome("Table");
        game.See("One moment");
        game.Look("journey-table-waiting");

        line.OnNext(Unit.Default);
        var own = game.See<LeaderboardEntryViewModel>(row => row.Model!.Entry.IsPlayer);
        Assert.Contains(own.Object.FindAll<Label>(), label => label is { Text: "<b>Ann</b>", IsPlain: true });
        Assert.Empty(game.Seen<WaitingPage>());
    }

    /// <summary>Energy stops coming back on Sunday at 0:00, and takes four hours.</summary>
    [Theory]
    [InlineData(19, "until your next cup energy")]
    [InlineData(21, "New cup energy on Monday")]
    [InlineData(25, "New cup energy on Monday")]
    public void The_poster_promises_only_energy_that_will_come(int hourOfSaturday, string expected)
    {
        // Counts from Saturday at 0:00. Four hours after 19:00 is 23:00, still in time; after
        // 21:00 it would be 1:00 on Sunday, too late; and 25 is already Sunday at 1:00.
        _time.SetUtcNow(new DateTimeOffset(2026, 11, 21, 0, 0, 0, TimeSpan.Zero).AddHours(hourOfSaturday));
        using var game = Start();
        Stand(game, 5, Unbeaten);
        var now = _time.GetUtcNow();
        game.Change(player => player with
        {
            Competition = player.Competition with { Energy = 0, NextEnergyAt = PlayerClock.EnergyAfter(0, now, CupWeek.At(now)) },
        });
        game.TurnTo(MatchType.Competitive);
        game.See(expected);
    }

    [Fact]
    public void A_game_that_is_left_open_for_weeks_costs_no_league()
    {
        // Nine days outlast one jump of seven days but not two.
        using var game = TestGame.AtHome(
            timeProvider: _time, backend: options => options with { AccessTokenLifetime = TimeSpan.FromDays(9) });
        for (var week = 0; week < 4; week++)
        {
            _time.Advance(TimeSpan.FromDays(7));
            // Its token runs out, and it opens its streams anew.
            game.StepUntil(() => game.Kept.PlayedAt > _time.GetUtcNow().AddDays(-1), "The streams of another week");
            // In the week before he was still there.
            if (week == 0)
                Stand(game, 4, CupRecord.None);
        }
        // Three more weeks have ended since he was put into league 4 without a match, and none of
        // them has relegated him.
        Assert.Equal(4, game.Kept.Competition.League);
    }

    [Fact]
    public void Whoever_comes_back_after_400_days_gets_what_he_left_and_plays_at_once()
    {
        // The braces close this game before the 400 days pass, so that he is really away.
        using (var before = Start())
        {
            Stand(before, 5, Beaten);
            before.Change(player => player with { Pass = player.Pass with { Xp = 300 } });
            before.StepUntil(() => before.Get<NotificationsService>().All.Any(reminder => reminder.Kind == "SeasonPassNew"));
            before.StepUntil(() => before.Get<NotificationsService>().All.Any(reminder => reminder.Kind == "CompetitionNew"));
        }
        _time.Advance(TimeSpan.FromDays(400));

        using var game = Start();
        game.StepUntil(
            () => game.Get<NotificationsService>().All.Count(reminder => reminder.Kind == "SeasonPassNew") == 2,
            "An old and a new reminder");
        game.Tap("Continue");
        game.See<CompetitionWeeklyPrizesViewModel>();
        game.Tap("Continue");
        game.HearManager();
        game.HearManager();
        Assert.Contains(game.TakeRewards(), reward => reward.Amount == 100);
        game.HearManager();
        game.WaitUntilAllIsShown();

        // After all the messages the way has to be free for a match, up to the first question it
        // asks him.
        var seat = PlayCup(game);
        seat.PlayUntil(() => seat.IsAsked);
    }

    /// <summary>
    /// Opens the game on the shared folder, and goes home if the title page shows; a later start
    /// may skip that page and come up with the result of a week. The token lasts 30 days, so that a
    /// jump of a week doesn't end it.
    /// </summary>
    TestGame Start(Action<ContainerBuilder>? replace = null)
    {
        var game = TestGame.Play(_machine.Path, new FollowingClock(_time), replace, Player.PastAcademy, options => options with
        {
            Time = _time,
            MatchPauses = false,
            AccessTokenLifetime = TimeSpan.FromDays(30),
        });
        game.StepUntil(() => game.Shows("Kick off") || game.Runtime.Scenes.Any(scene => scene.Name == "Frontend"));
        if (game.Shows("Kick off"))
            game.GoHome();
        return game;
    }

    /// <summary>His challenges are none that exist, so that no pack finishes one by chance.</summary>
    void Stand(TestGame game, int league, CupRecord record) => game.Change(player => player with
    {
        MatchesPlayed = Leagues.MatchesBeforeOpening,
        Competition = player.Competition with { League = league, Record = record },
        Challenges = player.Challenges with
        {
            Open = player.Challenges.Open.ConvertAll(open => open with { ChallengeId = "none" }),
        },
    });

    /// <summary>
    /// Begins at home and needs the cup to be open, which Stand sees to by setting the matches
    /// played. It returns once the search has been started, and the seat plays the match from
    /// there.
    /// </summary>
    static Seat PlayCup(TestGame game)
    {
        var seat = new Seat(game);
        game.TurnTo(MatchType.Competitive);
        game.Tap("Play");
        game.Tap(game.Runtime.Texts.Get("lobby.deck.findMatch"));
        return seat;
    }
}
