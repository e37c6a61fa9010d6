using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.Platform;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Services;
using Games.Corvane.TesselMobilePresentation.Auth.V1;

namespace Fieldmark.Game.App.Start;

/// <summary>Shows how the start goes on, and lets it begin anew whenever something has failed and the player has read what.</summary>
public sealed class InitScreenLocationLoader : BaseScreenLocationLoader<InitScreenViewModel, InitScreenModel>
{
    const double PauseBetweenPings = 0.25;

    readonly Dictionary<string, Task<UserPreviewInfo>> _previews = [];
    StartSequence _start = null!;
    IProfileService _profile = null!;
    IMusicService _music = null!;
    IAuthApi _authApi = null!;
    ISceneNavigator _navigator = null!;
    IGameLogger _logger = null!;
    IPlatformLoginService _platform = null!;
    IAppTrackingService _appTracking = null!;
    bool _isRunning, _forceAccountPicking;

    void Initialise(
        StartSequence start, IProfileService profile, IMusicService music, IAuthApi authApi, ISceneNavigator navigator, IGameLogger logger,
        IPlatformLoginService platform, IAppTrackingService appTracking)
    {
        (_start, _profile, _music, _authApi, _navigator, _logger) = (start, profile, music, authApi, navigator, logger);
        (_platform, _appTracking) = (platform, appTracking);
    }

    protected override Task<IObservable<InitScreenModel>?> CreateModel(Parameters? parameters)
    {
        _forceAccountPicking = parameters?.GetParam<bool>("forceAccountPicking") == true;
        _music.StartMenuMusic();
        return AtOnce(_start.State.CombineLatest(_platform.LoggedIn, ModelOf));
    }

    protected override Task AfterLoad(Parameters? parameters)
    {
        // A popup that closes over this screen loads it anew, but the start goes on.
        if (!_isRunning)
            Start(_forceAccountPicking);
        return Task.CompletedTask;
    }

    protected override void Update() => ViewModel.Progress = _start.Progress;

    async void Start(bool forceAccountPicking)
    {
        _isRunning = true;
        var mayBeOfLine = true;
        while (true)
            try
            {
                await _start.Run(forceAccountPicking, Destroyed);
                break;
            }
            catch (Exception) when (IsDestroyed)
            {
                break;
            }
            catch (Exception e)
            {
                try
                {
                    mayBeOfLine = await Recover(e, mayBeOfLine);
                }
                catch (OperationCanceledException)
                {
                    break;
                }
            }
        _isRunning = false;
    }

    /// <summary>
    /// Ends when another attempt makes sense: for a lost connection as soon as the backend answers, for everything else once the player
    /// has dismissed the error. A backend that answers and still can't do its part counts as an error the second time.
    /// </summary>
    /// <returns>Whether the next failure may be one of the line.</returns>
    async Task<bool> Recover(Exception failure, bool mayBeOfLine)
    {
        var code = ErrorDisplay.FromException(failure).Code;
        var isUnanswered = code is ErrorCodes.NetworkError or ErrorCodes.RequestTimedOut;
        var isOfLine = isUnanswered || code == ErrorCodes.RequiredDataFailed;
        if (isOfLine && mayBeOfLine)
        {
            _logger.Exception(failure);
            if (await WaitForBackend() is not { } refusal)
                return false;
            failure = refusal;
        }
        else if (isUnanswered)
            failure = new ClientException(ErrorCodes.SignInTimedOut, "A part of the backend can't be reached.", failure);
        await ErrorService.ReportException(failure).ToTask(Destroyed);
        // Whoever showed the error may be on the way to a new start already.
        await _navigator.IsBusy.FirstAsync(isBusy => !isBusy).ToTask(Destroyed);
        return true;
    }

    /// <summary>
    /// Ends when the backend answers, with its refusal if that is one: it may be under maintenance. Whoever follows the connection tells
    /// the player meanwhile, since this call waits for its answer like any other.
    /// </summary>
    async Task<Exception?> WaitForBackend()
    {
        while (true)
            try
            {
                await _authApi.Ping(RequestType.Unauthenticated).ToTask(Destroyed);
                return null;
            }
            catch (Exception e) when (e is RequestException or ClientException or TimeoutException)
            {
                if (ErrorDisplay.FromException(e).Code is not (ErrorCodes.NetworkError or ErrorCodes.RequestTimedOut))
                    return e;
                await Runtime.Frames.Delay(PauseBetweenPings, Destroyed);
            }
    }

    InitScreenModel ModelOf(StartState state, bool isLoggedInToPlatform) => new()
    {
        BuildInfoString = StartFrame.VersionOf(Runtime),
        StatusText = state.StatusText,
        AccountRequired = state.AccountRequired,
        AccountsAvailable = state.HasAccounts,
        AccountPickerModel = state is { AccountRequired: true, ShowAccountOptions: true, HasAccounts: true } ? PickerOf(state) : null,
        AdTrackingRequired = state.IsSignedIn && _appTracking.GetTrackingAuthorizationStatus() == TrackingAuthorizationStatus.NotDetermined,
        PlatformLoginButtonModel = _platform.Available
            ? new(_platform.GetName(), _platform.GetPlatformIcon(), isLoggedInToPlatform, Connected: true, _start.PressPlatformButton)
            : null,
        OnSelectAccountClicked = () => _start.ShowAccounts(true),
        OnNewAccountClicked = _start.ChooseNewAccount,
        OnPlatformIsNewDismissed = state.IsPlatformNew ? () => _start.ShowPlatformIsNew(false) : null,
    };

    AccountPickerModel PickerOf(StartState state)
    {
        return new(
            List(state.DeviceAccounts, _start.ChooseDeviceAccount), List(state.PlatformAccounts, _start.ChoosePlatformAccount),
            () => _start.ShowAccounts(false));

        AccountOptionContainerModel? List(IReadOnlyList<RefreshTokens> accounts, Action<RefreshTokens> choose) =>
            accounts.Count == 0 ? null : new()
            {
                Models = [.. accounts.Select(account =>
                    OptionOf(account, !state.KnownUserIds.Contains(account.UserId() ?? ""), () => choose(account)))],
            };
    }

    AccountOptionModel OptionOf(RefreshTokens account, bool isNew, Action choose)
    {
        var userId = account.UserId() ?? "";
        var option = new AccountOptionModel(isNew, userId, choose);
        // Answered once, however often the list is built anew.
        if (!_previews.TryGetValue(userId, out var preview) || preview.IsFaulted)
            _previews[userId] = preview = _profile.GetPreviewInfoForUser(account);
        return preview.IsCompletedSuccessfully ? Describe(preview.Result) : option with
        {
            Observable = preview.ToObservable().ObserveOn(Runtime.MainThread).Select(Describe).Catch((Exception e) =>
            {
                _logger.Exception(e);
                return Observable.Empty<AccountOptionModel>();
            }),
        };

        AccountOptionModel Describe(UserPreviewInfo info) =>
            option with { Name = info.DisplayName, CreatedAtTime = Local(info.CreatedAt), LastUsedTime = Local(info.LoggedInAt) };
    }

    DateTime? Local(DateTime? time) => time is { } utc ? Runtime.TimeProvider.ToLocalTime(utc) : null;
}
