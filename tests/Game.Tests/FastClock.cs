namespace Fieldmark.Game.Tests;

/// <summary>
/// A clock that runs this many times as fast as the real one, for tests of what takes long and talks to a server meanwhile.
/// </summary>
public sealed class FastClock(double speed) : TimeProvider
{
    readonly DateTimeOffset _start = JumpingClock.Midweek;
    readonly Lock _lock = new();
    double _speed = speed;
    long _since = System.GetTimestamp(), _before;

    /// <summary>Waits that have begun keep the speed that they began with.</summary>
    public double Speed
    {
        get => _speed;
        set
        {
            lock (_lock)
                (_before, _since, _speed) = (GetTimestamp(), System.GetTimestamp(), value);
        }
    }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp()
    {
        lock (_lock)
            return _before + (long)(System.GetElapsedTime(_since).Ticks * _speed);
    }

    public override DateTimeOffset GetUtcNow() => _start.AddTicks(GetTimestamp());

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        new Timer(System.CreateTimer(callback, state, Shorten(dueTime), Shorten(period)), this);

    TimeSpan Shorten(TimeSpan time) => time <= TimeSpan.Zero ? time : time / Speed;

    sealed class Timer(ITimer timer, FastClock clock) : ITimer
    {
        public bool Change(TimeSpan dueTime, TimeSpan period) => timer.Change(clock.Shorten(dueTime), clock.Shorten(period));

        public void Dispose() => timer.Dispose();

        public ValueTask DisposeAsync() => timer.DisposeAsync();
    }
}
