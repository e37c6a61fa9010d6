using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;

namespace Fieldmark.Client.PlayerState.Challenges;

/// <summary>Lets one call at a time be under way.</summary>
sealed class SingleCall : IDisposable
{
    /// <summary>How long after its answer a call may take to be shown. Some change nothing that anybody could see.</summary>
    static readonly TimeSpan ShownWithin = TimeSpan.FromSeconds(5);

    readonly ReactiveProperty<string?> _subject = new(null);
    readonly SerialDisposable _call = new();

    /// <summary>What the call under way is about; null while there is none.</summary>
    public IObservable<string?> Subject => _subject;

    /// <summary>
    /// A call lasts until it fails, or until it is answered and the state shows what it has done. The answer may come first, and the
    /// screen would offer the same thing again in between.
    /// </summary>
    /// <param name="done">The states that show it. Others may come at any time.</param>
    public void Start<T>(string subject, Func<IObservable<Unit>> call, IObservable<T> done, IErrorService errorService)
    {
        if (_subject.Value != null)
            return;
        _subject.Value = subject;
        // It may be shown before it is answered.
        var shown = done.Take(1).Replay();
        _call.Disposable = new CompositeDisposable(
            shown.Connect(),
            call().SelectMany(_ => shown.TakeUntil(Observable.Timer(ShownWithin, Runtime.Current.MainThread)))
                .UseErrorService(errorService, retry: false)
                .Subscribe(static _ => { }, () => _subject.Value = null));
    }

    public void Dispose() => _call.Dispose();
}
