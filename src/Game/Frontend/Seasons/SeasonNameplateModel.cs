using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Seasons;

/// <summary>The cup that is on, and its week. Without one it has no name.</summary>
public sealed record SeasonNameplateModel
{
    public SeasonNameplateModel(CompetitionStatus? status, DateTime now)
    {
        if (status?.Schedule.IsActive(now) == true)
            (SeasonName, CurrentWeek, NumWeeks) = (status.DisplayName, status.CurrentWeek, status.TotalWeekCount);
    }

    public string SeasonName { get; } = "";

    public int CurrentWeek { get; }

    public int NumWeeks { get; }
}
