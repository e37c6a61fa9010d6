namespace Fieldmark.Backend;

/// <summary>Tells whoever waits that something has changed, as often as it does.</summary>
sealed class Signal
{
    TaskCompletionSource _next = NewSource();

    /// <summary>Ends with the next change. Ask before looking, so that one which comes meanwhile isn't missed.</summary>
    public Task Next => Volatile.Read(ref _next).Task;

    /// <summary>Never runs what those who wait go on with.</summary>
    public void Give() => Interlocked.Exchange(ref _next, NewSource()).SetResult();

    static TaskCompletionSource NewSource() => new(TaskCreationOptions.RunContinuationsAsynchronously);
}
