using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Client.Ui.Errors;

/// <summary>
/// Shows errors in popups, one at a time. An error counts as dismissed once its popup has closed, so that nothing is tried again
/// behind it.
/// </summary>
public sealed class PopupErrorHandler : IErrorHandler
{
    ErrorPopupMapping _errorPopupMapping = null!;
    INavigationService _sceneNavigation = null!;
    IErrorService _errorService = null!;
    string? _shown;

    void Initialise(ErrorPopupMapping errorPopupMapping, INavigationService sceneNavigation, IErrorService errorService) =>
        (_errorPopupMapping, _sceneNavigation, _errorService) = (errorPopupMapping, sceneNavigation, errorService);

    public bool ShowException(ErrorDisplay errorDisplay)
    {
        var (instance, code, _, details) = errorDisplay;
        var popup = _errorPopupMapping.GetErrorPopupForErrorCode(code).Popup;
        if (popup.Length == 0)
            return false;
        // It is offered again when the popup that is there has closed.
        if (_shown != null)
            return true;
        _shown = instance;
        var parameters = new Parameters { { "instance", instance }, { "errorCode", code } };
        if (details is { Count: > 0 })
            parameters.Add("errorDetails", details);
        _sceneNavigation.PushState(popup, parameters);
        return true;
    }

    /// <summary>A popup is there. It may be an old one that another popup had covered.</summary>
    public void Opened(string? instance) => _shown = instance;

    /// <summary>The player has left the popup.</summary>
    public void Closed()
    {
        var instance = _shown;
        _shown = null;
        _errorService.DismissError(instance, 0);
    }
}
