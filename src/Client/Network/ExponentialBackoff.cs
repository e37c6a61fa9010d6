using System.Collections;

namespace Fieldmark.Client.Network;

/// <summary>The pauses between attempts: twice the interval at first, then each twice as long as the one before, up to a limit.</summary>
public sealed class ExponentialBackoff(TimeSpan interval, TimeSpan maxInterval, int maxAttempts) : IEnumerator<TimeSpan>
{
    int _attempt;

    public ExponentialBackoff() : this(TimeSpan.FromMilliseconds(100), TimeSpan.FromSeconds(10), 5) { }

    public TimeSpan Current => _attempt < 31 && interval * (1 << _attempt) < maxInterval ? interval * (1 << _attempt) : maxInterval;

    object IEnumerator.Current => Current;

    /// <summary>Answers whether there is another attempt.</summary>
    public bool MoveNext() => _attempt < maxAttempts && ++_attempt > 0;

    public void Reset() => _attempt = 0;

    public void Dispose() { }
}
