using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac.Features.Indexed;

namespace Fieldmark.Client.Errors;

/// <summary>Keeps the errors that wait to be dismissed and offers the newest one to its handler.</summary>
public sealed class ErrorService : IErrorService
{
    sealed record PendingException(ErrorDisplay ErrorDisplay, AsyncSubject<Unit> Subject);

    readonly List<PendingException> _pendingExceptions = [];
    readonly Subject<ErrorDisplay> _reportedError = new();
    IIndex<ErrorHandlerType, IErrorHandler> _handlers = null!;
    ErrorHandlerMapping _errorHandlerMapping = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    void Initialise(
        IIndex<ErrorHandlerType, IErrorHandler> handlers, ErrorHandlerMapping errorHandlerMapping, IGameLogger logger, Runtime runtime) =>
        (_handlers, _errorHandlerMapping, _logger, _runtime) = (handlers, errorHandlerMapping, logger, runtime);

    public IObservable<ErrorDisplay> ReportedError => _reportedError.AsObservable();

    public IObservable<Unit> ReportException(Exception? ex)
    {
        if (ex == null)
            return Observable.Return(Unit.Default);
        _logger.Exception(ex);
        var pending = new PendingException(ErrorDisplay.FromException(ex), new AsyncSubject<Unit>());
        _reportedError.OnNext(pending.ErrorDisplay);
        _pendingExceptions.Add(pending);
        Show();
        return pending.Subject.AsObservable();
    }

    public bool DismissError(string? instance, int delay)
    {
        // An error on the whole screen covers the popups of newer ones, so the player need not begin with the newest.
        var dismissed = _pendingExceptions.FindLast(pending => pending.ErrorDisplay.Instance == instance);
        if (dismissed != null)
            Drop(dismissed);
        // Another one may have waited for the place of an error that is long forgotten.
        ShowLater();
        return dismissed != null;

        async void ShowLater()
        {
            await _runtime.Frames.Next();
            if (delay > 0)
                await _runtime.Frames.Delay(delay / 1000.0);
            Show();
        }
    }

    public void DismissAllErrors()
    {
        // What is tried again at once, and fails again, is a new error.
        foreach (var pending in Enumerable.Reverse(_pendingExceptions).ToArray())
            Drop(pending);
    }

    /// <summary>Offers the newest error; whatever nobody wants to show is dropped.</summary>
    void Show()
    {
        while (_pendingExceptions.LastOrDefault() is { } newest && !Offer(newest.ErrorDisplay))
            Drop(newest);
    }

    bool Offer(ErrorDisplay error)
    {
        try
        {
            return _errorHandlerMapping.GetErrorHandlerForErrorCode(error.Code) is { } row
                && _handlers.TryGetValue(row.Handler, out var handler)
                && handler.ShowException(error);
        }
        catch (Exception e)
        {
            // An error that can't be shown must not keep the others from being shown.
            _logger.Exception(e);
            return false;
        }
    }

    void Drop(PendingException pending)
    {
        // A handler may have dismissed the error itself.
        if (!_pendingExceptions.Remove(pending))
            return;
        pending.Subject.OnNext(Unit.Default);
        pending.Subject.OnCompleted();
    }
}
