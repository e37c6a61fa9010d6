namespace Fieldmark.Client.Ui.Widgets;

/// <summary>A moment to count down to.</summary>
public sealed class TimeRemainingModel
{
    public TimeRemainingModel() { }

    public TimeRemainingModel(DateTime? startTime, DateTime endTime, bool useNetworkTime, bool formatTime)
    {
        (Deadline, UseNetworkTime, FormatTime) = (endTime, useNetworkTime, formatTime);
        if (startTime is { } start)
            Duration = (int)(endTime - start).TotalSeconds;
    }

    /// <param name="duration">Seconds.</param>
    /// <param name="deadline">Seconds since 1970, UTC.</param>
    public TimeRemainingModel(int? duration, int? deadline, bool useNetworkTime, bool formatTime)
    {
        (Duration, UseNetworkTime, FormatTime) = (duration, useNetworkTime, formatTime);
        if (deadline is { } seconds)
            Deadline = DateTime.UnixEpoch.AddSeconds(seconds);
    }

    /// <summary>Seconds of the whole countdown; only bars need them.</summary>
    public int? Duration { get; init; }

    public DateTime? Deadline { get; init; }

    /// <summary>By the server's clock instead of the device's.</summary>
    public bool UseNetworkTime { get; init; }

    /// <summary>Says days, hours or minutes in words of their own.</summary>
    public bool FormatTime { get; init; }
}
