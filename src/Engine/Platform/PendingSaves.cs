namespace Fieldmark.Engine.Platform;

/// <summary>Saves that must reach the disk or the server before the process may end. The closing window waits for them.</summary>
public sealed class PendingSaves
{
    int _running;

    public bool AreDone => Volatile.Read(ref _running) == 0;

    /// <summary>May be called from any thread. A failed save counts as done: whoever started it reports it.</summary>
    public void Add(Task save)
    {
        Interlocked.Increment(ref _running);
        save.ContinueWith(_ => Interlocked.Decrement(ref _running), CancellationToken.None,
            TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
    }
}
