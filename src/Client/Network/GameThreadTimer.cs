using System.Reactive.Disposables;

namespace Fieldmark.Client.Network;

/// <summary>Waits for the backend by the clock, not by game time, and goes on on the game's thread.</summary>
public static class GameThreadTimer
{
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
}
