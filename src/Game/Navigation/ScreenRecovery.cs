using System.Reactive.Linq;
using Fieldmark.Engine;
using Fieldmark.Game.Errors;

namespace Fieldmark.Game.Navigation;

/// <summary>
/// Leads away from screens that failed. When the way out fails as well, it stops: the player is told, and the game begins anew
/// once the error has been dismissed.
/// </summary>
public sealed class ScreenRecovery
{
    /// <summary>A screen that has stood for this long, in seconds of game time, is one that works.</summary>
    const double Settled = 5;

    /// <summary>Pause before a new beginning that no player asked for, since nobody wanted to show the error.</summary>
    const double Pause = 3;

    readonly INavigationService _navigationService;
    readonly IErrorService _errorService;
    readonly Runtime _runtime;
    bool _isWayOut, _isLeaving;
    double _loaded;

    public ScreenRecovery(INavigationService navigationService, IErrorService errorService, Runtime runtime)
    {
        (_navigationService, _errorService, _runtime) = (navigationService, errorService, runtime);
        navigationService.OnLocationChanged += (_, _) => (_isWayOut, _loaded) = (_isLeaving, double.PositiveInfinity);
    }

    /// <summary>The present screen has loaded.</summary>
    public void Loaded() => _loaded = _runtime.Time.Now;

    /// <summary>Takes the given way out and reports the error, unless it need not be.</summary>
    public void Leave(Exception ex, Action wayOut, bool report = true)
    {
        if (_isWayOut && _runtime.Time.Now - _loaded < Settled)
        {
            BeginAnew(ex);
            return;
        }
        _isLeaving = true;
        wayOut();
        _isLeaving = false;
        if (report)
            _errorService.ReportException(ex);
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

    void BeginAnew(Exception ex)
    {
        var shown = false;
        _errorService.ReportException(ex).Take(1).Subscribe(async _ =>
        {
            if (!shown)
                await _runtime.Frames.Delay(Pause);
            _navigationService.PushState("/init", new Parameters { { "forceReload", true } });
        });
        shown = true;
    }
}
