using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Core;
using Fieldmark.Client.Errors;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using Games.Corvane.TesselMobilePresentation.Auth.V1;

namespace Fieldmark.Game.App.Start;

/// <summary>
/// Everything between the first picture and the game: what this device remembers, the live files, the player's account, the seasons. A step
/// that fails ends the run with its exception, and another run may begin.
/// </summary>
public sealed class StartSequence : IDisposable
{
    /// <summary>What should open the chosen account as well, so that the player finds it again.</summary>
    enum MissingLink
    {
        None,
        Secret,
        Platform,
    }

    const string LiveFiles = "live files";

    readonly BehaviorSubject<StartState> _state = new(new());
    readonly SerialDisposable _platformLogin = new();
    readonly List<string> _steps = [];
    TaskCompletionSource<Func<Task<MissingLink>>> _choice = new();
    string _step = "";
    float _stepBegins, _stepEnds;
    long _stepStarted;
    bool _hasBegun;

    /// <summary>The player has read that this device isn't known, which is why no account is found.</summary>
    bool _isSecretRefused;

    GameOptions _options = null!;
    ILocalGameDataService _localData = null!;
    IProfileService _profile = null!;
    IAssetDownloadService _assets = null!;
    IFrontendService _frontendService = null!;
    ISeasonsService _seasons = null!;
    IFtueService _ftue = null!;
    IFtueAnalyticsDataService _ftueAnalyticsData = null!;
    IMatchReconnectService _matchReconnect = null!;
    INavigationService _navigation = null!;
    IErrorService _errorService = null!;
    SideServices _sideServices = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    IPlatformLoginService _platform = null!;

    void Initialise(
        GameOptions options, ILocalGameDataService localData, IProfileService profile, IAssetDownloadService assets,
        IFrontendService frontendService, ISeasonsService seasons, IFtueService ftue, IFtueAnalyticsDataService ftueAnalyticsData,
        IMatchReconnectService matchReconnect, INavigationService navigation, IErrorService errorService, SideServices sideServices,
        Runtime runtime, IPlatformLoginService platform, IGameLogger logger)
    {
        (_options, _localData, _profile, _assets, _frontendService, _seasons) =
            (options, localData, profile, assets, frontendService, seasons);
        (_ftue, _ftueAnalyticsData, _matchReconnect, _navigation, _errorService) =
            (ftue, ftueAnalyticsData, matchReconnect, navigation, errorService);
        (_sideServices, _runtime, _platform, _logger) = (sideServices, runtime, platform, logger);
    }

    public IObservable<StartState> State => _state.AsObservable();

    /// <summary>From 0 to 1. Only the live files tell how far they have come; every other step is short.</summary>
    public float Progress => float.Lerp(_stepBegins, _stepEnds, _step == LiveFiles ? _assets.Progress : 0);

    /// <param name="forceAccountPicking">Lets the player choose among the accounts even if none of them is new.</param>
    public async Task Run(bool forceAccountPicking, CancellationToken cancellation)
    {
        _choice = new();
        _steps.Clear();
        _step = "";
        _state.OnNext(new());
        _frontendService.Reset();
        _navigation.DeleteHistoryExceptCurrent();

        Begin("saved data", 0, 0.05f, StatusStrings.DataLoading);
        await _localData.Load().ToTask(cancellation);
        await _ftueAnalyticsData.Load().ToTask(cancellation);
        Begin(LiveFiles, 0.05f, 0.6f, StatusStrings.DownloadingUpdates);
        await CheckLiveFiles().ToTask(cancellation);
        Begin("account", 0.6f, 0.8f, StatusStrings.ProfileLoggingIn);
        var missing = await SignIn(forceAccountPicking, cancellation);
        if (missing == MissingLink.Secret)
            await _profile.LinkSecret().ToTask(cancellation);
        else if (missing == MissingLink.Platform && _platform.IdToken != null)
            await _profile.LinkPlatform().ToTask(cancellation);
        Change(state => state with { IsSignedIn = true });
        _sideServices.SetUp(await _profile.PlayerId.FirstAsync());

        Begin("player", 0.8f, 1, null);
        await _seasons.HasLoaded.FirstAsync(hasLoaded => hasLoaded).ToTask(cancellation);
        if (await _seasons.ActiveOrPreviousSeason.FirstAsync() == null)
            throw new ClientException("generic_maintenance_mode", "invalid active or previous season");
        Begin("", 1, 1, StatusStrings.Loading);
        _logger.Info($"The player is in the game: {string.Join(", ", _steps)}");
        _matchReconnect.ReconnectToMatch();
    }

