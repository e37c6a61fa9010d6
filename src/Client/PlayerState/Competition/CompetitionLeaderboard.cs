using Fieldmark.Client.PlayerState.Account;
using Games.Corvane.TesselMobilePresentation.Competitive.V1;

namespace Fieldmark.Client.PlayerState.Competition;

/// <summary>One week of the player's league.</summary>
/// <param name="Brackets">From the top.</param>
/// <param name="IsExtendedStats">Whether wins, draws, losses and goal difference are to be shown.</param>
public sealed record CompetitionLeaderboard(
    string DisplayName, int CurrentLeague, int CurrentWeek, int TotalWeekCount, DateTime WeekEnd,
    CompetitionLeaderboardBracket[] Brackets, bool IsExtendedStats)
{
    public CompetitionLeaderboardEntry? Player => Brackets.SelectMany(bracket => bracket.Entries).FirstOrDefault(entry => entry.IsPlayer);

    public bool HasPrizes => Brackets.Any(bracket => bracket.Rewards.Length > 0);

    public static CompetitionLeaderboard From(Leaderboard message, bool isExtendedStats, IGameLogger logger)
    {
        // A zone may reach from one bracket into the next.
        var rows = message.Brackets.SelectMany(bracket => bracket.Entries).ToArray();
        var next = 0;
        CompetitionLeaderboardBracket[] brackets =
        [
            .. message.Brackets.Select(bracket => new CompetitionLeaderboardBracket(
                bracket.DisplayName,
                [.. bracket.Entries.Select(_ => EntryAt(rows, next++))],
                BundleRewardItem.From(bracket.PrizeBundleVisual, logger))),
        ];
        return new(
            message.DisplayName, message.CurrentLeague, message.CurrentWeek, message.TotalWeekCount, message.WeekEnd.Required(),
            brackets, isExtendedStats);
    }

    static CompetitionLeaderboardEntry EntryAt(Leaderboard.Types.Entry[] rows, int index)
    {
        var row = rows[index];
        var endsPromotion = row.Promoted && rows.ElementAtOrDefault(index + 1) is { Promoted: false };
        var beginsRelegation = row.Relegated && rows.ElementAtOrDefault(index - 1) is { Relegated: false };
        return new(row.Position, row.Profile == null ? new() : PlayerProfile.From(row.Profile), row.Points, row.IsPlayer)
        {
            Wins = row.Wins,
            Draws = row.Draws,
            Loses = row.Loses,
            GoalDifference = row.GoalDifference,
            Promoted = row.Promoted,
            Relagated = row.Relegated,
            IsLastPromoted = endsPromotion || beginsRelegation,
        };
    }
}

/// <summary>Places that play for the same prizes.</summary>
public sealed record CompetitionLeaderboardBracket(string DisplayName, CompetitionLeaderboardEntry[] Entries, BundleRewardItem[] Rewards);

/// <summary>One row of the table.</summary>
public sealed record CompetitionLeaderboardEntry(int Position, PlayerProfile Profile, int Points, bool IsPlayer)
{
    public int Wins { get; init; }

    public int Draws { get; init; }

    public int Loses { get; init; }

    public int GoalDifference { get; init; }

    public bool HasPlayed => Wins + Draws + Loses > 0;

    public bool Promoted { get; init; }

    public bool Relagated { get; init; }

    /// <summary>The row borders on those who stay: the last to go up, or the first to go down.</summary>
    public bool IsLastPromoted { get; init; }
}
