/*
 * Gives a player a look that he is about to be promised and checks that the promise changes, in
 * the pass, the weekly cup and the weekend's offer. The tests read what is promised from a watch,
 * change the stored player through the backend, and wait for the next message. What is then
 * claimed must be what was shown, and once received it must go on being shown, though the player
 * now owns it. Owning adds the looks for all of them.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.ChallengeEvent.V1;
using Games.Corvane.TesselMobilePresentation.Competitive.V1;
using Games.Corvane.TesselMobilePresentation.V1;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>A reward with a look that the player has already is another one, and says so before he takes it.</summary>
public sealed class LookTests
{
    [Fact]
    public void Known_looks_are_swapped_one_after_the_other_until_there_is_none_left()
    {
        var balls = Cosmetics.Of(CosmeticKind.Ball).ToList();
        // He has all balls but the first two, so there are just two left to swap for.
        var player = Owning(new() { Id = "ann", CreatedAt = JumpingClock.Midweek }, balls[2..]);
        var known = Goods.Of(balls[5]);

        // The first two known balls become balls 0 and 1. Then none is left, so the last two
        // become 40 gold each, and these join the 10 already there: 10 + 40 + 40 = 90, as one
        // entry at the end.
        Assert.Equal(
            [Goods.Of(balls[0]), Goods.Of(balls[1]), Goods.Gold(90)],
            player.WouldGet([known, known, Goods.Gold(10), known, known]));
        // Ball 1 is new to him and stays as it is, so the swap for the known ball must pass over
        // it and take ball 0.
        Assert.Equal([Goods.Of(balls[1]), Goods.Of(balls[0])], player.WouldGet([Goods.Of(balls[1]), known]));
    }

    [Fact]
    public async Task The_pass_shows_the_look_that_the_player_would_get_and_then_the_one_that_he_got()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        using var watching = client.Watch();
        var (first, _) = await Reward();

        // Two things change at once: he owns the look just shown, and he has the experience to
        // claim the fifth level.
        await backend.Change(client, player => Owning(player with { Pass = player.Pass with { Xp = 500 } }, [Cosmetics.Find(first)!]));
        var (second, pass) = await Reward();
        Assert.NotEqual(first, second);

        await new ChallengeEventService.ChallengeEventServiceClient(client.Calls)
            .ClaimRewardAsync(new() { EventId = pass.EventId, RewardTrackId = pass.FreeRewardTrackId, RewardId = "free-5" });
        Assert.Contains((await backend.StateOf(client)).Cosmetics, owned => owned.Id == second);
        await backend.StartAgain();
        using var later = client.On(backend.Running.GrpcPort);
        using var again = later.Watch();
        // He owns this look since the claim, so showing it anew by the rule for known looks would
        // swap it for another. A claimed reward must keep what it brought, also after a restart.
        var taken = Fifth((await again.Next()).ChallengeEvents.Events[0]);
        Assert.Equal((true, second), (taken.Claimed, taken.Visual.Items.Single().Id));

        async Task<(string Item, ChallengeEventStatus Pass)> Reward()
        {
            var pass = (await watching.Next(state => state.ChallengeEvents is not null)).ChallengeEvents.Events[0];
            return (Fifth(pass).Visual.Items.Single().Id, pass);
        }

        // Levels count from zero here, so index 4 is the one whose reward is claimed as "free-5".
        static ChallengeEventReward Fifth(ChallengeEventStatus pass) => pass.RewardLevels[4].FreeReward;
    }

    [Fact]
    public async Task A_week_shows_what_it_would_bring_and_once_it_is_over_what_it_has_brought()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        // The week is noted before the clock moves, so both tables below ask for the same one.
        var week = CupWeek.At(backend.Now);
        using var table = Table();
        var first = Back(await table.Next());

        await backend.Change(client, player => Owning(
            player with { Competition = player.Competition with { Record = new(30, 0, 0, 60) } }, [Cosmetics.Find(first)!]));
        // Messages with the old look may still be on their way, so it waits for one that differs.
        var second = Back(await table.Next(message => Back(message) != first));
        // Seven days reach past the end of the week on whatever day it began. They are also longer
        // than an access token lasts.
        backend.Time.Advance(TimeSpan.FromDays(7));
        backend.Renew(client);

        using var commands = client.WatchCommands();
        var ended = await commands.Next(command => command.CompetitionWeekEnded is not null);
        Assert.Contains(ended.CompetitionWeekEnded.Rewards.Cosmetics, look => look.Id == second);
        using var past = Table();
        // The week is over and the look is his, yet its table still shows what he got and not what
        // he would get now.
        Assert.Equal(second, Back(await past.Next()));

        Watching<WatchCompetitionLeaderboardResponse> Table() => new(new CompetitiveModeService.CompetitiveModeServiceClient(client.Calls)
            .WatchCompetitionLeaderboard(new() { CompetitionId = week.CupId, WeekId = week.Id }));

        static string Back(WatchCompetitionLeaderboardResponse message) => message.Leaderboard.Brackets[0].PrizeBundleVisual.Items[1].Id;
    }

    [Fact]
    public async Task The_weekends_offer_promises_a_ball_only_to_whoever_gets_one()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        using var watching = client.Watch();
        var first = await Offer();
        Assert.EndsWith("a new ball on top", first.DisplayDescription);

        // The last item of the bundle is the extra one. Once he owns that ball, the offer must
        // name another.
        await backend.Change(client, player => Owning(player, [Cosmetics.Find(first.BundleVisual.Items[^1].Id)!]));
        var second = await Offer();
        Assert.NotEqual(first.BundleVisual.Items[^1].Id, second.BundleVisual.Items[^1].Id);
        Assert.EndsWith("a new ball on top", second.DisplayDescription);

        // With all balls his, the extra becomes 40 gold, and the description must say coins, as it
        // would otherwise promise a ball that he does not get.
        await backend.Change(client, player => Owning(player, Cosmetics.Of(CosmeticKind.Ball)));
        var last = await Offer();
        Assert.Equal((Currencies.Gold, 40), (last.BundleVisual.Items[^1].Id, last.BundleVisual.Items[^1].Count));
        Assert.EndsWith("coins on top", last.DisplayDescription);

        // Single also makes sure that there is exactly one weekend offer in the store.
        async Task<StoreItem> Offer() => (await watching.Next(state => state.Store is not null)).Store.Items
            .Single(item => item.StoreItemId.StartsWith("weekend-", StringComparison.Ordinal));
    }

    /// <summary>
    /// Returns a changed copy. UnionBy keeps the first entry for each id, so a look that he had
    /// before keeps its own entry and is not listed twice.
    /// </summary>
    static PlayerState Owning(PlayerState player, IEnumerable<Cosmetic> looks) => player with
    {
        Cosmetics = [.. player.Cosmetics.UnionBy(looks.Select(look => new OwnedCosmetic(look.Id, false)), owned => owned.Id)],
    };
}