    public void ShowAccounts(bool show) => Change(state => state with { ShowAccountOptions = show });

    public void ChooseNewAccount() => _choice.TrySetResult(async () =>
    {
        _hasBegun = true;
        if (await FindMadeMeanwhile() is not { } account)
            return await BeginNewAccount();
        _profile.SetRefreshToken(account);
        return MissingLink.None;
    });

    public void ChooseDeviceAccount(RefreshTokens account) => _choice.TrySetResult(() =>
    {
        _profile.SetRefreshToken(account);
        return Task.FromResult(Find(_state.Value.PlatformAccounts, account.UserId()) == null ? MissingLink.Platform : MissingLink.None);
    });

    public void ChoosePlatformAccount(RefreshTokens account) => _choice.TrySetResult(() =>
    {
        var same = Find(_state.Value.DeviceAccounts, account.UserId());
        _profile.SetRefreshToken(same ?? account);
        return Task.FromResult(same == null ? MissingLink.Secret : MissingLink.None);
    });

    /// <summary>Signs the player in with the platform, or out of it.</summary>
    public void PressPlatformButton()
    {
        if (_platform.IdToken != null)
        {
            _platformLogin.Disposable = null;
            _platform.Logout();
            _localData.AutoLoginToPlatform = false;
            Change(state => state with { PlatformAccounts = [] });
            return;
        }
        _platform.Login(silent: false);
        _platformLogin.Disposable = _platform.LoggedIn
            .Where(isLoggedIn => isLoggedIn)
            .Do(_ => _localData.AutoLoginToPlatform = true)
            .Select(_ => PlatformAccounts().UseErrorService(_errorService, retry: false))
            .Switch()
            .Subscribe(accounts =>
            {
                if (accounts.Length > 0)
                    Change(state => state with { PlatformAccounts = accounts, ShowAccountOptions = true });
                else if (_state.Value.DeviceAccounts.Count > 0)
                    ShowPlatformIsNew(true);
                else
                    ChooseNewAccount();
            });
    }

    /// <summary>Tells the player that the platform opens no account yet, although this device does.</summary>
    public void ShowPlatformIsNew(bool show) => Change(state => state with { IsPlatformNew = show });

    public void Dispose() => _platformLogin.Dispose();

    async Task<MissingLink> SignIn(bool forceAccountPicking, CancellationToken cancellation)
    {
        // Signing in makes all accounts known, so what was known before is asked first.
        var known = _localData.GetUserIds().ToHashSet();
        var preferred = _localData.GetPreferredUserId();
        // They may all be on another backend.
        var hasBeenHere = (await _localData.OnChanged.FirstAsync())!.OwnProfiles.Any();
        IReadOnlyList<RefreshTokens> own = await OrNone(_profile.Login())
            .Do(static _ => { }, refusal => _isSecretRefused |= refusal is RequestException { ErrorCode: ErrorCodes.InvalidAuthSecret })
            .ToTask(cancellation),
            ofPlatform = await SignInWithPlatform(cancellation);

        // An account that is locked in now has to be news when its key is back, or it would never be offered again.
        if (_localData.HasLockedSecrets)
            foreach (var missed in known.Where(userId => Find(own.Concat(ofPlatform), userId) == null))
                _localData.RemoveUserId(missed);
        var account = preferred != null ? Find(own, preferred) ?? Find(ofPlatform, preferred)
            : own.Count == 1 && ofPlatform.Count == 0 ? own[0]
            : null;
        if (preferred == null && account?.UserId() is { } only)
            known.Add(only);
        var hasNews = own.Concat(ofPlatform)
            .Any(candidate => forceAccountPicking || (candidate.UserId() is { } userId && !known.Contains(userId)));
        if (account != null && !hasNews)
        {
            _profile.SetRefreshToken(account);
            return own.Contains(account) ? MissingLink.None : MissingLink.Secret;
        }

        if (hasBeenHere && !_isSecretRefused && known.Count > 0 && !_localData.HasLockedSecrets && own.Count + ofPlatform.Count == 0)
            await _errorService.ReportException(new ClientException(
                _options.OwnCluster == null ? "account_missing" : "players_lost", "The backend doesn't know the accounts of this device."));
        Change(state => state with
        {
            DeviceAccounts = own, PlatformAccounts = ofPlatform, KnownUserIds = known, AccountRequired = true,
            ShowAccountOptions = hasNews || ofPlatform.Count > 0,
        });
        // Who has pressed the button once need not do so again because the line broke. Nobody has made an account since the login above.
        if ((_options.BeginAtOnce || _hasBegun) && !_state.Value.HasAccounts)
            _choice.TrySetResult(BeginNewAccount);
        var choose = await _choice.Task.WaitAsync(cancellation);
        Change(state => state with { AccountRequired = false });
        return await choose();
    }

