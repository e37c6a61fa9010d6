using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Network.Api;

namespace Fieldmark.Client.Network;

/// <summary>
/// Notices when the backend has stopped answering, tells the player, and asks until it answers again. Any answer to any call shows
/// that the line is up.
/// </summary>
public sealed class NetworkErrorMonitor : IDisposable
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(5), PingInterval = TimeSpan.FromSeconds(5),
        ShortestShow = TimeSpan.FromSeconds(0.5), UntilMoved = TimeSpan.FromMinutes(1);

    readonly BehaviorSubject<bool> _isConnected = new(true);
    readonly BehaviorSubject<float> _lastActionTimestamp = new(0), _lastPingTimestamp = new(0);
    readonly SerialDisposable _patience = new(), _pingTimer = new(), _ping = new(), _hiding = new();

    /// <summary>The calls since the last answer that somebody still waits for.</summary>
    readonly HashSet<object> _waiting = [];

    IAuthApi _authApi = null!;
    IRequestSettings _requestSettings = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    INetworkErrorScreen? _screen;
    Cluster _cluster;
    int _retryCount;
    long _shownAt;

    void Initialise(
        IAuthApi authApi, IRequestSettings requestSettings, IGameLogger logger, Runtime runtime, INetworkErrorScreen? screen)
    {
        (_authApi, _requestSettings, _logger, _runtime, _screen) = (authApi, requestSettings, logger, runtime, screen);
        requestSettings.ApiSettings.Subscribe(settings => _cluster = settings.Cluster);
    }

    /// <summary>Whether the backend answers, as far as anybody knows. Whoever keeps streams open closes and opens them with it.</summary>
    public IObservable<bool> IsConnected => _isConnected.DistinctUntilChanged();

    /// <summary>When the last call was made that waits for its answer, in game time; nought while none does.</summary>
    public IObservable<float> LastActionTimestamp => _lastActionTimestamp.AsObservable();

    /// <summary>The same for the question whether the backend is there, which is asked while it isn't.</summary>
    public IObservable<float> LastPingTimestamp => _lastPingTimestamp.AsObservable();

    /// <summary>Whether the line is up and no call waits on it.</summary>
    public bool IsAnswering => !IsWaiting && _isConnected.Value;

    bool IsWaiting => _waiting.Count > 0;

    /// <summary>The first frame has its time too.</summary>
    float Now => Math.Max((float)_runtime.Time.Now, float.Epsilon);

    /// <summary>A call waits for its answer from now on.</summary>
    public void TickLastActionTimestamp(object call)
    {
        if (!IsWaiting)
            _patience.Disposable = _runtime.After(Patience, NoAnswer);
        _waiting.Add(call);
        _lastActionTimestamp.OnNext(Now);
    }

    /// <summary>The backend has answered.</summary>
    public void ResetLastActionTimestamp()
    {
        ForgetCalls();
        if (_isConnected.Value)
            return;
        _pingTimer.Disposable = _ping.Disposable = null;
        _lastPingTimestamp.OnNext(0);
        var shown = _runtime.TimeProvider.GetElapsedTime(_shownAt);
        if (shown < ShortestShow)
            _hiding.Disposable = _runtime.After(ShortestShow - shown, () => ShowScreen(false));
        else
            ShowScreen(false);
        _isConnected.OnNext(true);
    }

    /// <summary>Nobody waits for this call any more; that says nothing about the line.</summary>
    public void Withdraw(object call)
    {
        if (_isConnected.Value && _waiting.Remove(call) && !IsWaiting)
            ForgetCalls();
    }

    public void Dispose()
    {
        _patience.Dispose();
        _pingTimer.Dispose();
        _ping.Dispose();
        _hiding.Dispose();
    }

    void ForgetCalls()
    {
        _patience.Disposable = null;
        _waiting.Clear();
        _lastActionTimestamp.OnNext(0);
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
        _lastPingTimestamp.OnNext(Now);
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
            _screen.Model = new NetworkErrorScreenModel(count, Retry, AddressOfMoved());
    }

    /// <summary>No connection leads to a backend that has another address by now. Only the friend who runs it knows that.</summary>
    string? AddressOfMoved() => _runtime.TimeProvider.GetElapsedTime(_shownAt) >= UntilMoved ? _cluster.FriendsAddress : null;

    void ShowScreen(bool active)
    {
        if (_screen != null)
            _screen.IsShown = active;
    }
}
