using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using InfoLink = Games.Corvane.TesselMobilePresentation.V1.InfoLink;

namespace Fieldmark.Client.PlayerState.Account;

/// <summary>
/// Turns the secret that this device keeps into a signed-in player. The backend gives out the secret, and it may open several accounts;
/// the tokens of the present one live in <see cref="IRequestAuthentication"/>.
/// </summary>
public sealed class ProfileService : IProfileService, IDisposable
{
    readonly BehaviorSubject<string> _playerId = new(""), _helpdeskAuthToken = new("");
    readonly BehaviorSubject<PlayerProfile> _profile = new(new());
    readonly BehaviorSubject<InfoLink[]> _links = new([]);
    readonly CompositeDisposable _disposables = [];
    readonly Dictionary<string, string> _secretOfAccount = [];
    Task _deletion = Task.CompletedTask;
    IEnumerable<IPlayerMemory> _memories = null!;
    IRequestAuthentication _authentication = null!;
    IProfileApi _profileApi = null!;
    ILocalGameDataService _localData = null!;
    IErrorService _errorService = null!;
    IAuthApi _authApi = null!;
    IValueTrackerService _valueTrackers = null!;
    IFtueService _ftue = null!;
    IPlatformLoginService _platform = null!;
    IAnalyticsService _analytics = null!;
    INotificationsService _notifications = null!;

    void Initialise(
        IFrontendService frontendService, IRequestAuthentication authentication, IProfileApi profileApi, ILocalGameDataService localData,
        IErrorService errorService, IAuthApi authApi, IValueTrackerService valueTrackers, IFtueService ftue, IPlatformLoginService platform,
        IAnalyticsService analytics, INotificationsService notifications, IEnumerable<IPlayerMemory> memories)
    {
        (_notifications, _memories) = (notifications, memories);
        (_authentication, _profileApi, _localData, _errorService, _authApi) =
            (authentication, profileApi, localData, errorService, authApi);
        (_valueTrackers, _ftue, _platform, _analytics) = (valueTrackers, ftue, platform, analytics);
        _disposables.Add(frontendService.OnProfileChanged.Subscribe(profile => _profile.OnNext(profile ?? new())));
        // He stays the same while his access token is renewed.
        _disposables.Add(authentication.AuthTokenChanged.Select(token => token?.JwtToken.Subject ?? "").DistinctUntilChanged()
            .Subscribe(_playerId.OnNext));
        _disposables.Add(frontendService.OnAccountConnectionsChanged.Subscribe(links => _links.OnNext(links ?? [])));
        // Another game has deleted the account.
        _disposables.Add(errorService.ReportedError
            .Where(error => error.Code == ErrorCodes.AccountDeleted && !IsDeleting && _playerId.Value.Length > 0)
            .Subscribe(_ => SignedOutOf(_playerId.Value)));

        async void SignedOutOf(string player)
        {
            _authentication.ClearRefreshToken();
            await Forget(player);
        }
    }

    public bool IsDeleting => !_deletion.IsCompleted;

    public IObservable<string> PlayerId => _playerId.AsObservable();

    public IObservable<PlayerProfile> PlayerProfile => _profile.AsObservable();

    public IObservable<string> HelpdeskAuthToken => _helpdeskAuthToken.AsObservable();

    public IObservable<Unit> SetDisplayName(string playerName) => Observable.Defer(() => playerName == _profile.Value.DisplayName
        ? Observable.Empty<Unit>()
        : _profileApi.SetDisplayName(playerName).UseErrorService(_errorService, retry: false)
            .Do(_ => _valueTrackers.ChangeValue("nameChangeComplete", 1)));

    public IObservable<Unit> CreateAccount(string authSecret) => _authApi.CreateAccount(authSecret).Select(answer =>
    {
        SetRefreshToken(
            new() { RefreshToken = answer.RefreshToken, AccessToken = answer.AccessToken, HelpshiftAuthToken = answer.HelpshiftAuthToken });
        return Unit.Default;
    });

