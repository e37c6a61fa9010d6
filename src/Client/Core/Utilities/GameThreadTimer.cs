using System.Reactive.Disposables;

namespace Fieldmark.Client.Core.Utilities;

/// <summary>Waits for the backend by the clock, not by game time, and goes on on the game's thread.</summary>
public static class GameThreadTimer
{
    static readonly TimeSpan LongestWait = TimeSpan.FromDays(1);

    public static IDisposable After(this Runtime runtime, TimeSpan delay, Action action)
    {
        var waiting = new SingleAssignmentDisposable();
        waiting.Disposable = runtime.TimeProvider.CreateTimer(_ => runtime.MainThread.Post(() =>
        {
            if (waiting.IsDisposed)
                return;
            waiting.Dispose();
            action();
        }), null, delay, Timeout.InfiniteTimeSpan);
        return waiting;
    }

    /// <summary>For what changes at a date, if ever. Timers can't wait for months, so whoever looks too early has to wait again.</summary>
    public static IDisposable? LookAgainAfter(this Runtime runtime, TimeSpan? wait, Action look) => wait is { } time
        ? runtime.After(time < TimeSpan.Zero ? TimeSpan.Zero : time < LongestWait ? time : LongestWait, look)
        : null;
}
