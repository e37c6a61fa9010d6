/*
 * Jumps a clock by a night or a year while a game is running or closed, and checks what the player
 * then finds at home, on the market and in his matches. Each test case has its own clock, which is
 * handed to the game or stadium it starts. Where playing would take too long to reach a state,
 * Change writes it into the player that the backend keeps. Tests that span a restart start both
 * games on one temporary folder, which carries the player and his match across.
 */
using Fieldmark.Backend.Match;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.Trading;
using Fieldmark.Backend.World;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.Tests.Frontend.Home;
using Fieldmark.Game.Tests.Match.Flow;
using Fieldmark.Game.Tests.Match.Tutorial;
using Fieldmark.Game.Tests.Trading;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Time.Testing;
using Xunit;
using Seat = Fieldmark.Game.Tests.Match.Flow.Seat;
using TradingTab = Fieldmark.Game.Trading.Page.TradingTab;

namespace Fieldmark.Game.Tests.Whole;

/// <summary>Players whose machine sleeps, whose clock is wrong, or who close the game and stay away.</summary>
public sealed class AbsenceJourneys
{
    /// <summary>
    /// The nine hours must outlast what the tests set up to happen in them: 2 hours to the next
    /// energy, 3 to a new period or season, and 8 to a sale. A shorter night would leave those
    /// events still to come.
    /// </summary>
    static readonly TimeSpan Night = TimeSpan.FromHours(9), Year = TimeSpan.FromDays(365);

    readonly JumpingClock _clock = JumpingClock.InMidweek();

    [Fact]
    public void What_came_in_a_night_asleep_is_there_at_home()
    {
        using var game = TestGame.AtHome(Player.Rich, timeProvider: _clock);
        game.TurnTo(MatchType.Competitive);
        Change(game, player => player with
        {
            Competition = player.Competition with { Energy = 0, NextEnergyAt = _clock.GetUtcNow().AddHours(2) },
        });
        game.See("until your next cup energy");

        _clock.Jump(Night);
        // The first energy comes after 2 hours and one more in the 7 that are left; a third would
        // need a longer night.
        game.See("2 of 5 cup energy");
        game.Tap("Play");
        game.See("Cup match: ready to play");
    }

    [Fact]
    public void A_cup_and_a_pass_that_began_in_a_night_asleep_are_open()
    {
        // Jump takes a span, so the present is subtracted from the moment wanted, 3 hours before
        // the period ends. The night then ends 6 hours into the next one.
        _clock.Jump(EventPeriod.At(_clock.GetUtcNow()).EndsAt.AddHours(-3) - _clock.GetUtcNow());
        using var game = TestGame.AtHome(Player.Rich, timeProvider: _clock);
        game.TurnTo(MatchType.Competitive);
        game.See("5 matches left this week");

        _clock.Jump(Night);
        game.See("5 of 5 cup energy");
        // The name is asked of the backend's world after the jump, so it is that of the new
        // period's pass, whichever that is.
        game.See(game.Backend!.Services.GetRequiredService<GameWorld>().PassOf(EventPeriod.At(_clock.GetUtcNow())).Name.English);
        game.Tap("Play");
        game.See("Cup match: ready to play");
    }

    [Fact]
    public void Friendlies_go_on_with_the_deck_of_the_season_that_runs()
    {
        _clock.Jump(Season.NextStart(_clock.GetUtcNow()).AddHours(-3) - _clock.GetUtcNow());
        using var game = TestGame.AtHome(Player.Rich, timeProvider: _clock);
        OpenDecks();
        game.Tap("Deck 2");
        game.Step(0.5);
        game.Key("Escape");
        game.StepUntil(() => game.IsHome);

        _clock.Jump(Night);
        // Waits until the kept decks include one of the new season; before that the page could
        // still show the old deck with its warning.
        game.StepUntil(() => game.Kept.Decks.Any(deck => deck.Season == Running()));
        game.HearManager();
        OpenDecks();
        game.StepUntil(() => !game.Shows("Doesn’t count for challenges"), "The deck of the new season");

        // Asked anew at every call, because the number changes while the test runs.
        int Running() => game.Backend!.Services.GetRequiredService<GameWorld>().Running.Number;

        void OpenDecks()
        {
            game.Get<INavigationService>().PushState("/frontend/deck-selection", new() { { "MatchType", MatchType.Friendly } });
            game.See("Friendly: ready to play");
        }
    }

    [Fact]
    public void What_was_sold_in_a_night_asleep_is_told_on_the_market()
    {
        using var game = TestGame.AtHome(Player.Rich, timeProvider: _clock);
        game.OpenMarket(TradingTab.Sell);
        // The 8 hours fall into the night and the full day does not, so the sale is through when
        // he wakes.
        Change(game, player => player with
        {
            SellOrders = [new SellOrder("order", player.Cards[^1], 60, 6, _clock.GetUtcNow().AddDays(1), _clock.GetUtcNow().AddHours(8))],
        });
        game.See("60");

        _clock.Jump(Night);
        game.See("Sold!");
    }

