/*
 * Reduces the cup's status at a given moment to what the panel shows. Before the start only the
 * build-up timer is set; during the cup it is the league, the points and the time left.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Frontend.Competition;

/// <summary>The player's league and points, and the time until the cup begins or ends.</summary>
public sealed record LeaguePanelModel
{
    public LeaguePanelModel(CompetitionStatus? status, DateTime now)
    {
        if (status?.Schedule.StartsAfter(now) == true)
            BuildUpTimerModel = Countdown.Until(status.Schedule.StartTime);
        // No status, or a cup not yet begun or already over, leaves IsActive false and the numbers
        // 0.
        if (status?.Schedule.IsActive(now) != true)
            return;
        (IsActive, LeagueIndex, Points) = (true, status.CurrentLeague, status.CurrentPoints);
        TimeRemainingTimerModel = Countdown.Until(status.Schedule.EndTime);
    }

    public bool IsActive { get; }

    public int LeagueIndex { get; }

    public int Points { get; }

    public TimeRemainingModel? BuildUpTimerModel { get; }

    public TimeRemainingModel? TimeRemainingTimerModel { get; }

    public Action? OnLeaderboardButtonClicked { get; init; }
}
