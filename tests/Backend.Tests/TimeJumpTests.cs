/*
 * Checks that players are not left waiting on dates from a wrong time after the backend's clock
 * leaps, forwards or back. The first test drives the detector of jumps alone on a fake clock. The
 * others start a TestBackend, give a player a state with dates in it, call Jump and read what the
 * watch stream or the store holds then. Jump moves the date first and lets five seconds pass
 * afterwards, in which the backend's timers can notice. After leaps longer than the three days a
 * token lasts, the tests call Renew before the client goes on.
 */
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.AdPack.V1;
using Games.Corvane.TesselMobilePresentation.FreePack.V1;
using Games.Corvane.TesselMobilePresentation.Training.V1;
using Games.Corvane.TesselMobilePresentation.V1;
using Microsoft.Extensions.Time.Testing;
using Xunit;
using Challenges = Fieldmark.Backend.World.Challenges;

namespace Fieldmark.Backend.Tests;

/// <summary>Machines that sleep, and clocks that are wrong for a while.</summary>
public sealed class TimeJumpTests
{
    static readonly TimeSpan Night = TimeSpan.FromHours(9), Year = TimeSpan.FromDays(365);

    [Fact]
    public void Time_for_which_the_program_was_stopped_is_noticed()
    {
        var time = new FakeTimeProvider();
        using var jumps = new TimeJumps(time, time);
        var lost = new LostTime(time, jumps);
        // Steps of one second are ordinary running, so a whole minute of them must add nothing to
        // the total.
        for (var second = 0; second < 60; second++)
            time.Advance(TimeSpan.FromSeconds(1));
        Assert.Equal(TimeSpan.Zero, jumps.Total);
        // Both are taken before the leap: lost time is measured from this point, and the task must
        // be the one that was pending then.
        var (before, next) = (lost.Now, jumps.Next);
        // Whatever goes off afterwards finds all the time gone at once.
        time.Advance(TimeSpan.FromSeconds(100));
        // Up to five of the 100 seconds may count as ordinary running.
        Assert.InRange(jumps.Total.TotalSeconds, 95, 100);
        Assert.True(next.IsCompleted);
        // Nobody was there either, but that is the same time.
        Assert.Equal(TimeSpan.FromSeconds(100), lost.Now.LostSince(before));
    }

    [Fact]
    public async Task What_came_due_in_a_night_asleep_is_told_at_once()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var now = backend.Now;
        // The waits end after two, three and eight hours, so a night of nine hours outlasts the
        // longest of them.
        await backend.Change(client, player => player with
        {
            Competition = player.Competition with { Energy = 3, NextEnergyAt = now.AddHours(2) },
            Challenges = player.Challenges with
            {
                Open = [.. player.Challenges.Open.Select(open => open with { RestsUntil = now.AddHours(8) })],
            },
            SellOrders = [new("order", player.Cards[0], 10, 1, now.AddHours(3), null)],
        });
        using var watching = client.Watch();
        // Reading the first message before the jump makes the next one news that the backend sends
        // unasked.
        var before = await watching.Next();
        Assert.NotEmpty(before.ActiveSellOrders.Orders);

