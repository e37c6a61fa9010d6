/*
 * Runs sign-ins with the platform one at a time and publishes the outcome through LoggedIn. Login
 * checks whether an attempt is allowed and marks it as running, then Authenticate waits for the
 * platform, clears the mark and publishes. Callers get no result back: refusals are thrown by
 * Login, while failures of the attempt itself go to the error service. Silent attempts are counted
 * in the local data until one succeeds.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Errors;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Services;

namespace Fieldmark.Client.Platform.SignIn;

/// <summary>
/// Signs the player in with the platform. Where that needs the player, it is only tried a few times without being asked for.
/// </summary>
public sealed class PlatformLoginService : IPlatformLoginService
{
    /// <summary>The start of the game waits for a silent attempt.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    /// <summary>
    /// Gives new subscribers the latest state at once, beginning with signed out.
    /// </summary>
    readonly BehaviorSubject<bool> _loggedIn = new(false);
    IGamesPlatform _platform = null!;
    PlatformOptions _options = null!;
    ILocalGameDataService _localData = null!;
    IErrorService _errorService = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    void Initialise(
        IGamesPlatform platform, PlatformOptions options, ILocalGameDataService localData, IErrorService errorService, IGameLogger logger,
        Runtime runtime) =>
        (_platform, _options, _localData, _errorService, _logger, _runtime) =
            (platform, options, localData, errorService, logger, runtime);

    public string ID => _platform.Id;

    public bool Available => _platform.IsAvailable;

    public bool CanLogout => Available;

    public IObservable<bool> LoggedIn => _loggedIn.AsObservable();

    public bool AwaitingLogin { get; private set; }

    /// <summary>
    /// Read from the platform each time, and what Login and Logout go by, rather than the last
    /// published state.
    /// </summary>
    public AccountToken? IdToken => _platform.IdToken is { } token ? new AccountToken(ID, token) : null;

    public LocalizedString GetName() => _platform.Name;

    public string GetPlatformIcon() => _platform.Icon;

    public void Login(bool silent)
    {
        // With a limit of 3, silent attempts run at counts 0, 1 and 2 and are skipped from 3 on. A
        // player who asks is not limited.
        if (!Available || (silent && _localData.PlatformLoginsShown >= _options.LoginAttemptLimit))
            return;
        if (AwaitingLogin)
            throw new PlatformLoginInProgress();
        if (IdToken != null)
            throw new PlatformLoginAlreadyAuthenticated();
        AwaitingLogin = true;
        // Counted before the outcome is known, so an attempt that is cut short counts as well.
        if (silent)
            _localData.PlatformLoginsShown++;
        Authenticate(silent);
    }

    public void Logout()
    {
        if (IdToken == null)
            return;
        _platform.SignOut();
        _loggedIn.OnNext(false);
    }

    /// <summary>
    /// Nobody can await this, so exceptions of the platform have to be caught here.
    /// </summary>
    async void Authenticate(bool silent)
    {
        // Remains the status when a silent attempt throws or takes too long, which keeps that
        // failure from being reported to the player.
        var status = SignInStatus.UiSignInRequired;
        try
        {
            var answer = _platform.Authenticate(!silent);
            // Running out of patience throws and ends only the waiting, not the platform's own
            // attempt. An interactive sign-in may take as long as the player needs.
            status = await (silent ? answer.WaitAsync(Patience, _runtime.TimeProvider) : answer);
        }
        catch (Exception e)
        {
            _logger.Error($"The platform can't sign anybody in: {e.Message}");
            if (!silent)
                status = SignInStatus.InternalError;
        }
        // Cleared before the outcome is published, so that a subscriber who calls Login again is
        // not told that one is in progress.
        AwaitingLogin = false;
        _loggedIn.OnNext(status == SignInStatus.Success);
        // Success gives the silent attempts a fresh start. A status without an error of its own,
        // such as NetworkError, is reported as unknown together with its name.
        if (status == SignInStatus.Success)
            _localData.PlatformLoginsShown = 0;
        else if (status != SignInStatus.UiSignInRequired)
            _ = _errorService.ReportException(status switch
            {
                SignInStatus.DeveloperError => new PlatformLoginDeveloperError(),
                SignInStatus.Canceled => new PlatformLoginCancelled(),
                SignInStatus.Failed => new PlatformLoginFailed(),
                _ => new PlatformLoginUnknownException(status),
            });
    }
}
