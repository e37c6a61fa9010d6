namespace Fieldmark.Backend;

/// <summary>
/// The one place that notices when the date jumps while timers stand still: the machine has slept, or its clock was set. Or this program was
/// stopped for a while, and then nothing but the timers stood still.
/// </summary>
public sealed class TimeJumps : IDisposable
{
    /// <summary>Waking so seldom costs nothing, and nobody sees how late it is.</summary>
    static readonly TimeSpan LookEvery = TimeSpan.FromSeconds(3);

    /// <summary>Clocks are put right by less all the time.</summary>
    public static readonly TimeSpan Smallest = TimeSpan.FromSeconds(1);

    /// <summary>On a busy machine timers may be late by less.</summary>
    static readonly TimeSpan ShortestStop = TimeSpan.FromSeconds(5);

    readonly TimeProvider _time, _machine;
    readonly DateTimeOffset _startDate;
    readonly long _start;
    readonly ITimer _timer, _pulse;
    readonly Signal _jumped = new();
    readonly Lock _lock = new();
    TimeSpan _lastTotal, _stopped;
    long _lastPulse;

    /// <param name="time">Whose dates jump.</param>
    /// <param name="machine">What passes while the program is stopped. The clock of a test stands still by itself.</param>
    public TimeJumps(TimeProvider time, TimeProvider? machine = null)
    {
        (_time, _startDate, _start) = (time, time.GetUtcNow(), time.GetTimestamp());
        _machine = machine ?? AwakeTime.Provider;
        _lastPulse = _machine.GetTimestamp();
        _timer = time.CreateTimer(_ => Look(), null, LookEvery, LookEvery);
        _pulse = _machine.CreateTimer(_ => Pulse(), null, LookEvery, LookEvery);
    }

    /// <summary>For how long this program could do something: the machine was awake, and nobody had stopped it.</summary>
    public TimeSpan Awake
    {
        get
        {
            lock (_lock)
                return _time.GetElapsedTime(_start) - _stopped - Stop;
        }
    }

    /// <summary>
    /// How far the date has come without time passing that anybody could use, up to this moment; less than nothing when the clock was set
    /// back. Whoever compares it with an earlier value knows how long the machine has slept since, or the program was stopped.
    /// </summary>
    public TimeSpan Total => _time.GetUtcNow() - _startDate - Awake;

    /// <summary>Ends a few seconds after the next jump. Whoever waits for a date has to look again then.</summary>
    public Task Next => _jumped.Next;

    public void Dispose()
    {
        _timer.Dispose();
        _pulse.Dispose();
    }

    /// <summary>For how long the program has been stopped since the last pulse.</summary>
    TimeSpan Stop => _machine.GetElapsedTime(_lastPulse) - LookEvery is var late && late > ShortestStop ? late : TimeSpan.Zero;

    void Pulse()
    {
        lock (_lock)
            (_stopped, _lastPulse) = (_stopped + Stop, _machine.GetTimestamp());
        Look();
    }

    void Look()
    {
        var total = Total;
        if ((total - _lastTotal).Duration() <= Smallest)
            return;
        _lastTotal = total;
        _jumped.Give();
    }
}
