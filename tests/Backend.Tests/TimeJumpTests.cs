using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.V1;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>Machines that sleep, and clocks that are wrong for a while.</summary>
public sealed class TimeJumpTests
{
    static readonly TimeSpan Night = TimeSpan.FromHours(9);

    [Fact]
    public async Task What_came_due_in_a_night_asleep_is_told_at_once()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var now = backend.Time.GetUtcNow();
        await backend.Change(client, player => player with
        {
            Competition = player.Competition with { Energy = 3, NextEnergyAt = now.AddHours(2) },
            Challenges = player.Challenges with { Open = [.. player.Challenges.Open.Select(open => open with { RestsUntil = now.AddHours(8) })] },
            SellOrders = [new("order", player.Cards[0], 10, 1, now.AddHours(3), null)],
        });
        using var watching = client.Watch();
        var before = await watching.Next();
        Assert.NotEmpty(before.ActiveSellOrders.Orders);

        backend.Sleep(Night);
        var after = await watching.Next();
        Assert.Equal(Leagues.MaximumEnergy, after.CompetitionEvents.Events[0].Energy.CurrentEnergy);
        Assert.All(after.Challenges.Challenges_, challenge => Assert.Equal(ChallengeInstance.Types.State.Active, challenge.State));
        Assert.Empty(after.ActiveSellOrders.Orders);
    }
}
