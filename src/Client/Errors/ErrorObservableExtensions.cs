using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Core.Utilities;
using Grpc.Core;

namespace Fieldmark.Client.Errors;

/// <summary>Lets streams end in the error service, and calls to the backend arrive as streams on the game's thread.</summary>
public static class ErrorObservableExtensions
{
    static readonly TimeSpan FirstPause = TimeSpan.FromSeconds(0.25), LongestPause = TimeSpan.FromSeconds(8);

    /// <summary>
    /// Reports a failure instead of passing it on. With retry the source is subscribed afresh once the player has dismissed the
    /// error; without, the stream completes at once. Nobody needs to read that something was never answered if it is asked for again.
    /// </summary>
    public static IObservable<T> UseErrorService<T>(this IObservable<T> source, IErrorService errorService, bool retry) =>
        retry ? source.RetryAfter(ex =>
        {
            if (ex is not ClientException { ErrorCode: ErrorCodes.RequestTimedOut })
                return errorService.ReportException(ex);
            Runtime.Current.Log.Exception(ex);
            return Observable.Return(Unit.Default);
        }) : source.Catch((Exception ex) =>
        {
            errorService.ReportException(ex);
            return Observable.Empty<T>();
        });

    /// <summary>For what isn't worth an error: until there is an answer, the player just doesn't know.</summary>
    public static IObservable<T> RetryQuietly<T>(this IObservable<T> source, IGameLogger logger) => source.RetryAfter(ex =>
    {
        logger.Exception(ex);
        return Observable.Return(Unit.Default);
    });

    static IObservable<T> RetryAfter<T>(this IObservable<T> source, Func<Exception, IObservable<Unit>> tell) =>
        Observable.Create<T>(observer =>
        {
            var current = new SerialDisposable();
            var pause = TimeSpan.Zero;
            Attempt();
            return current;

            void Attempt() => Follow(source, value =>
            {
                pause = TimeSpan.Zero;
                observer.OnNext(value);
            }, Failed, observer.OnCompleted);

            void Failed(Exception ex) => Follow(tell(ex).Take(1), _ => Retry(), observer.OnError, static () => { });

            void Retry()
            {
                // The first one follows at once. A source that goes on failing is given growing pauses, or it would keep the game,
                // or the player, busy with nothing else.
                var wait = pause;
                pause = wait == TimeSpan.Zero ? FirstPause : wait * 2 < LongestPause ? wait * 2 : LongestPause;
                if (wait == TimeSpan.Zero)
                    Attempt();
                else
                    current.Disposable = Runtime.Current.After(wait, Attempt);
            }

            void Follow<TValue>(IObservable<TValue> stream, Action<TValue> next, Action<Exception> failed, Action completed)
            {
                // Put in its place first: the stream may end, and the next one begin, while it is being subscribed.
                var subscription = new SingleAssignmentDisposable();
                current.Disposable = subscription;
                subscription.Disposable = stream.Subscribe(next, failed, completed);
            }
        });

    /// <summary>Turns a failed call into the exception that the error service understands.</summary>
    public static IObservable<T> WrapRpcException<T>(this IObservable<T> source) =>
        source.Catch((RpcException e) => Observable.Throw<T>(RequestException.From(e)));

    public static IObservable<T> ToRpcObservable<T>(this IObservable<T> stream) =>
        Observable.Defer(() => stream.ObserveOn(Runtime.Current.MainThread)).WrapRpcException();

    public static IObservable<T> ToRpcObservable<T>(this Task<T> task) => task.ToObservable().ToRpcObservable();

    public static IObservable<Unit> ToRpcObservable(this Task task) => task.ToObservable().ToRpcObservable();
}
