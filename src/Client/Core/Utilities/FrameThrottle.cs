using System.Reactive.Linq;

namespace Fieldmark.Client.Core.Utilities;

/// <summary>For streams of models that are dear to build or to show.</summary>
public static class FrameThrottle
{
    /// <summary>Of all that comes within a frame, only the last value goes on, in the next frame. Failures go on at once.</summary>
    public static IObservable<T> ThrottleFrame<T>(this IObservable<T> source, Runtime runtime) => Observable.Create<T>(observer =>
    {
        var latest = default(T)!;
        var (isWaiting, hasEnded) = (false, false);
        return source.Subscribe(
            value =>
            {
                latest = value;
                if (isWaiting)
                    return;
                isWaiting = true;
                Pass();
            },
            observer.OnError,
            () =>
            {
                hasEnded = true;
                if (!isWaiting)
                    observer.OnCompleted();
            });

        async void Pass()
        {
            await runtime.Frames.Next();
            isWaiting = false;
            observer.OnNext(latest);
            if (hasEnded && !isWaiting)
                observer.OnCompleted();
        }
    });
}
