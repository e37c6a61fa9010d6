using System.Reactive;

namespace Fieldmark.Client.Errors;

/// <summary>Where failures end: they are logged, shown one at a time, newest first, and dismissed.</summary>
public interface IErrorService
{
    /// <summary>Answers a stream that yields once and completes when this error was dismissed or nobody wanted to show it.</summary>
    IObservable<Unit> ReportException(Exception? ex);

    /// <summary>Dismisses this error if it is still there. The newest of the others is shown after the delay in milliseconds.</summary>
    bool DismissError(string? instance, int delay);

    /// <summary>Ends all of them, the newest first, and shows none.</summary>
    void DismissAllErrors();

    IObservable<ErrorDisplay> ReportedError { get; }
}
