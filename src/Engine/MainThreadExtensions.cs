using System.Reactive.Concurrency;
using System.Reactive.Linq;

namespace Fieldmark.Engine;

/// <summary>Stream operations that take the game's thread, which is both a scheduler and a context, for what it is to streams.</summary>
public static class MainThreadExtensions
{
    public static IObservable<T> ObserveOn<T>(this IObservable<T> source, MainThread thread) =>
        Observable.ObserveOn(source, (IScheduler)thread);
}
