/*
 * Turns an error into the model of the full-screen error view and wires its buttons. ShowException
 * looks the code up in the table, counts it if a match is running, and either declines with false
 * or fills the screen and shows it. From there the player leaves by Dismiss, which ends one error,
 * or by StartAgain, which reloads the game and ends them all. Initialise must have run first,
 * since the other methods use the fields it sets.
 */
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Client.Ui.Errors;

/// <summary>Shows errors on the whole screen. Those of the connection it leaves to <see cref="NetworkErrorMonitor"/>.</summary>
public sealed class GenericErrorHandler : IErrorHandler
{
    ErrorScreenViewModel _screen = null!;
    ErrorCodeMapping _errorCodeMapping = null!;
    IErrorService _errorService = null!;
    IRequestAuthentication _requestAuthentication = null!;
    INavigationService _navigationService = null!;
    IMatchService _matchService = null!;
    IStoreService _storeService = null!;
    IProfileService _profile = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    string? _communityUrl;

    void Initialise(
        ErrorScreenViewModel screen, ErrorCodeMapping errorCodeMapping, IErrorService errorService,
        IRequestAuthentication requestAuthentication, INavigationService navigationService, IMatchService matchService,
        IStoreService storeService, IProfileService profile, IConfigService configService, IGameLogger logger, Runtime runtime)
    {
        _profile = profile;
        (_screen, _errorCodeMapping, _errorService, _requestAuthentication) =
            (screen, errorCodeMapping, errorService, requestAuthentication);
        (_navigationService, _matchService, _storeService, _logger, _runtime) =
            (navigationService, matchService, storeService, logger, runtime);
        // The address is null until the configuration delivers one. ShowException reads it when it
        // builds a model, so a later value reaches the next error's button and not the one on
        // screen.
        configService.GetConfig("/communityUrl", typeof(string)).Subscribe(url => _communityUrl = (string?)url);
    }

    /// <summary>
    /// Returns true when the screen has been shown and false when this handler leaves the error
    /// alone. The choices below go by info.ErrorCode from the table, while the screen gets the code
    /// as it came in.
    /// </summary>
    public bool ShowException(ErrorDisplay errorDisplay)
    {
        var (instance, code, description, _) = errorDisplay;
        _logger.Info($"GenericErrorHandler: ShowException: InstanceId=\"{instance}\" ErrorCode=\"{code}\" Description=\"({description})\"");
        var info = _errorCodeMapping.GetErrorInfoForErrorCode(code);
        var isNetworkError = info.ErrorCode == ErrorCodes.NetworkError;
        // Counting comes before the early return, so that connection errors are counted for the
        // match although no screen is shown for them here.
        if (_runtime.IsInMatch())
        {
            if (isNetworkError)
                _matchService.AddNetworkErrorCount();
            else
                _matchService.AddOtherErrorCount();
        }
        var isDeleted = info.ErrorCode == ErrorCodes.AccountDeleted;
        // An account that is reported as deleted while the profile is deleting it is the expected
        // outcome, so it brings up no screen.
        if (isNetworkError || (isDeleted && _profile.IsDeleting))
            return false;

        var isMaintenance = info.ErrorCode is ErrorCodes.Maintenance or ErrorCodes.SeasonTransition;
        // These errors can't just be closed: their dismiss button runs StartAgain. With any other
        // code it dismisses this one instance.
        var startsAgain = isMaintenance || isDeleted || info.ErrorCode == ErrorCodes.SignInAgain;
        _screen.Model = new ErrorScreenModel(instance, code, info.Title, info.Description)
        {
            IsMaintenanceMode = isMaintenance,
            IsVersionError = info.ErrorCode == ErrorCodes.ClientVersion,
            StartsAgain = startsAgain,
            TriesAgain = info.ErrorCode is ErrorCodes.FolderNotWritable or ErrorCodes.BackendSilent or ErrorCodes.BackendUnknown
                or ErrorCodes.BackendChanged or ErrorCodes.BackendOutdated or ErrorCodes.OtherGameHangs or ErrorCodes.LoopbackMissing
                or ErrorCodes.DateWrong or ErrorCodes.RequiredDataFailed,
            OnUpdateAppClicked = Opening(_storeService.GetMarketplaceUrl()),
            OnCommunityClicked = Opening(_communityUrl),
            OnDismissClicked = startsAgain ? StartAgain : () => Dismiss(instance),
        };
        _screen.Object.Active = true;
        // With the refresh token gone, the restart after maintenance can't go on with the old one.
        if (isMaintenance)
            _requestAuthentication.ClearRefreshToken();
        return true;
    }

    /// <summary>
    /// No address gives no action, so the model carries null instead of a button action that would
    /// open nothing.
    /// </summary>
    Action? Opening(string? url) => string.IsNullOrEmpty(url) ? null : () => _runtime.Device.OpenUrl(url);

    void Dismiss(string instance)
    {
        // The screen stays up when the service answers false, so hiding depends on the result and
        // not on the press.
        if (_errorService.DismissError(instance, 0))
            _screen.Object.Active = false;
    }

    /// <summary>
    /// Hides the screen without asking the service, then goes to "/init" with forceReload and drops
    /// every error, not only the one shown.
    /// </summary>
    void StartAgain()
    {
        _screen.Object.Active = false;
        _navigationService.PushState("/init", new Parameters { { "forceReload", true } });
        _errorService.DismissAllErrors();
    }
}
