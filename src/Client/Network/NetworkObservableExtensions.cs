using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace Fieldmark.Client.Network;

public static class NetworkObservableExtensions
{
    /// <summary>
    /// Does something once, however the stream ends: completed, failed, or because nobody listens any more. Whoever listens is told of the
    /// end afterwards, so he may begin anew at once.
    /// </summary>
    public static IObservable<T> DoOnAll<T>(this IObservable<T> source, Action action) => Observable.Create<T>(observer =>
    {
        var end = Disposable.Create(action);
        return StableCompositeDisposable.Create(source.Do(static _ => { }, _ => end.Dispose(), end.Dispose).Subscribe(observer), end);
    });
}
