/*
 * Checks two readings of a competition table: which rows are marked at the border of those who
 * stay, and which prize steps are locked for the player. Both tests spell the table as a short
 * string, which Table turns into a message and passes through CompetitionLeaderboard.From.
 */
using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Game.Frontend.Competition.Prizes;
using Games.Corvane.TesselMobilePresentation.Competitive.V1;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend.Competition;

/// <summary>What is read out of a table.</summary>
public sealed class LeaderboardTests
{
    /// <summary>A row goes up, stays or goes down; a space begins the next bracket.</summary>
    [Theory]
    [InlineData("u us sd d", new[] { 2, 5 })]
    [InlineData("dd su", new int[0])]
    public void Only_rows_that_border_on_those_who_stay_are_marked(string rows, int[] marked)
    {
        var entries = Table(rows).Brackets.SelectMany(bracket => bracket.Entries);
        // In "u us sd d" place 2 is the last to go up and place 5 the first to go down, so a
        // relegated row is marked too, whatever the property's name says.
        Assert.Equal(marked, entries.Where(entry => entry.IsLastPromoted).Select(entry => entry.Position));
    }

    /// <summary>The player is the capital letter.</summary>
    [Theory]
    [InlineData("u uu sS d", new[] { true, true, false, false })]
    [InlineData("u uu ss d", new[] { true, true, true, true })]
    public void The_steps_above_the_player_are_locked(string rows, bool[] locked) =>
        Assert.Equal(locked, new RewardBracketContainerModel(Table(rows).Brackets, canWin: true).Models!.Select(step => step.Locked));

    static CompetitionLeaderboard Table(string rows)
    {
        var (message, place) = (new Leaderboard { WeekEnd = new() }, 0);
        foreach (var bracket in rows.Split(' '))
        {
            message.Brackets.Add(new Leaderboard.Types.Bracket
            {
                PrizeBundleVisual = new() { Items = { new Games.Corvane.TesselMobilePresentation.V1.BundleVisualItem() } },
                Entries = { bracket.Select(Row) },
            });
        }
        return CompetitionLeaderboard.From(message, isExtendedStats: true, new RecordingLogger());

        // The place runs on across brackets, so "u us" gives 1, 2 and 3. Only small u and d are
        // compared, so S is a player who stays.
        Leaderboard.Types.Entry Row(char row) =>
            new() { Position = ++place, Promoted = row == 'u', Relegated = row == 'd', IsPlayer = char.IsUpper(row) };
    }
}
