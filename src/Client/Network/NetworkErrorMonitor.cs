using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Errors.Screens;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;

namespace Fieldmark.Client.Network;

/// <summary>
/// Notices when the backend has stopped answering, tells the player, and asks until it answers again. Any answer to any call shows
/// that the line is up.
/// </summary>
public sealed class NetworkErrorMonitor : IDisposable
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(5), PingInterval = TimeSpan.FromSeconds(5),
        ShortestShow = TimeSpan.FromSeconds(0.5);

    readonly BehaviorSubject<bool> _isConnected = new(true);
    readonly SerialDisposable _patience = new(), _pingTimer = new(), _ping = new(), _hiding = new();
    IAuthApi _authApi = null!;
    IRequestSettings _requestSettings = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    NetworkErrorScreenViewModel? _screen;
    int _lastStamp, _retryCount;
    long _shownAt;
    bool _isWaiting;

    void Initialise(
        IAuthApi authApi, IRequestSettings requestSettings, IGameLogger logger, Runtime runtime, NetworkErrorScreenViewModel? screen) =>
        (_authApi, _requestSettings, _logger, _runtime, _screen) = (authApi, requestSettings, logger, runtime, screen);

    /// <summary>Whether the backend answers, as far as anybody knows. Whoever keeps streams open closes and opens them with it.</summary>
    public IObservable<bool> IsConnected => _isConnected.DistinctUntilChanged();

    /// <summary>Whether the last call that was followed has been answered.</summary>
    public bool IsAnswering => !_isWaiting && _isConnected.Value;

    /// <summary>A call waits for its answer from now on.</summary>
    /// <returns>What to <see cref="Withdraw"/> it with.</returns>
    public int TickLastActionTimestamp()
    {
        if (!_isWaiting)
        {
            _isWaiting = true;
            _patience.Disposable = _runtime.After(Patience, NoAnswer);
        }
        return ++_lastStamp;
    }

    /// <summary>The backend has answered.</summary>
    public void ResetLastActionTimestamp()
    {
        _isWaiting = false;
        _patience.Disposable = null;
        if (_isConnected.Value)
            return;
        _pingTimer.Disposable = _ping.Disposable = null;
        var shown = _runtime.TimeProvider.GetElapsedTime(_shownAt);
        if (shown < ShortestShow)
            _hiding.Disposable = _runtime.After(ShortestShow - shown, () => ShowScreen(false));
        else
            ShowScreen(false);
        _isConnected.OnNext(true);
    }

    /// <summary>Nobody waits for this call any more; that says nothing about the line.</summary>
    public void Withdraw(int stamp)
    {
        if (stamp != _lastStamp || !_isConnected.Value)
            return;
        _isWaiting = false;
        _patience.Disposable = null;
    }

    public void Dispose()
    {
        _patience.Dispose();
        _pingTimer.Dispose();
        _ping.Dispose();
        _hiding.Dispose();
    }

    void NoAnswer()
    {
        // A match has a connection of its own, and its own way to tell the player.
        if (_runtime.IsInMatch())
        {
            _patience.Disposable = _runtime.After(Patience, NoAnswer);
            return;
        }
        _logger.Warning("NetworkErrorMonitor: The backend doesn't answer.");
        _shownAt = _runtime.TimeProvider.GetTimestamp();
        _hiding.Disposable = null;
        SetRetryCount(0);
        ShowScreen(true);
        _pingTimer.Disposable = _runtime.After(PingInterval, Reconnect);
        _isConnected.OnNext(false);
    }

    /// <summary>The connection may be dead for ever, while a new one would do. Calls that wait on it are made again there.</summary>
    void Reconnect()
    {
        _requestSettings.Reconnect();
        Ping();
    }

    /// <summary>Goes on after the player was told that it looks bad: the screen should go by itself when the line is back.</summary>
    void Ping()
    {
        SetRetryCount(_retryCount + 1);
        _pingTimer.Disposable = _runtime.After(PingInterval, Ping);
        _ping.Disposable = _authApi.Ping(RequestType.Unauthenticated).Subscribe(static _ => { }, _logger.Exception);
    }

    void Retry()
    {
        Reconnect();
        SetRetryCount(0);
    }

    void SetRetryCount(int count)
    {
        _retryCount = count;
        if (_screen != null)
            _screen.Model = new NetworkErrorScreenModel(count, Retry);
    }

    void ShowScreen(bool active)
    {
        if (_screen != null)
            _screen.Object.Active = active;
    }
}
