using Fieldmark.Game.Navigation;

namespace Fieldmark.Game.Errors;

/// <summary>Shows errors in popups. An error counts as dismissed once its popup has closed, so that nothing is tried again behind it.</summary>
public sealed class PopupErrorHandler : IErrorHandler
{
    readonly Stack<string> _open = new();
    ErrorPopupMapping _errorPopupMapping = null!;
    INavigationService _sceneNavigation = null!;
    IErrorService _errorService = null!;

    void Initialise(ErrorPopupMapping errorPopupMapping, INavigationService sceneNavigation, IErrorService errorService) =>
        (_errorPopupMapping, _sceneNavigation, _errorService) = (errorPopupMapping, sceneNavigation, errorService);

    public bool ShowException(ErrorDisplay errorDisplay)
    {
        var (instance, code, _, details) = errorDisplay;
        var popup = _errorPopupMapping.GetErrorPopupForErrorCode(code).Popup;
        if (popup.Length == 0)
            return false;
        // An error that was covered by a newer one is offered again; its popup is still there.
        if (_open.Contains(instance))
            return true;
        _open.Push(instance);
        var parameters = new Parameters { { "instance", instance }, { "Dialog", true }, { "errorCode", code } };
        if (details is { Count: > 0 })
            parameters.Add("errorDetails", details);
        _sceneNavigation.PushState(popup, parameters);
        return true;
    }

    /// <summary>The player has left the popups.</summary>
    public void Closed()
    {
        while (_open.TryPop(out var instance))
            _errorService.DismissError(instance, 0);
    }
}
