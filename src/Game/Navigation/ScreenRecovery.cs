using System.Reactive.Linq;
using Fieldmark.Engine;
using Fieldmark.Game.Errors;

namespace Fieldmark.Game.Navigation;

/// <summary>
/// Leads away from screens that failed. When the way out fails as well, it stops: the player is told, and the game begins anew
/// once the error has been dismissed.
/// </summary>
public sealed class ScreenRecovery(INavigationService navigationService, IErrorService errorService, Runtime runtime)
{
    /// <summary>A screen that has stood for this long, in seconds of game time, is one that works.</summary>
    const double Settled = 5;

    /// <summary>Pause before a new beginning that no player asked for, since nobody wanted to show the error.</summary>
    const double Pause = 3;

    double _loaded = double.PositiveInfinity;
    bool _isRecovering;

    /// <summary>A screen has loaded.</summary>
    public void Loaded() => _loaded = runtime.Time.Now;

    /// <summary>Takes the given way out and reports the error, unless it need not be.</summary>
    public void Leave(Exception ex, Action wayOut, bool report = true)
    {
        if (_isRecovering && runtime.Time.Now - _loaded < Settled)
        {
            BeginAnew(ex);
            return;
        }
        _isRecovering = true;
        _loaded = double.PositiveInfinity;
        wayOut();
        if (report)
            errorService.ReportException(ex);
    }

    /// <summary>One step back, or home when there is nothing behind.</summary>
    public void Back()
    {
        var moved = false;
        navigationService.OnLocationChanged += Moved;
        navigationService.Back();
        navigationService.OnLocationChanged -= Moved;
        if (!moved)
            Home();

        void Moved(Uri url, Parameters? parameters) => moved = true;
    }

    public void Home() => navigationService.PushState("/frontend");

    void BeginAnew(Exception ex)
    {
        var shown = false;
        errorService.ReportException(ex).Take(1).Subscribe(async _ =>
        {
            if (!shown)
                await runtime.Frames.Delay(Pause);
            navigationService.PushState("/init", new Parameters { { "forceReload", true } });
        });
        shown = true;
    }
}
