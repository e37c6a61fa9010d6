/*
 * Makes the popup's model from the route's parameters and keeps PopupErrorHandler informed.
 * CreateModel reports the instance as opened, and OnDestroy reports it closed, upon which the
 * handler dismisses the error.
 */
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;

namespace Fieldmark.Client.Ui.Errors;

/// <summary>Finds the words for an error code, and tells when the player has read them.</summary>
public sealed class GenericErrorPopupLocationLoader : BaseScreenLocationLoader<GenericErrorPopupViewModel, GenericErrorPopupModel>
{
    ErrorPopupMapping _errorPopupMapping = null!;
    PopupErrorHandler _handler = null!;

    void Initialise(ErrorPopupMapping errorPopupMapping, PopupErrorHandler handler) =>
        (_errorPopupMapping, _handler) = (errorPopupMapping, handler);

    protected override Task<IObservable<GenericErrorPopupModel>?> CreateModel(Parameters? parameters)
    {
        if (parameters == null || !parameters.TryGetParam<string>("errorCode", out var code))
            throw new InvalidIdClientException(this);
        // Comes after the check for errorCode, so a route without a code isn't reported as opened.
        // The instance given here is the one that Closed will dismiss.
        _handler.Opened(parameters.GetParam<string>("instance"));
        return AtOnce(new GenericErrorPopupModel(_errorPopupMapping.GetErrorPopupForErrorCode(code), Close));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _handler.Closed();
    }
}
