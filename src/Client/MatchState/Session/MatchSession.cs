using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Errors;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.Network;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>
/// One match, from joining it to its end: reads its states, finds out about dead lines and comes back over new ones. Works beside
/// the game's thread and publishes there.
/// </summary>
sealed class MatchSession(
    MatchStartOptions options, IGameStateStore store, Cluster cluster, TimeProvider time, IGameLogger logger,
    Func<CancellationToken> simulatedDisconnect)
{
    static readonly TimeSpan
        ConnectLimit = TimeSpan.FromSeconds(10),
        JoinLimit = TimeSpan.FromSeconds(2),
        PauseBetweenTries = TimeSpan.FromSeconds(2),
        PingInterval = TimeSpan.FromSeconds(5),
        EndLimit = TimeSpan.FromSeconds(20);

    /// <summary>
    /// How long the player waits for a match to appear, and for one that was lost to come back; the last try may take a little longer.
    /// </summary>
    static readonly TimeSpan AppearLimit = TimeSpan.FromSeconds(30), ReturnLimit = TimeSpan.FromMinutes(5);

    const long NotWaiting = long.MaxValue;

    readonly CancellationTokenSource _stop = new(Timeout.InfiniteTimeSpan, time);
    readonly TaskCompletionSource<bool> _joined = new(TaskCreationOptions.RunContinuationsAsynchronously);
    readonly BehaviorSubject<bool> _isConnecting = new(false);
    readonly BehaviorSubject<long> _connectionPing = new(0);
    IProtoClient? _client;
    bool _isLeaving;
    int _deltaIndex;
    int? _failedBatch;

    /// <summary>Since when the player has been without the match.</summary>
    long _waitingSince = time.GetTimestamp();

    bool _hasAppeared;

    public MatchStartOptions Options => options;

    /// <summary>States wait for the first observer.</summary>
    public IObservable<GameState> GameState => store.GameState.Where(static state => state.UpdateIndex >= 0);

    public IObservable<bool> IsConnecting => _isConnecting.DistinctUntilChanged();

    /// <summary>Milliseconds to the server and back; -1 when it did not answer.</summary>
    public IObservable<long> ConnectionPing => _connectionPing;

    /// <summary>True with the first state; false when the session ended before that.</summary>
    public Task<bool> Joined => _joined.Task;

    /// <inheritdoc cref="IMatchService.AwaitsOpponent"/>
    public bool AwaitsOpponent =>
        options.StartIndex < 0 && !_isConnecting.Value && store.CurrentState is { UpdateIndex: >= 0, SetupFinished: false };

    /// <summary>The connection that actions go over; it may be dead.</summary>
    public IProtoClient? Client => _client;

    /// <summary>Something came from the server.</summary>
    public event Action? Answered;

    /// <summary>A line has died, and the match goes on over another one.</summary>
    public event Action? Reconnected;

    /// <summary>Runs until the match is over or given up. Answers what the player has to be told, if anything.</summary>
    public async Task<Exception?> Run()
    {
        logger.Info("MatchService.RunMatch - Starting");
        var failure = await Repeat();
        logger.InfoFormat(
            "MatchService.RunMatch - Match service proto pump stopped. cancellationToken.IsCancellationRequested = {0}",
            _stop.IsCancellationRequested);
        _isConnecting.OnNext(false);
        _joined.TrySetResult(false);
        // Once the result is known, nothing that happens to the line matters any more.
        return _stop.IsCancellationRequested || _isLeaving || store.CurrentState.EndState != null ? null : failure;
    }

    public void ApplyDelta(int version, IEnumerable<Delta> deltas)
    {
        if (version >= 0 && version != _deltaIndex)
            logger.WarningFormat("Out of order delta, expected {0} got {1}", _deltaIndex, version);
        if (version < 0)
            version = _deltaIndex;
        try
        {
            store.ApplyDelta(version, deltas);
        }
        catch (Exception e) when (version == _failedBatch)
        {
            throw new ClientException(ErrorCodes.InvalidData, $"Batch {version} of the match can't be applied.", e);
        }
        catch
        {
            // It may have been damaged on the way: the next connection brings it again.
            _failedBatch = version;
            throw;
        }
        _deltaIndex = version + 1;
        _joined.TrySetResult(true);
        if (store.CurrentState.UpdateIndex < options.StartIndex)
            return;
        // From here on the match takes its time, also until the other side is there.
        _hasAppeared = true;
        _waitingSince = NotWaiting;
    }

    public void Stop() => _stop.Cancel();

    /// <summary>Nobody needs the match any more, and nothing arrives.</summary>
    public void Cleanup()
    {
        if (!_stop.IsCancellationRequested)
        {
            logger.Info("MatchService:Cleanup - stopping thread");
            _stop.Cancel();
        }
        logger.Info("MatchService:Cleanup - cleaning up the delta store");
        store.Cleanup();
    }

    /// <summary>The player has seen the end. The server is told, and ends the stream.</summary>
    public async void Leave()
    {
        _isLeaving = true;
        EndInTime();
        try
        {
            if (_client != null)
                await _client.MatchEndAck();
            else
                _stop.Cancel();
        }
        catch (OperationCanceledException)
        {
            // The end of the stream has overtaken the answer, and closed the connection.
            _stop.Cancel();
        }
        catch (Exception e)
        {
            // The server may end the stream, and so this connection, before it answers. One that heard nothing forgets the match by itself.
            logger.Info($"MatchService.MatchCompleted - No answer: {e.Message}");
            _stop.Cancel();
        }
    }

    async void EndInTime()
    {
        await Task.Delay(EndLimit, time, _stop.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        if (_stop.IsCancellationRequested)
            return;
        logger.Info("MatchService::MatchCompleted match end timed out, cancelling match");
        _stop.Cancel();
    }

    async Task<Exception?> Repeat()
    {
        while (true)
        {
            try
            {
                await Connect();
                return new ClientException(ErrorCodes.MatchReconnectFailed, "The server ended the match without a result.");
            }
            catch (Exception e) when (e is RequestException { MayPass: false } or ClientException)
            {
                logger.InfoFormat("MatchService.RunMatch - Received error {0}.", e);
                return e;
            }
            catch (OperationCanceledException e)
            {
                logger.InfoFormat("MatchService.RunMatch - Match service proto pump is cancelled ({0}).", e.GetType().Name);
            }
            catch (Exception e)
            {
                logger.InfoFormat("MatchService.RunMatch - Received error {0}.", e);
                // A server that answers still has the match, so it is worth waiting for.
                if (e is RequestException { Kind: not FailureKind.Unanswered } && _waitingSince != NotWaiting)
                    _waitingSince = time.GetTimestamp();
            }

            if (_stop.IsCancellationRequested)
                return null;
            // Whatever the player did in the pause would fail.
            TellConnecting();
            if (_waitingSince == NotWaiting)
                _waitingSince = time.GetTimestamp();
            await Task.Delay(PauseBetweenTries, time, _stop.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>Follows the match over one connection. Returns when the server ends it; a connection that fails throws.</summary>
    async Task Connect()
    {
        using var pass = CancellationTokenSource.CreateLinkedTokenSource(_stop.Token, simulatedDisconnect());
        TellConnecting();
        pass.Token.ThrowIfCancellationRequested();
        CheckPatience();

        using var channel = MatchChannel.Open(options.MatchFoundResponse.Server, cluster, logger);
        try
        {
            // Until it is there it is tried again and again.
            await channel.ConnectAsync(pass.Token).WaitAsync(ConnectLimit, time, pass.Token);
        }
        catch (Exception) when (!pass.IsCancellationRequested)
        {
            logger.Info("MatchService.RunMatch - Exception in ConnectAsync.");
            throw;
        }

        var client = new GRPCClientV2(logger, channel);
        try
        {
            await client.JoinMatch(options.MatchFoundResponse.Match.JoinToken).WaitAsync(JoinLimit, time, pass.Token);
        }
        catch (TimeoutException)
        {
            logger.Info("MatchService.RunMatch - JoinMatch failed.");
            throw;
        }
        logger.Info("MatchService.RunMatch - JoinMatch succeeded.");
        _deltaIndex = 0;
        if (_client != null)
            Reconnected?.Invoke();
        _client = client;

        var reading = Read(client, pass.Token);
        var watching = Watch(client, pass.Token);
        try
        {
            await await Task.WhenAny(reading, watching);
        }
        finally
        {
            // Neither may touch the session any more once the next connection begins.
            await pass.CancelAsync();
            await Task.WhenAll(reading, watching).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>Whoever looks at the result needs no line: nothing may cover it.</summary>
    void TellConnecting() => _isConnecting.OnNext(store.CurrentState.EndState == null);

    async Task Read(IProtoClient client, CancellationToken pass)
    {
        while (await client.Receive(pass) is { } batch)
        {
            pass.ThrowIfCancellationRequested();
            ApplyDelta(batch.Version, batch.Deltas.Select(Delta.From));
            // Not before: a server that refuses says so only now, and the player would see the match for a moment with every try.
            _isConnecting.OnNext(false);
            Answered?.Invoke();
        }
        logger.Info("message == null");
    }

    /// <summary>Asks the server for a sign of life, again and again.</summary>
    async Task Watch(IProtoClient client, CancellationToken pass)
    {
        using var interval = new PeriodicTimer(PingInterval, time);
        while (await interval.WaitForNextTickAsync(pass))
        {
            CheckPatience();
            var sent = time.GetTimestamp();
            try
            {
                await client.Ping().WaitAsync(PingInterval, time, pass);
            }
            catch (TimeoutException)
            {
                _connectionPing.OnNext(-1);
                logger.Info("MatchService.WatchConnection - Disposing TCP client due to unhealthy connection.");
                throw;
            }
            catch (Exception) when (!pass.IsCancellationRequested)
            {
                // A refusal is an answer too.
            }
            // However near the server is, it has answered.
            var ping = Math.Max(1, (long)time.GetElapsedTime(sent).TotalMilliseconds);
            _connectionPing.OnNext(ping);
            logger.Info($"MatchService.WatchConnection - Ping {ping}ms");
        }
    }

    void CheckPatience()
    {
        if (time.GetElapsedTime(_waitingSince) > (_hasAppeared ? ReturnLimit : AppearLimit))
            throw new ClientException(ErrorCodes.MatchConnectionLost, "The match server can't be reached, or doesn't show the match.");
    }
}
