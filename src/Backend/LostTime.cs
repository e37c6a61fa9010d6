namespace Fieldmark.Backend;

/// <summary>
/// Adds up the time that nobody could use, and that therefore costs no player his turn: the machine slept, or nobody at all got through.
/// Whoever merely cuts his own line loses his time as always, as long as anybody else is there.
/// </summary>
sealed class LostTime(TimeProvider time, TimeJumps jumps)
{
    /// <summary>After that it isn't the line: everybody has left.</summary>
    static readonly TimeSpan LongestSilence = TimeSpan.FromMinutes(30);

    readonly Lock _lock = new();
    int _calls;
    long _silentSince = time.GetTimestamp();
    TimeSpan _silences;

    /// <summary>Up to this moment. Whoever compares it with an earlier value knows how much was lost since.</summary>
    public TimeSpan Total
    {
        get
        {
            lock (_lock)
                return jumps.Total + _silences + Silence;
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
                _silentSince = time.GetTimestamp();
    }

    TimeSpan Silence => _calls > 0 ? TimeSpan.Zero
        : time.GetElapsedTime(_silentSince) is var silence && silence < LongestSilence ? silence : LongestSilence;
}
