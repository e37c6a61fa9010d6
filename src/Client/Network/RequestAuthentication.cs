/*
 * Holds the signed-in player's tokens in one subject and renews the access token by timer.
 * SetRefreshToken goes through Use, which reads the access token, starts the expiry timer and
 * publishes the pair. When the timer fires, or a caller asks for it, ClearAccessToken publishes
 * the pair without its access token and starts Refresh, whose success leads back into Use. A
 * failure leads to a pause and another attempt, to a report first, or to signing out. Initialise
 * has to run before any of this.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;

namespace Fieldmark.Client.Network;

/// <summary>
/// Replaces the access token well before it expires, and asks for a new one for as long as it takes. A player whose refresh token
/// is refused has to sign in anew.
/// </summary>
public sealed class RequestAuthentication : IRequestAuthentication, IDisposable
{
    /// <summary>
    /// ShortestUse has two roles: the least time before a renewal, and the time for which a fetched
    /// token counts as just renewed.
    /// </summary>
    static readonly TimeSpan ShortestUse = TimeSpan.FromSeconds(45), LongestUse = TimeSpan.FromDays(30);
    static readonly TimeSpan Interval = TimeSpan.FromMilliseconds(250), LongestPause = TimeSpan.FromSeconds(5);

    readonly BehaviorSubject<AuthToken?> _authToken = new(null);
    /// <summary>
    /// Each holds one thing at a time: assigning another, or null, stops the timer or refresh
    /// before it.
    /// </summary>
    readonly SerialDisposable _expiry = new(), _refresh = new();
    /// <summary>
    /// MoveNext comes before Current is read, so the pauses run 0.5, 1, 2 and 4 seconds, then 5
    /// from there on.
    /// </summary>
    readonly ExponentialBackoff _pauses = new(Interval, LongestPause, int.MaxValue);
    /// <summary>
    /// A timestamp, not a date, so setting the clock doesn't disturb it. Null until a refresh has
    /// succeeded.
    /// </summary>
    long? _renewedAt;
    /// <summary>
    /// Only for the log.
    /// </summary>
    TimeSpan? _lastUse;
    ITokenRefresher _tokenRefresher = null!;
    IErrorService _errorService = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    void Initialise(ITokenRefresher tokenRefresher, IErrorService errorService, IGameLogger logger, Runtime runtime) =>
        (_tokenRefresher, _errorService, _logger, _runtime) = (tokenRefresher, errorService, logger, runtime);

    public IObservable<AuthToken?> AuthTokenChanged => _authToken.AsObservable();

    public JwtToken Payload(string token) => JwtToken.Parse(token);

    public void SetRefreshToken(string? refreshToken, string? accessToken)
    {
        if (string.IsNullOrEmpty(refreshToken))
        {
            _logger.Warning("RequestAuthentication: Tried to set an invalid refresh token. Clearing instead...");
            ClearRefreshToken();
            return;
        }
        Use("Refresh", refreshToken, accessToken ?? "");
    }

    public void ClearRefreshToken()
    {
        // Stopped even when nobody is signed in; a refresh still running could otherwise publish
        // tokens again after the sign-out.
        _expiry.Disposable = _refresh.Disposable = null;
        if (_authToken.Value == null)
        {
            _logger.Warning("RequestAuthentication: Tried to clear refresh token but we don't even have an auth token.");
            return;
        }
        _lastUse = null;
        _logger.Info("RequestAuthentication: Clearing refresh token...");
        _authToken.OnNext(null);
        _logger.Info("RequestAuthentication: Refresh token cleared.");
    }

    public void ClearAccessToken()
    {
        if (_authToken.Value is not { } token)
        {
            _logger.Warning("RequestAuthentication: Tried to clear access token but we don't even have an auth token.");
            return;
        }
        // Without one, a new one is already on its way.
        if (token.AccessToken == null)
            return;
        _logger.Info("RequestAuthentication: Clearing access token...");
        _expiry.Disposable = null;
        var waiting = token with { AccessToken = null };
        _authToken.OnNext(waiting);
        _logger.Info("RequestAuthentication: Access token cleared.");
        // Whoever heard of it may have signed somebody else in.
        if (_authToken.Value != waiting)
            return;
        // A backend that refuses each new token at once would otherwise be asked for the next one without end.
        var isJustRenewed = _renewedAt is { } renewed && _runtime.TimeProvider.GetElapsedTime(renewed) < ShortestUse;
        // The pauses start over only when the last token lasted a while. If new tokens are refused
        // at once, the waits grow from 0.5 to 1 to 2 seconds across the renewals.
        if (!isJustRenewed)
            _pauses.Reset();
        _refresh.Disposable = Refresh(token.RefreshToken, isJustRenewed);
    }

    public void Dispose()
    {
        _expiry.Dispose();
        _refresh.Dispose();
    }

    /// <param name="kind">Which of the two tokens is new.</param>
    void Use(string kind, string refreshToken, string accessToken)
    {
        _logger.Info($"RequestAuthentication: Reading {kind.ToLowerInvariant()} token...");
        JwtToken payload;
        try
        {
            payload = Payload(accessToken);
        }
        catch (Exception e)
        {
            // Asking again isn't tried here: an unreadable token signs the player out.
            SignInAgain("The access token can't be read.", e);
            return;
        }
        _logger.Info($"RequestAuthentication: {kind} token read.");
        var lifetime = payload.ValidTo - payload.IssuedAt;
        // Three quarters of the lifetime, within the limits: one hour gives 45 minutes, 60 days
        // are cut from 45 days to 30, and a lifetime of zero or less gives 45 seconds.
        var use = TimeSpan.FromTicks(Math.Clamp((long)(lifetime.Ticks * 0.75), ShortestUse.Ticks, LongestUse.Ticks));
        _logger.Info($"RequestAuthentication: Access token duration: '{lifetime}'");
        _logger.Info(_lastUse is { } last
            ? $"RequestAuthentication: Last refresh duration was: '{last}'"
            : "RequestAuthentication: No last refresh duration...");
        _lastUse = use;
        _logger.Info($"RequestAuthentication: Will refresh in: '{use}'");
        // Stops a refresh that still runs for the tokens being replaced, whose late answer would
        // overwrite these.
        _refresh.Disposable = null;
        // Counted from now: it doesn't matter whether this machine's clock agrees with the backend's.
        _expiry.Disposable = _runtime.After(use, ClearAccessToken);
        _logger.Info($"RequestAuthentication: Setting {kind.ToLowerInvariant()} token...");
        // Published after the timer is set, so that a listener who signs out or clears the token
        // at once also cancels that timer.
        _authToken.OnNext(new AuthToken(payload, refreshToken, accessToken));
        _logger.Info($"RequestAuthentication: {kind} token set.");
    }

    /// <summary>Every call would wait for ever now, so the player has to hear of it.</summary>
    void SignInAgain(string reason, Exception failure)
    {
        // Signed out before the report, so whoever reacts to it finds no tokens left.
        ClearRefreshToken();
        _errorService.ReportException(new ClientException(ErrorCodes.SignInAgain, reason, failure));
    }

    IDisposable Refresh(string refreshToken, bool hasToWait)
    {
        // Holds whatever the refresh is busy with, be it an attempt, a report or a pause, so
        // disposing this one object stops the whole chain.
        var current = new SerialDisposable();
        if (hasToWait)
            Repeat();
        else
            Attempt();
        return current;

        void Attempt()
        {
            _logger.Info("RequestAuthentication: Attempting to refresh access token...");
            var attempt = new SingleAssignmentDisposable();
            // In place before subscribing, because the refresher may fail at once. Failed then
            // puts a pause here, which disposes this attempt; set afterwards, the finished attempt
            // would throw out the pause and end the retries.
            current.Disposable = attempt;
            attempt.Disposable = _tokenRefresher.RefreshToken(refreshToken).Take(1)
                .Subscribe(accessToken =>
                {
                    // Noted before Use publishes the token, since a listener may have it refused
                    // and call ClearAccessToken from within.
                    _renewedAt = _runtime.TimeProvider.GetTimestamp();
                    _logger.Info("RequestAuthentication: Refresh done.");
                    Use("Access", refreshToken, accessToken);
                }, Failed);
        }

        void Failed(Exception failure)
        {
            // Null for anything but a RequestException, which then counts as passing trouble and
            // is tried again after a pause.
            var kind = (failure as RequestException)?.Kind;
            if (kind == FailureKind.SignedOut)
            {
                // The account may be gone, or its key withdrawn: asking again can't help.
                _logger.Error("RequestAuthentication: Refresh failed.");
                if (failure is RequestException { ErrorCode: ErrorCodes.AccountDeleted })
                {
                    _errorService.ReportException(failure);
                    // Looked at after the report, which may have led to a sign-out already;
                    // clearing again would log a warning.
                    if (_authToken.Value != null)
                        ClearRefreshToken();
                }
                else
                    SignInAgain("The refresh token was refused.", failure);
                return;
            }
            if (kind == FailureKind.Refused)
            {
                // The backend answers, so nobody else tells the player why nothing happens.
                var told = new SingleAssignmentDisposable();
                current.Disposable = told;
                // The next attempt waits until the report yields, and then for the usual pause.
                told.Disposable = _errorService.ReportException(failure).Subscribe(_ => Repeat());
                return;
            }
            _logger.Exception(failure);
            Repeat();
        }

        void Repeat()
        {
            // The result can be ignored, as the number of attempts is practically unlimited.
            // Success doesn't reset the pauses; ClearAccessToken decides that.
            _pauses.MoveNext();
            _logger.Warning("RequestAuthentication: Refresh failed. Retrying...");
            current.Disposable = _runtime.After(_pauses.Current, Attempt);
        }
    }
}