    [Theory]
    [InlineData(null)]
    [InlineData(MatchType.Friendly)]
    [InlineData(MatchType.Competitive)]
    public void A_match_goes_on_after_a_night_asleep(MatchType? type)
    {
        using var stadium = new Stadium(_clock, _clock);
        var newcomer = new Newcomer(stadium.AtHome());
        var seat = newcomer.Seat;
        // No type stands for a lesson of the academy, which is opened by its path since it can't
        // be searched for.
        if (type is { } mode)
            seat.Search(mode);
        else
            seat.Game.Get<INavigationService>().PushState("/matchmaking/Academy", new() { { "FtueId", Academy.Stages[0] } });
        newcomer.PlayUntil(() => seat.IsAsked);

        _clock.Jump(Night);
        // Four more than were shown before the night, so that a question already on the screen at
        // the jump can't satisfy the wait.
        var later = seat.Shown + 4;
        newcomer.PlayUntil(() => seat.IsAsked && seat.Shown > later);
        Assert.Null(seat.Newest!.EndState);
    }

    [Fact]
    public void A_match_waits_a_year_for_whoever_closed_the_game()
    {
        using var folder = new TemporaryFolder();
        string match;
        int? strikes;
        using (var game = Start())
        {
            var seat = new Seat(game);
            seat.Search(MatchType.Friendly);
            // Well into the match, so that a new match could not be taken for the old one
            // continued.
            seat.PlayUntil(() => seat.IsAsked && seat.Shown > 10);
            (match, strikes) = (seat.MatchId, seat.Newest!.Teams[seat.PlayerIndex].Strikes);
        }

        _clock.Jump(Year);
        using var later = TestGame.Play(folder.Path, _clock, player: Player.Rich, backend: options => options with { MatchPauses = false });
        var again = new Seat(later);
        // The new start may lead straight into the match or first ask for the kick-off; both are
        // accepted.
        later.StepUntil(() => later.Shows("Kick off") || again.Newest != null);
        if (again.Newest == null)
            later.Tap("Kick off");
        // The action does nothing, so no move is made before the strikes are compared. Equal
        // strikes mean that the year away was not held against him.
        again.PlayUntil(() => again.IsAsked, () => { });
        Assert.Equal((match, strikes), (again.MatchId, again.Newest!.Teams[again.PlayerIndex].Strikes));

        TestGame Start() => TestGame.AtHome(Player.Rich, folder.Path, _clock, backend: options => options with { MatchPauses = false });
    }

    [Fact]
    public void Whoever_comes_back_after_the_end_is_told_how_the_match_ended()
    {
        // The backend gets a clock of its own, which the test can push on minute by minute.
        var time = new FakeTimeProvider(_clock.GetUtcNow());
        using var stadium = new Stadium(backendTime: time);
        var seat = stadium.AtHome();
        seat.Search(MatchType.Training);
        seat.PlayUntil(() => seat.IsAsked);
        // The line is marked as down before it is cut, so that no new connection can slip in
        // between.
        stadium.Line.IsDown = true;
        stadium.Line.Cut();

        // Three turns run out, and half an hour later nobody keeps the match any more.
        var matches = stadium.Backend.Services.GetRequiredService<MatchTable>();
        Do(async () =>
        {
            // Goes in minutes and asks again after each, so that the backend's timers can follow
            // one another. The limit of 10,000 minutes, almost 7 days, turns an endless wait into
            // a failure.
            for (var minutes = 0; (await matches.Ids()).Count > 0; minutes++)
            {
                Assert.True(minutes < 10_000, "The match is kept for ever.");
                time.Advance(TimeSpan.FromMinutes(1));
            }
        });
        stadium.Line.Mend();
        var game = stadium.Start().Game.Expect("match_lost_meanwhile");
        game.See("You lost");
        game.Tap("OK");
        game.StepUntil(() => game.IsHome, "The way home");
    }

    [Fact]
    public void Whoever_began_with_a_clock_a_year_ahead_can_play_once_it_is_right()
    {
        using var folder = new TemporaryFolder();
        _clock.Jump(Year);
        // The clock is set right while the first game is still open. The second start then finds a
        // folder that was begun a year ahead.
        using (Start())
            _clock.Jump(-Year);

        using var game = Start();
        var seat = new Seat(game);
        seat.Search(MatchType.Friendly);
        seat.PlayUntil(() => seat.IsAsked);

        TestGame Start() =>
            TestGame.AtHome(Player.PastAcademy, folder.Path, _clock, backend: options => options with { MatchPauses = false });
    }

    /// <summary>
    /// Takes the id from what the game has kept, so the game must have its player by now, and
    /// returns only when the store has finished the change.
    /// </summary>
    static void Change(TestGame game, Func<Backend.Players.PlayerState, Backend.Players.PlayerState> change)
    {
        var id = game.Kept.Id;
        var players = game.Backend!.Services.GetRequiredService<PlayerStore>();
        Do(async () => await players.Change((await players.Find(id))!, null, change));
    }

    /// <summary>
    /// Task.Run keeps the work off the caller's synchronisation context, where a blocking Wait
    /// could deadlock. A failure inside arrives wrapped in an AggregateException.
    /// </summary>
    static void Do(Func<Task> work) => Task.Run(work).Wait();
}
