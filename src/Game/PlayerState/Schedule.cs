namespace Fieldmark.Game.PlayerState;

/// <summary>A time window; a missing bound leaves its side open.</summary>
public sealed record Schedule(DateTime? StartTime = null, DateTime? EndTime = null)
{
    public bool IsActive(DateTime now) => (StartTime == null || StartTime < now) && (EndTime == null || EndTime > now);

    public bool StartsAfter(DateTime now) => StartTime > now;
}
