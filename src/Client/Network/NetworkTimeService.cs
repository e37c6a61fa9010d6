using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;

namespace Fieldmark.Client.Network;

/// <summary>
/// Follows the time server of the backend, or this machine's clock when the backend runs by it too. In between it counts on by
/// itself. It is the one place that notices when the clock was set or the machine has slept.
/// </summary>
public sealed class NetworkTimeService : INetworkTimeService, IDisposable
{
    static readonly TimeSpan CheckInterval = TimeSpan.FromSeconds(3), QueryInterval = TimeSpan.FromMinutes(5),
        FailRetryDelay = TimeSpan.FromSeconds(20);
    static readonly TimeSpan Jump = TimeSpan.FromSeconds(1);

    readonly BehaviorSubject<Unit> _timeSynced = new(Unit.Default);
    readonly CompositeDisposable _disposables = [];
    readonly SerialDisposable _query = new();
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    TimeProvider _clock = null!;
    string? _timeServer;
    DateTime _date, _checkedDate;
    long _setAt, _checkedAt;
    TimeSpan _untilQuery;

    public DateTime Date => _date + _clock.GetElapsedTime(_setAt);

    public bool IsServerTime { get; private set; }

    public IObservable<Unit> TimeSynced => _timeSynced.AsObservable();

    void Initialise(IGameLogger logger, Runtime runtime, NetworkErrorMonitor networkErrorMonitor, IRequestSettings requestSettings)
    {
        (_logger, _runtime, _clock) = (logger, runtime, runtime.TimeProvider);
        SetTime(TimeSpan.Zero);
        (_checkedDate, _checkedAt) = (_date, _setAt);
        _disposables.Add(requestSettings.ApiSettings.Select(settings =>
            settings.Cluster.TimeServer ?? "").DistinctUntilChanged().Subscribe(server =>
        {
            _timeServer = server;
            Refresh();
        }));
        _disposables.Add(networkErrorMonitor.IsConnected.Skip(1).Where(connected => connected).Subscribe(_ => Refresh()));
        runtime.Resumed += Refresh;
        _disposables.Add(Disposable.Create(() => runtime.Resumed -= Refresh));
        _disposables.Add(_query);
        // Beside the game, which would have to draw a frame for each look.
        _disposables.Add(_clock.CreateTimer(_ => Check(), null, CheckInterval, CheckInterval));
    }

    public void Dispose() => _disposables.Dispose();

    void Check()
    {
        _untilQuery -= CheckInterval;
        if (HasJumped())
            _runtime.MainThread.Post(Refresh);
        else if (_untilQuery <= TimeSpan.Zero && !string.IsNullOrEmpty(_timeServer))
            _runtime.MainThread.Post(() => Query(_timeServer));
    }

    /// <summary>Whether the date has come further since the last jump than time has.</summary>
    bool HasJumped()
    {
        var (date, at) = (_clock.GetUtcNow().UtcDateTime, _clock.GetTimestamp());
        if ((date - _checkedDate - _clock.GetElapsedTime(_checkedAt, at)).Duration() <= Jump)
            return false;
        (_checkedDate, _checkedAt) = (date, at);
        return true;
    }

    void Refresh()
    {
        IsServerTime = _timeServer == "";
        if (string.IsNullOrEmpty(_timeServer))
            SetTime(TimeSpan.Zero);
        else
            Query(_timeServer);
    }

    async void Query(string server)
    {
        var answer = new BooleanDisposable();
        _query.Disposable = answer;
        _untilQuery = QueryInterval;
        _logger.Info("Fetching the network time...");
        try
        {
            // Looking a name up may take long, and not every system does it without blocking.
            var offset = await Task.Run(() => NtpClient.GetOffset(server, _clock));
            if (answer.IsDisposed)
                return;
            IsServerTime = true;
            SetTime(offset);
        }
        catch (Exception e)
        {
            // A newer query may have taken its place.
            if (answer.IsDisposed)
                return;
            _logger.Warning($"The time server doesn't answer: {e.Message}");
            _untilQuery = FailRetryDelay;
        }
    }

    void SetTime(TimeSpan offset)
    {
        _setAt = _clock.GetTimestamp();
        _date = _clock.GetUtcNow().UtcDateTime + offset;
        _timeSynced.OnNext(Unit.Default);
    }
}