        backend.Jump(Night);
        var after = await watching.Next();
        Assert.Equal(Leagues.MaximumEnergy, after.CompetitionEvents.Events[0].Energy.CurrentEnergy);
        Assert.All(after.Challenges.Challenges_, challenge => Assert.Equal(ChallengeInstance.Types.State.Active, challenge.State));
        Assert.Empty(after.ActiveSellOrders.Orders);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_clock_that_was_a_year_ahead_locks_nothing(bool endsMeanwhile)
    {
        await using var backend = await TestBackend.Start();
        using var early = await backend.NewPlayer();
        backend.Jump(Year);
        backend.Renew(early);
        // Claims made under the wrong date set the next dates for both packs about a year too late
        // for the time after the jump back.
        await new FreePackService.FreePackServiceClient(early.Calls).ClaimAsync(new());
        await new AdPackService.AdPackServiceClient(early.Calls).ClaimAsync(new());
        var owned = await backend.StateOf(early);
        // A copy in no deck. The order below holds it instead of the collection, so finding it
        // there again at the end shows that the order ran out.
        var card = owned.Cards.Find(card => !owned.Decks.Exists(deck => deck.CardIds.Contains(card.CardId)))!;
        await backend.Change(early, player => player with
        {
            Competition = player.Competition with { Energy = 2, NextEnergyAt = backend.Now + Leagues.EnergyEvery },
            Challenges = player.Challenges with
            {
                ReplacementsLeft = 0,
                Open = [.. player.Challenges.Open.Select(open => open with { RestsUntil = backend.Now + Challenges.Cooldown })],
            },
            SellOrders = [new("order", card, 10, 1, backend.Now.AddDays(1), null) { ListedAt = backend.Now }],
            Cards = player.Cards.Remove(card),
        });
        // In one case a new backend starts under the wrong date, so it has to correct dates that
        // it read from the folder rather than set itself.
        if (endsMeanwhile)
            await backend.StartAgain();

        backend.Jump(-Year);
        // A restarted backend may listen on another port, so the client connects anew.
        using var client = early.On(backend.Running.GrpcPort);
        backend.Renew(client);
        using var watching = client.Watch();
        await watching.Next();
        var (state, now) = (await backend.StateOf(client), backend.Now);
        // No date may lie further ahead than one ordinary wait: an order that was listed for a day
        // must end within a day from now, not in 366.
        Assert.InRange(state.FreePackFrom, now, now + Economy.FreePackEvery);
        Assert.InRange(state.AdPackFrom, now, now + Economy.AdEvery);
        Assert.InRange(state.Challenges.NextReplacementAt, now, now.AddDays(1));
        Assert.All(state.Challenges.Open, open => Assert.InRange(open.RestsUntil!.Value, now, now + Challenges.Cooldown));
        Assert.InRange(Assert.Single(state.SellOrders).ExpiresAt, now, now.AddDays(1));

        // 25 hours outlast the one-day limits above, and hourly steps give timers their turns in
        // between.
        for (var hours = 0; hours < 25; hours++)
            backend.Time.Advance(TimeSpan.FromHours(1));
        backend.Renew(client);
        await new FreePackService.FreePackServiceClient(client.Calls).ClaimAsync(new());
        await new AdPackService.AdPackServiceClient(client.Calls).ClaimAsync(new());
        state = await backend.StateOf(client);
        Assert.All(state.Challenges.Open, open => Assert.Null(open.RestsUntil));
        Assert.Equal(Leagues.MaximumEnergy, state.Competition.Energy);
        Assert.Contains(card, state.Cards);
    }

    /// <summary>
    /// The account is made while the clock is between one and six and a half years off, ahead or
    /// behind. The opposite jump then brings the right date back.
    /// </summary>
    [Theory]
    [InlineData(365, false)]
    [InlineData(365, true)]
    [InlineData(1200, true)]
    [InlineData(-2400, false)]
    [InlineData(-2400, true)]
    public async Task Whoever_begins_with_a_wrong_clock_can_play_once_it_is_right(int days, bool endsMeanwhile)
    {
        await using var backend = await TestBackend.Start();
        backend.Jump(TimeSpan.FromDays(days));
        using var early = await backend.NewPlayer();
        await Play(early);
        if (endsMeanwhile)
            await backend.StartAgain();

        backend.Jump(TimeSpan.FromDays(-days));
        using var client = early.On(backend.Running.GrpcPort);
        backend.Renew(client);
        await Play(client);

        // Runs under the wrong date and again under the right one, so both need a current season
        // with a usable deck.
        async Task Play(TestClient client)
        {
            using var watching = client.Watch();
            var state = await watching.Next();
            // The start belongs to a season and the end does not, so one moment on the border
            // still has a single season.
            var season = Assert.Single(state.Seasons.Seasons_, season =>
                season.Schedule.StartTime.ToDateTimeOffset() <= backend.Now && season.Schedule.EndTime.ToDateTimeOffset() > backend.Now);
            var deck = state.Decks.SeasonDecks[season.SeasonNumber].Decks.Values.Single();
            var training = new TrainingModeService.TrainingModeServiceClient(client.Calls);
            Assert.Empty((await training.ValidateDeckAsync(new() { CardIds = { deck.Cards }, Season = deck.Season })).Errors);
        }
    }
}
