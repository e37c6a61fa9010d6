/*
 * Holds reported errors on a stack and offers the newest to the handler that the mapping names for
 * its code. ReportException pushes an error and calls Show; DismissError and DismissAllErrors take
 * errors off through Pop, which signals whoever waits on the reported one. After a single
 * dismissal the error beneath is offered again, a frame or more later.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac.Features.Indexed;

namespace Fieldmark.Game.Errors;

/// <summary>Keeps the errors that wait to be dismissed on a stack and offers the newest one to its handler.</summary>
public sealed class ErrorService : IErrorService
{
    sealed record PendingException(ErrorDisplay ErrorDisplay, AsyncSubject<Unit> Subject);

    readonly Stack<PendingException> _pendingExceptions = new();
    readonly Subject<ErrorDisplay> _reportedError = new();
    IIndex<ErrorHandlerType, IErrorHandler> _handlers = null!;
    ErrorHandlerMapping _errorHandlerMapping = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    void Initialise(IIndex<ErrorHandlerType, IErrorHandler> handlers, ErrorHandlerMapping errorHandlerMapping, IGameLogger logger, Runtime runtime) =>
        (_handlers, _errorHandlerMapping, _logger, _runtime) = (handlers, errorHandlerMapping, logger, runtime);

    public IObservable<ErrorDisplay> ReportedError => _reportedError.AsObservable();

    public IObservable<Unit> ReportException(Exception? ex)
    {
        // No exception means nothing to dismiss, so the caller may go on at once.
        if (ex == null)
            return Observable.Return(Unit.Default);
        _logger.Exception(ex);
        var pending = new PendingException(ErrorDisplay.FromException(ex), new AsyncSubject<Unit>());
        _reportedError.OnNext(pending.ErrorDisplay);
        _pendingExceptions.Push(pending);
        Show();
        // Show may already have dropped the error. An AsyncSubject keeps its last value, so a
        // caller who subscribes only now still gets the signal.
        return pending.Subject.AsObservable();
    }

    public bool DismissError(string? instance, int delay)
    {
        // Only the top of the stack can be dismissed; for an older or unknown instance nothing
        // changes and the result is false.
        if (!_pendingExceptions.TryPeek(out var newest) || newest.ErrorDisplay.Instance != instance)
            return false;
        Pop();
        ShowLater();
        return true;

        async void ShowLater()
        {
            await _runtime.Frames.Next();
            // The delay is in milliseconds: 500 waits another 0.5 seconds after the frame.
            if (delay > 0)
                await _runtime.Frames.Delay(delay / 1000.0);
            Show();
        }
    }

    public void DismissAllErrors()
    {
        while (_pendingExceptions.Count > 0)
            Pop();
    }

    /// <summary>Offers the newest error; whatever nobody wants to show is dropped.</summary>
    void Show()
    {
        while (_pendingExceptions.TryPeek(out var newest) && !Offer(newest.ErrorDisplay))
            // A handler may have dismissed the error itself before it declined.
            if (_pendingExceptions.TryPeek(out var still) && still == newest)
                Pop();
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
            // Counts as declined, so Show drops this error and goes on to the next.
            return false;
        }
    }

    void Pop()
    {
        // Taken off before the signal, so that a subscriber who reports a new error finds the
        // stack already without this one.
        var subject = _pendingExceptions.Pop().Subject;
        subject.OnNext(Unit.Default);
        subject.OnCompleted();
    }
}
