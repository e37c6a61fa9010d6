namespace Fieldmark;

/// <summary>A clock whose date jumps while its timers stand still, as on a machine that has slept or whose clock was set.</summary>
public sealed class JumpingClock(TimeProvider? timers = null) : TimeProvider
{
    readonly TimeProvider _timers = timers ?? System;
    long _ahead;

    /// <summary>Noon on a Wednesday: neither a week nor a season ends soon, and energy comes back.</summary>
    public static readonly DateTimeOffset Midweek = new(2026, 11, 18, 12, 0, 0, TimeSpan.Zero);

    /// <summary>The clock of all who don't care for the date, and who may start again: it has been running since then.</summary>
    public static readonly TimeProvider Common = InMidweek();

    public static JumpingClock InMidweek()
    {
        var clock = new JumpingClock();
        clock.Jump(Midweek - clock.GetUtcNow());
        return clock;
    }

    public void Jump(TimeSpan by) => Interlocked.Add(ref _ahead, by.Ticks);

    public override DateTimeOffset GetUtcNow() => _timers.GetUtcNow().AddTicks(Interlocked.Read(ref _ahead));

    public override long TimestampFrequency => _timers.TimestampFrequency;

    public override long GetTimestamp() => _timers.GetTimestamp();

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        _timers.CreateTimer(callback, state, dueTime, period);
}
