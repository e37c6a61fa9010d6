namespace Fieldmark.Backend;

/// <summary>
/// Adds up the time that nobody could use, and that therefore costs no player his turn: the machine slept, or nobody at all got through.
/// Whoever merely cuts his own line loses his time as always, as long as anybody else is there. The third reason concerns each match alone,
/// since a disk may have room for one and none for another: nothing can be saved (<see cref="ClockReading.AllLostSince"/>).
/// </summary>
sealed class LostTime(TimeProvider time, TimeJumps jumps)
{
    /// <summary>After that it isn't the line: everybody has left.</summary>
    static readonly TimeSpan LongestSilence = TimeSpan.FromMinutes(30);

    readonly Lock _lock = new();
    int _calls;
    TimeSpan _silentSince = jumps.Awake, _silences;

    /// <summary>Whoever compares it with an earlier one knows how much was lost since.</summary>
    public ClockReading Now
    {
        get
        {
            lock (_lock)
                return new(time.GetUtcNow(), jumps.Total + _silences + Silence);
        }
    }

    /// <summary>Nobody is there now, but somebody may come back.</summary>
    public bool IsSilent
    {
        get
        {
            lock (_lock)
                return _calls == 0 && Silence < LongestSilence;
        }
    }

    /// <summary>Somebody got through. His call lasts until <see cref="End"/>; whoever plays always has one open.</summary>
    public void Begin()
    {
        lock (_lock)
        {
            _silences += Silence;
            _calls++;
        }
    }

    public void End()
    {
        lock (_lock)
            if (--_calls == 0)
                _silentSince = jumps.Awake;
    }

    TimeSpan Silence => _calls > 0 ? TimeSpan.Zero
        : jumps.Awake - _silentSince is var silence && silence < LongestSilence ? silence : LongestSilence;
}

/// <summary>A look at the clock, from which on somebody's time counts.</summary>
/// <param name="Date">What the clock showed.</param>
/// <param name="Lost">What had been lost by then, or null when all that comes later is lost.</param>
readonly record struct ClockReading(DateTimeOffset Date, TimeSpan? Lost)
{
    public static ClockReading AllLostSince(DateTimeOffset date) => new(date, null);

    /// <summary>What is lost for two reasons counts once.</summary>
    public TimeSpan LostSince(ClockReading earlier) => Lost - earlier.Lost ?? Date - earlier.Date;
}