    public IObservable<Unit> CreateAccount() =>
        Observable.FromAsync(async () => await CreateAccount(await DeviceSecret("when creating account")));

    // Whoever asks again while the answer is awaited waits for the same deletion.
    public IObservable<Unit> DeleteAccount() =>
        Observable.FromAsync(() => _deletion = _deletion.IsCompleted ? Delete() : _deletion).ToRpcObservable();

    public IObservable<RefreshTokens[]> Login(string authSecret) =>
        _authApi.Login(authSecret).Select(answer => Remember([.. answer.RefreshTokens]));

    public IObservable<RefreshTokens[]> Login() => Observable.FromAsync(async () =>
    {
        var first = await DeviceSecret("when logging in");
        // The device may have several: from a time when their key was out of reach, from a second game, from another backend.
        var accounts = new List<RefreshTokens>();
        Exception? refusal = null;
        foreach (var secret in (await _localData.OnChanged.FirstAsync())!.OwnProfiles.Prepend(first).Distinct().ToArray())
            try
            {
                foreach (var account in await Login(secret))
                    if (accounts.TrueForAll(known => known.UserId() != account.UserId()))
                    {
                        accounts.Add(account);
                        _secretOfAccount[account.UserId() ?? ""] = secret;
                    }
            }
            catch (Exception e) when (e is InvalidRefreshToken
                or RequestException { ErrorCode: ErrorCodes.ConnectionNotFound or ErrorCodes.InvalidAuthSecret })
            {
                refusal ??= e;
            }
        if (accounts.Count > 0)
            return accounts.ToArray();
        // No backend would have given it out, so it never opens anything. The next attempt has a new one.
        if (refusal is RequestException { ErrorCode: ErrorCodes.InvalidAuthSecret })
            await NewSecret();
        throw refusal!;
    });

    public IObservable<RefreshTokens[]> PlatformLogin() => Observable.Defer(() => _platform.IdToken is { } identity
        ? _authApi.LoginWithOIDC(identity.Token).Select(answer => Remember([.. answer.RefreshTokens]))
        : Observable.Return<RefreshTokens[]>([]));

    public IObservable<RefreshTokens[]> GetUsersForLink() => Observable.Defer(() => _platform.IdToken is { } identity
        ? _authApi.LoginWithOIDC(identity.Token).Select(answer => answer.RefreshTokens.ToArray())
        : Observable.Return<RefreshTokens[]>([]));

    public IObservable<Unit> LinkPlatform() => GetUsersForLink().SelectMany(accounts =>
        _platform.IdToken is { } identity && !accounts.Any(account => account.UserId() == _playerId.Value)
            ? _authApi.CreateLinkWithOIDC(identity.Token)
            : Observable.Return(Unit.Default));

    public IObservable<Unit> UnlinkPlatform() => Observable.Defer(() =>
        _links.Value.Select(link => PlatformLoginUtils.GetAuthKey(link.AuthKey)).Where(key => key.ProviderId == _platform.ID)
            .Select(key => _authApi.DeleteLink(key.Value)).Merge().LastOrDefaultAsync());

    public IObservable<Unit> LinkSecret() =>
        Observable.FromAsync(async () => await _authApi.CreateLinkWithSecret(await DeviceSecret("when linking account to auth secret")));

    public async Task<UserPreviewInfo> GetPreviewInfoForUser(RefreshTokens refreshTokens)
    {
        var answer = await _authApi.GetLinksForUser(refreshTokens.AccessToken);
        return new(
            answer.DisplayName,
            answer.InfoLinks.Min(link => link.CreatedAt?.ToDateTime()),
            answer.InfoLinks.Max(link => link.LoggedInAt?.ToDateTime()));
    }

    public IObservable<bool> IsConnectedToAccount() => _links.Select(links => links.Any(IsOfPlatform));

