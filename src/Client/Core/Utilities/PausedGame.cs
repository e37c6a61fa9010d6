using System.Reactive.Linq;

namespace Fieldmark.Client.Core.Utilities;

/// <summary>Tells whether the game is paused, now and whenever that changes.</summary>
public static class PausedGame
{
    public static IObservable<bool> ObservePaused(this Runtime runtime) => Observable.Merge(
            Observable.FromEvent(handler => runtime.Paused += handler, handler => runtime.Paused -= handler),
            Observable.FromEvent(handler => runtime.Resumed += handler, handler => runtime.Resumed -= handler))
        .Select(_ => runtime.IsPaused)
        .StartWith(runtime.IsPaused);
}