    async Task<MissingLink> BeginNewAccount()
    {
        await _profile.CreateAccount();
        _ftue.SendFtueStageCompleteEvent("new_player");
        return MissingLink.Platform;
    }

    /// <summary>
    /// An account that this start hasn't offered: a second game on the same folder may have begun while the player was looking at this one.
    /// </summary>
    async Task<RefreshTokens?> FindMadeMeanwhile()
    {
        await _localData.TakeInSecrets();
        var (offered, own) = (_state.Value, await OrNone(_profile.Login()));
        return own.FirstOrDefault(account => Find(offered.DeviceAccounts.Concat(offered.PlatformAccounts), account.UserId()) == null);
    }

    async Task<RefreshTokens[]> SignInWithPlatform(CancellationToken cancellation)
    {
        if (!_localData.AutoLoginToPlatform || !_platform.Available)
            return [];
        if (_platform.IdToken == null)
        {
            _platform.Login(silent: true);
            await _runtime.Frames.Until(() => !_platform.AwaitingLogin, cancellation);
        }
        return await PlatformAccounts().ToTask(cancellation);
    }

    IObservable<RefreshTokens[]> PlatformAccounts() =>
        OrNone(_profile.PlatformLogin()).Catch((InvalidRefreshToken _) => Observable.Return<RefreshTokens[]>([]));

    /// <summary>Nobody has to have an account.</summary>
    static IObservable<RefreshTokens[]> OrNone(IObservable<RefreshTokens[]> login) => login.Catch((RequestException refusal) =>
        refusal.ErrorCode is ErrorCodes.ConnectionNotFound or ErrorCodes.InvalidIdToken
            ? Observable.Return<RefreshTokens[]>([])
            : Observable.Throw<RefreshTokens[]>(refusal));

    static RefreshTokens? Find(IEnumerable<RefreshTokens> accounts, string? userId) =>
        accounts.FirstOrDefault(account => account.UserId() == userId);

    /// <summary>Without the server's list nobody knows what is required, and that has to be said in words.</summary>
    IObservable<System.Reactive.Unit> CheckLiveFiles() => _assets.CheckForRequiredUpdates().Catch((Exception e) =>
        Observable.Throw<System.Reactive.Unit>(e as ClientException
            ?? new ClientException(ErrorCodes.RequiredDataFailed, "The list of live files can't be had.", e)));

    void Change(Func<StartState, StartState> change) => _state.OnNext(change(_state.Value));

    /// <summary>Ends the step before; how long each took goes into the log.</summary>
    void Begin(string step, float progress, float end, LocalizedString? status)
    {
        if (_step.Length > 0)
            _steps.Add($"{_step} {_runtime.TimeProvider.GetElapsedTime(_stepStarted).TotalMilliseconds:0} ms");
        (_step, _stepBegins, _stepEnds, _stepStarted) = (step, progress, end, _runtime.TimeProvider.GetTimestamp());
        if (status is { } text)
            Change(state => state with { StatusText = text });
    }
}