    public void SetRefreshToken(RefreshTokens? token)
    {
        if (string.IsNullOrEmpty(token?.RefreshToken))
            throw new InvalidRefreshToken("invalid refresh token");
        _authentication.SetRefreshToken(token.RefreshToken, token.AccessToken);
        _helpdeskAuthToken.OnNext(token.HelpshiftAuthToken);
        _localData.PreferUserId(token.UserId());
        if (_secretOfAccount.TryGetValue(token.UserId() ?? "", out var secret))
            _localData.PreferSecret(secret);
    }

    public void Dispose() => _disposables.Dispose();

    async Task Delete()
    {
        _analytics.SendEvent("account_deleted");
        var player = _playerId.Value;
        try
        {
            await _authApi.DeleteAccount();
        }
        catch (Exception) when (_playerId.Value != player)
        {
            // If the answer was lost, another call may have learnt first that the account is gone, and signed the player out.
            if ((await _localData.OnChanged.FirstAsync())?.OwnProfiles.FirstOrDefault() is not { } secret || await OpensAnAccount(secret))
                throw;
        }
        _authentication.ClearRefreshToken();
        if ((await _localData.OnChanged.FirstAsync())?.OwnProfiles.FirstOrDefault() is { } used && !await OpensAnAccount(used))
            _localData.RemoveSecret(used);
        await Forget(player);
    }

    /// <summary>Leaves nothing on this device of a player whose account is gone, but all secrets: they may open others.</summary>
    async Task Forget(string player)
    {
        foreach (var memory in _memories)
            memory.Forget(player);
        _notifications.CancelAllNotifications();
        var record = await _localData.OnChanged.FirstAsync() ?? new();
        // They are back in the record before it is written: at no moment the file is without them.
        var deletion = _localData.DeleteLocalGameData();
        foreach (var secret in Enumerable.Reverse(record.Profiles))
            _localData.AddSecret(secret, record.ClusterOf(secret));
        // The account is gone whatever the disk says, and the player has to get on. Each record tries again by itself.
        foreach (var written in (IObservable<Unit>[])[deletion, _valueTrackers.DeleteValueTrackers(), _ftue.DeleteFtue()])
            await written.Catch(Observable.Return(Unit.Default));
    }

    bool IsOfPlatform(InfoLink link) => link.AuthKey.StartsWith(_platform.ID + ":", StringComparison.Ordinal);

    /// <summary>Puts the accounts of a sign-in among those that this device knows.</summary>
    RefreshTokens[] Remember(RefreshTokens[] accounts)
    {
        if (accounts.Length == 0)
            throw new InvalidRefreshToken("invalid refresh token when logging in");
        foreach (var account in accounts)
            if (account.UserId() is { } userId)
                _localData.AddUserId(userId);
        return accounts;
    }

    /// <summary>The secret that this device uses, once it is known for which backend. A new device asks for one.</summary>
    async Task<string> DeviceSecret(string purpose)
    {
        var record = await _localData.OnChanged.FirstAsync(record => !string.IsNullOrEmpty(record?.Cluster));
        var secret = record!.OwnProfiles.FirstOrDefault() is { Length: > 0 } known ? known : await NewSecret();
        return secret.Length > 0 ? secret : throw new InvalidAuthSecret($"invalid auth secret {purpose}");
    }

    /// <summary>The secret is on the disk before anything depends on it: whoever loses it loses the account.</summary>
    async Task<string> NewSecret()
    {
        var secret = (await _authApi.CreateAuthSecret()).AuthSecret;
        if (secret.Length == 0)
            return secret;
        _localData.AddSecret(secret);
        // A disk that takes nothing keeps nobody from playing; the record tries again, and tells the player.
        await _localData.Save().Catch((Exception _) => Observable.Return(Unit.Default));
        return secret;
    }

    /// <summary>Whether the secret still opens something. As long as that isn't certain, it may.</summary>
    async Task<bool> OpensAnAccount(string secret)
    {
        try
        {
            return (await _authApi.Login(secret)).RefreshTokens.Count > 0;
        }
        catch (RequestException refusal)
        {
            return refusal.ErrorCode is not (ErrorCodes.ConnectionNotFound or ErrorCodes.InvalidAuthSecret);
        }
        catch (Exception)
        {
            return true;
        }
    }
}
