/*
 * Joins an entry to the choice of extended stats and folds its two flags into one state, Promoted
 * first.
 */
using Fieldmark.Client.PlayerState.Competition;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>One row of the table.</summary>
public sealed record LeaderboardEntryModel(CompetitionLeaderboardEntry Entry, bool IsExtendedStats)
{
    public PromotionState Promotion =>
        Entry.Promoted ? PromotionState.Promotion : Entry.Relagated ? PromotionState.Relegation : PromotionState.None;
}
