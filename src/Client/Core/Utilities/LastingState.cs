using System.Reactive.Linq;

namespace Fieldmark.Client.Core.Utilities;

/// <summary>For what counts only when it lasts.</summary>
public static class LastingState
{
    /// <summary>False at once, true when the source has been true for so long, and false again as soon as it isn't.</summary>
    public static IObservable<bool> Lasting(this IObservable<bool> source, TimeSpan time, Runtime runtime) => source
        .Select(isTrue => isTrue ? Observable.Return(true).Delay(time, runtime.MainThread) : Observable.Return(false))
        .Switch().StartWith(false);
}
