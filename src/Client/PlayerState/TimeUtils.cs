namespace Fieldmark.Client.PlayerState;

/// <summary>Questions about times.</summary>
public static class TimeUtils
{
    /// <summary>Whether the schedule is on, its start included and its end not. No schedule is always on.</summary>
    public static bool IsScheduleActive(Schedule? schedule, DateTime now) =>
        schedule == null || !(schedule.StartTime > now || schedule.EndTime <= now);
}
