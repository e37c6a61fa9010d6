namespace Fieldmark.Backend;

/// <summary>
/// The one place that notices when the date jumps while timers stand still: the machine has slept, or its clock was set.
/// </summary>
public sealed class TimeJumps : IDisposable
{
    /// <summary>Waking so seldom costs nothing, and nobody sees how late it is.</summary>
    static readonly TimeSpan LookEvery = TimeSpan.FromSeconds(3);

    /// <summary>Clocks are put right by less all the time.</summary>
    static readonly TimeSpan Smallest = TimeSpan.FromSeconds(1);

    readonly TimeProvider _time;
    readonly DateTimeOffset _startDate;
    readonly long _start;
    readonly ITimer _timer;
    readonly Signal _jumped = new();
    TimeSpan _lastTotal;

    public TimeJumps(TimeProvider time)
    {
        (_time, _startDate, _start) = (time, time.GetUtcNow(), time.GetTimestamp());
        _timer = time.CreateTimer(_ => Look(), null, LookEvery, LookEvery);
    }

    /// <summary>
    /// How far the date has come without time passing, up to this moment; less than nothing when the clock was set back. Whoever
    /// compares it with an earlier value knows how long the machine has slept since.
    /// </summary>
    public TimeSpan Total => _time.GetUtcNow() - _startDate - _time.GetElapsedTime(_start);

    /// <summary>Ends a few seconds after the next jump. Whoever waits for a date has to look again then.</summary>
    public Task Next => _jumped.Next;

    public void Dispose() => _timer.Dispose();

    void Look()
    {
        var total = Total;
        if ((total - _lastTotal).Duration() <= Smallest)
            return;
        _lastTotal = total;
        _jumped.Give();
    }
}
