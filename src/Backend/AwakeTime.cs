using System.Runtime.InteropServices;

namespace Fieldmark.Backend;

/// <summary>
/// The time of this machine, with timestamps that stand still while it sleeps: that is how game and backend notice that it has.
/// Only those of Windows run on by themselves.
/// </summary>
public sealed class AwakeTime : TimeProvider
{
    public static TimeProvider Provider { get; } = OperatingSystem.IsWindows() ? new AwakeTime() : System;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp()
    {
        QueryUnbiasedInterruptTime(out var ticks);
        return ticks;
    }

    [DllImport("kernel32.dll")]
    static extern bool QueryUnbiasedInterruptTime(out long ticks);
}
