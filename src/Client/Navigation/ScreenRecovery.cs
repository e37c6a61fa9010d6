using System.Reactive;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;

namespace Fieldmark.Client.Navigation;

/// <summary>
/// Leads away from screens that failed. When the way out fails as well, it stops: the player is told, and the game begins anew
/// once the error has been dismissed.
/// </summary>
public sealed class ScreenRecovery
{
    const string Start = "/init";

    /// <summary>A screen that has stood for this long, in seconds of game time, is one that works.</summary>
    const double Settled = 5;

    /// <summary>Pause before a new beginning that no player asked for, since nobody wanted to show the error.</summary>
    const double Pause = 3;

    readonly INavigationService _navigationService;
    readonly IErrorService _errorService;
    readonly IGameLogger _logger;
    readonly Runtime _runtime;
    NetworkErrorMonitor _monitor = null!;
    bool _isScreen, _isWayOut, _wayOutComes, _beginsAnew, _startComes;
    string? _path;
    double _loaded;

    /// <summary>Ends when the player has dismissed the last error from here; null once that has happened.</summary>
    IObservable<Unit>? _told;

    public ScreenRecovery(INavigationService navigationService, IErrorService errorService, IGameLogger logger, Runtime runtime)
    {
        (_navigationService, _errorService, _logger, _runtime) = (navigationService, errorService, logger, runtime);
        navigationService.OnLocationChanged += (url, _) => _startComes |= url.AbsolutePath == Start;
    }

    void Initialise(NetworkErrorMonitor monitor) => _monitor = monitor;

    /// <summary>Whether the location that is being pushed is the way out of a screen that failed.</summary>
    public bool IsLeaving { get; private set; }

    /// <summary>Whether the player comes here from an error that he has read.</summary>
    public bool HasJustTold { get; private set; }

    /// <summary>A change begins. What comes over a screen says nothing about whether that screen works.</summary>
    public void Enter(Uri url, bool isWayOut, bool isScreen)
    {
        (HasJustTold, _path) = (_path == ErrorPopupMapping.Route, url.AbsolutePath);
        (_wayOutComes, _isScreen) = (false, isScreen);
        if (!isScreen)
            return;
        (_isWayOut, _loaded) = (isWayOut, double.PositiveInfinity);
        if (url.AbsolutePath == Start)
            _beginsAnew = _startComes = false;
    }

    /// <summary>The present screen has loaded.</summary>
    public void Loaded() => _loaded = _runtime.Time.Now;

    /// <summary>Takes the given way out and reports the error, unless it need not be.</summary>
    /// <param name="isScreen">Whether a screen has failed, and not what lies over one; by default what was entered last.</param>
    public void Leave(Exception ex, Action wayOut, bool? isScreen = null, bool report = true)
    {
        if (_beginsAnew)
        {
            _logger.Exception(ex);
            return;
        }
        var hasScreenFailed = isScreen ?? _isScreen;
        if (hasScreenFailed && _isWayOut && _runtime.Time.Now - _loaded < Settled)
        {
            BeginAnew(ex);
            return;
        }
        // Several parts of one screen may fail for the same reason.
        if (!_wayOutComes)
        {
            // The screen below a dialog works, so a second dialog that fails soon after the first is no reason to begin anew.
            (IsLeaving, _wayOutComes) = (hasScreenFailed, true);
            wayOut();
            IsLeaving = false;
        }
        if (report)
            Report(ex);
    }

    /// <summary>One step back, or home when there is nothing behind.</summary>
    public void Back()
    {
        var moved = false;
        _navigationService.OnLocationChanged += Moved;
        _navigationService.Back();
        _navigationService.OnLocationChanged -= Moved;
        if (!moved)
            Home();

        void Moved(Uri url, Parameters? parameters) => moved = true;
    }

    public void Home() => _navigationService.PushState("/frontend");

    void Report(Exception ex)
    {
        // As long as the backend answers, nobody else tells the player why the screen didn't come.
        if (ex is LoaderException { InnerException: ClientException { ErrorCode: ErrorCodes.RequestTimedOut } }
            || (ex is LoaderException { InnerException: TimeoutException } && _monitor.IsAnswering))
            ex = new ClientException(ErrorCodes.PageTimedOut, "The screen was not there in time.", ex);
        var told = _told = _errorService.ReportException(ex);
        told.Subscribe(_ =>
        {
            if (_told == told)
                _told = null;
        });
    }

    async void BeginAnew(Exception ex)
    {
        _beginsAnew = true;
        // One error is enough, and one press to dismiss it.
        if (_told == null)
            Report(ex);
        else
            _logger.Exception(ex);
        if (_told != null)
        {
            _told.Subscribe(_ => GoToStart());
            return;
        }
        await _runtime.Frames.Delay(Pause);
        GoToStart();
    }

    void GoToStart()
    {
        if (!_startComes)
            _navigationService.PushState(Start, new Parameters { { "forceReload", true } });
    }
}
