using Message = Games.Corvane.TesselMobilePresentation.V1.Schedule;

namespace Fieldmark.Client.PlayerState;

/// <summary>A time window; a missing bound leaves its side open.</summary>
public sealed record Schedule(DateTime? StartTime = null, DateTime? EndTime = null)
{
    public bool IsActive(DateTime now) => (StartTime == null || StartTime < now) && (EndTime == null || EndTime > now);

    public bool StartsAfter(DateTime now) => StartTime > now;

    public bool HasEnded(DateTime now) => EndTime <= now;

    /// <summary>When it begins, or ends if it has begun; none when nothing changes any more.</summary>
    public DateTime? NextChange(DateTime now) => StartsAfter(now) ? StartTime : EndTime > now ? EndTime : null;

    public static Schedule From(Message? message) => new(message?.StartTime?.ToDateTime(), message?.EndTime?.ToDateTime());
}
