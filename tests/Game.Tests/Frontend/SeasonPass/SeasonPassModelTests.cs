/*
 * Checks two views of one pass: the milestones just behind and ahead of the player, and the rows
 * with the state of their rewards. Pass builds the data from Levels and Reward, and each test
 * alters a copy before handing it to the model. The expected rows are one string, whose letters
 * come from Letter.
 */
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;
using Fieldmark.Game.Frontend.SeasonPass;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend.SeasonPass;

/// <summary>What a pass offers with so much experience, above all where its levels repeat.</summary>
public sealed class SeasonPassModelTests
{
    static readonly int[] Levels = [100, 200, 300, 350, 400];

    /// <summary>
    /// The last step, from 350 to 400, is 50 long and repeats: 401 lies between 400 and 450. With
    /// an empty range, 300 to 300, or one that runs from the last level to beyond it, nothing
    /// repeats, and 900 still shows 350 and 400.
    /// </summary>
    [Theory]
    [InlineData(50, 300, 400, 0, 100)]
    [InlineData(150, 300, 400, 100, 200)]
    [InlineData(330, 320, 400, 320, 350)]
    [InlineData(399, 300, 400, 350, 400)]
    [InlineData(400, 300, 400, 400, 450)]
    [InlineData(401, 300, 400, 400, 450)]
    [InlineData(500, 300, 400, 500, 550)]
    [InlineData(501, 300, 400, 500, 550)]
    [InlineData(900, 300, 300, 350, 400)]
    [InlineData(900, 400, 500, 350, 400)]
    public void The_ticket_shows_the_levels_around_the_player(int xp, int start, int end, int behind, int ahead)
    {
        var summary = new SeasonPassSummaryModel(Pass(xp) with { RepeatableReward = new(start, end) }, default);
        Assert.Equal((behind, ahead), (summary.PreviousMilestone, summary.NextMilestone));
    }

    /// <summary>
    /// A row is its experience, then a letter for each track: taken, claimable, pass needed, locked. Only one is pointed out to the player.
    /// </summary>
    [Theory]
    [InlineData(250, 100, false, true, "0 100tp 200Cp 300ll 300 350ll 400ll")]
    [InlineData(250, 200, false, false, "0 100tp 200tp 300ll 300 350ll 400ll")]
    [InlineData(250, 200, true, true, "0 100tC 200tc 300ll 300 350ll 400ll")]
    [InlineData(401, 350, false, true, "0 100tp 200tp 300tp 400 450lp 500Cp")]
    public void Rows_say_what_can_be_taken(int xp, int takenUpTo, bool isOwned, bool waits, string expected)
    {
        var pass = Pass(xp, takenUpTo) with { PremiumTrackAccessible = isOwned };
        var rows = new SeasonPassLevelContainerModel(pass, null, static (_, _) => { }).Models;
        Assert.Equal(expected, string.Join(' ', rows.Select(row => $"{row.Level}{Letter(row.FreeRewards)}{Letter(row.PaidRewards)}")));
        Assert.Equal(waits, pass.HasUnclaimedRewards);

        // The state's number picks the letter, so both strings must keep the order of the enum. A
        // row without exactly one reward gets no letter, as the bare 0 and 300 show.
        static char? Letter(SeasonPassRewardContainerModel tiles) =>
            tiles.Models is [var tile] ? (tile.IsNext ? "TCPL" : "tcpl")[(int)tile.RewardState] : null;
    }

    /// <summary>
    /// Free rewards count as claimed up to and including takenUpTo, paid ones not at all.
    /// </summary>
    static ChallengeEventData Pass(int xp, int takenUpTo = 0) => new(
        "pass", "", "", xp, false, "free", "premium",
        [.. Levels.Select(level => new ChallengeEventLevelData(level, Reward(level <= takenUpTo), Reward(false)))], new(300, 400), null);

    static ChallengeEventRewardData Reward(bool isClaimed) => new("reward", isClaimed, [new("GOLD", AssetType.Currency, 10)]);
}
