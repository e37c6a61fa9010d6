using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Runtime.CompilerServices;
using Fieldmark.Client.Errors;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>
/// Plays one match at a time. Everything that belongs to one match lies in its <see cref="MatchSession"/>, so that an old one never
/// touches the next.
/// </summary>
public sealed class MatchService : IMatchService
{
    static readonly TimeSpan SaveLimit = TimeSpan.FromSeconds(5), PauseBetweenTries = TimeSpan.FromSeconds(2);
    static readonly TimeSpan ConcessionTry = TimeSpan.FromSeconds(10), ConcessionLimit = TimeSpan.FromMinutes(1);

    /// <summary>For whoever has left the match and hears of no failure. By then the server has ended it, since nobody plays.</summary>
    static readonly TimeSpan QuietConcessionLimit = TimeSpan.FromHours(1);

    readonly BehaviorSubject<MatchSession?> _session = new(null);
    readonly Subject<MatchStartOptions?> _matchStartOptions = new();
    readonly BehaviorSubject<MatchTrackData> _matchTrackData = new(new MatchTrackData());
    readonly Subject<int> _latestGameDeltaIndex = new();
    readonly BehaviorSubject<float> _lastActionTimestamp = new(0);
    readonly Subject<string> _refusedActions = new();
    CancellationTokenSource _simulatedDisconnect = new();
    IDebugTrafficSerialiser _trafficSerialiser = null!;
    Cluster _cluster;
    Func<IGameStateStore> _newStore = null!;
    IErrorService _errorService = null!;
    IUnableNotice? _notice;
    INavigationService _navigationService = null!;
    IRequestSettings _requestSettings = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    public IObservable<MatchStartOptions?> MatchStartOptions => _matchStartOptions.AsObservable();

    public IObservable<MatchTrackData> MatchTrackData => _matchTrackData.AsObservable();

    public IObservable<GameState> GameState => Follow(static session => session.GameState, Observable.Never<GameState>());

    public IObservable<bool> IsConnecting => Follow(static session => session.IsConnecting, Observable.Return(false));

    public IObservable<long> ConnectionPing =>
        Follow(static session => session.ConnectionPing, Observable.Never<long>()).ObserveOn(_runtime.MainThread);

    public IObservable<int> LatestGameDeltaIndex => _latestGameDeltaIndex.AsObservable();

    public IObservable<float> LastActionTimestamp => _lastActionTimestamp.ObserveOn(_runtime.MainThread);

    public IObservable<string> RefusedActions => _refusedActions.AsObservable();

    public bool AwaitsOpponent => _session.Value?.AwaitsOpponent == true;

    /// <summary>For development: as long as it is true, every connection breaks at once.</summary>
    public bool SimulateDisconnect
    {
        get => _simulatedDisconnect.IsCancellationRequested;
        set
        {
            if (value)
                _simulatedDisconnect.Cancel();
            else if (SimulateDisconnect)
                _simulatedDisconnect = new();
        }
    }

    void Initialise(
        IDebugTrafficSerialiser trafficSerialiser, Func<IGameStateStore> newStore, IErrorService errorService,
        INavigationService navigationService, IRequestSettings requestSettings, IUnableNotice? notice, IGameLogger logger, Runtime runtime)
    {
        requestSettings.ApiSettings.Subscribe(settings => _cluster = settings.Cluster);
        (_trafficSerialiser, _newStore, _errorService, _navigationService) = (trafficSerialiser, newStore, errorService, navigationService);
        (_requestSettings, _notice, _logger, _runtime) = (requestSettings, notice, logger, runtime);
    }

    public Task<bool> JoinMatch(MatchStartOptions options)
    {
        _session.Value?.Stop();
        // The index first: whoever remembers the match must not take it for the last one's.
        _latestGameDeltaIndex.OnNext(options.StartIndex);
        _matchStartOptions.OnNext(options);
        _matchTrackData.OnNext(new MatchTrackData(options.GameMode));
        var session = new MatchSession(options, _newStore(), _cluster, _runtime.TimeProvider, _logger, () => _simulatedDisconnect.Token);
        session.Answered += ResetLastActionTimestamp;
        // Whatever the match's line died of, the others will have died of it too, and nobody notices that during a match.
        session.Reconnected += () => _runtime.MainThread.Post(_requestSettings.Reconnect);
        _session.OnNext(session);
        Play(session);
#if DEBUG
        BreakOnKey(session);
#endif
        return session.Joined;
    }

    public void ApplyDelta(int version, IEnumerable<Delta> deltas) => _session.Value?.ApplyDelta(version, deltas);

    public void Disconnect() => _session.Value?.Stop();

    public void Decline(FindMatchResponse.Types.MatchFound match) => _runtime.Saves.Add(Task.Run(async () =>
    {
        try
        {
            using var channel = MatchChannel.Open(match.Server, _cluster, _logger);
            await Client(channel, match).MatchEndAck().WaitAsync(ConcessionTry, _runtime.TimeProvider);
        }
        catch (Exception e)
        {
            _logger.Info($"MatchService.Decline - The server will find out by itself: {e.Message}");
        }
    }));

    public void MatchCompleted()
    {
        _matchStartOptions.OnNext(null);
        _matchTrackData.OnNext(new MatchTrackData());
        _session.Value?.Leave();
        _session.OnNext(null);
    }

    public void SetLatestGameDeltaIndex(int index) => _latestGameDeltaIndex.OnNext(index);

    public void ConcedeGame(Action? errorCallback)
    {
        _trafficSerialiser.Sent("", nameof(ConcedeGame));
        // The player may close the game right after it, so it doesn't wait for the game's thread.
        var options = _session.Value?.Options;
        var concession = Task.Run(() => Concede(options, errorCallback));
        // A new start of the game waits for whatever is to be saved, but not for a line that stays down.
        _runtime.Saves.Add(Task.WhenAny(concession, Task.Delay(ConcessionLimit, _runtime.TimeProvider)));
    }

    public void DiscardCard(string id, int cardIndex, Action? errorCallback) =>
        Act(client => client.DiscardCard(id, cardIndex, errorCallback), errorCallback, cardIndex, isAwaited: false);

    public void ActionActivateAbility(string id, int cardIndex, string abilityId, Action? errorCallback) =>
        Act(client => client.ActionActivateAbility(id, cardIndex, abilityId, errorCallback), errorCallback, $"{cardIndex} {abilityId}");

    public void ActionMoveCard(string id, int cardIndex, Position position, Action? errorCallback) =>
        Act(client => client.ActionMoveCard(id, cardIndex, position, errorCallback), errorCallback, Text(cardIndex, position));

    public void ActionPassBall(string id, int targetCardIndex, Action? errorCallback) =>
        Act(client => client.ActionPassBall(id, targetCardIndex, errorCallback), errorCallback, targetCardIndex);

    public void ActionPlaceCard(string id, int cardIndex, Position position, Action? errorCallback) =>
        Act(client => client.ActionPlaceCard(id, cardIndex, position, errorCallback), errorCallback, Text(cardIndex, position));

    public void ActionPlaceGoalkeeper(string id, int cardIndex, Action? errorCallback) =>
        Act(client => client.ActionPlaceGoalkeeper(id, cardIndex, errorCallback), errorCallback, cardIndex);

    public void ActionSkillBoost(string id, int targetCardIndex, int duplicateCardIndex, Action? errorCallback) => Act(
        client => client.ActionSkillBoost(id, targetCardIndex, duplicateCardIndex, errorCallback),
        errorCallback, $"{targetCardIndex} {duplicateCardIndex}");

    public void ActionYield(string id, Action? errorCallback) =>
        Act(client => client.ActionYield(id, errorCallback), errorCallback, "");

    public void PickActiveCards(string id, IReadOnlyCollection<CardReference> cards, Action? errorCallback) =>
        Act(client => client.PickActiveCards(id, cards, errorCallback), errorCallback, Text(cards));

    public void PickSelectionCards(string id, IReadOnlyCollection<CardReference> cards, Action? errorCallback) =>
        Act(client => client.PickSelectionCards(id, cards, errorCallback), errorCallback, Text(cards));

    public void TickLastActionTimestamp() => _lastActionTimestamp.OnNext((float)_runtime.Time.UnscaledNow);

    public void ResetLastActionTimestamp() => _lastActionTimestamp.OnNext(0);

    public void AddNetworkReconnectScreenCount() => _matchTrackData.Value.NetworkReconnectScreenCount++;

    public void AddNetworkErrorCount() => _matchTrackData.Value.NetworkErrorCount++;

    public void AddOtherErrorCount() => _matchTrackData.Value.OtherErrorCount++;

    public void SetGoalNumber(bool isPlayer, int goalNumber)
    {
        if (isPlayer)
            _matchTrackData.Value.PlayerGoals = goalNumber;
        else
            _matchTrackData.Value.OpponentGoals = goalNumber;
    }

    public void SetYellowCardNumber(bool isPlayer, int yellowCardNumber)
    {
        if (isPlayer)
            _matchTrackData.Value.PlayerYellowCards = yellowCardNumber;
        else
            _matchTrackData.Value.OpponentYellowCards = yellowCardNumber;
    }

    /// <summary>Ends the connection. The match screen does that as it goes; the service is there for the next match.</summary>
    public void Dispose()
    {
        Disconnect();
        _session.OnNext(null);
    }

    static string Text(int cardIndex, Position position) => $"{cardIndex} ({position.X}, {position.Y})";

    static string Text(IEnumerable<CardReference> cards) =>
        string.Join(' ', cards.Select(static card => $"{{ team: {card.Team} card: {card.Card} }}"));

    /// <summary>Acts in a match that it doesn't join.</summary>
    GRPCClientV2 Client(ChannelBase channel, FindMatchResponse.Types.MatchFound match) =>
        new(_logger, channel) { JoinToken = match.Match.JoinToken };

    IObservable<T> Follow<T>(Func<MatchSession, IObservable<T>> stream, IObservable<T> without) =>
        _session.Select(session => session == null ? without : stream(session)).Switch();

    async void Play(MatchSession session)
    {
        // Once this device remembers the match, nothing that happens to the game can keep the player from coming back.
        var since = _runtime.TimeProvider.GetTimestamp();
        await _runtime.Frames.Until(() => _runtime.Saves.AreDone || _runtime.TimeProvider.GetElapsedTime(since) > SaveLimit);
        _logger.Info("MatchService::InitialiseClient::start pumpworker");
        var failure = await Task.Run(session.Run);
        _logger.Info("PumpWorker is finished running.");
        if (failure != null && session == _session.Value)
            await LeaveFor(failure);
        // Somebody may still be looking at the result.
        await _session.FirstAsync(current => current != session);
        session.Cleanup();

        async Task LeaveFor(Exception failure)
        {
            // A line that is down leaves something to come back to, and so does another window, which the player may close.
            if (ErrorDisplay.FromException(failure).Code is not (ErrorCodes.MatchConnectionLost or ErrorCodes.MatchJoinedElsewhere))
                _matchStartOptions.OnNext(null);
            // Whoever still waits to join leaves by himself.
            if (await session.Joined)
                _navigationService.PushState("/frontend");
            _ = _errorService.ReportException(failure);
        }
    }

#if DEBUG
    /// <summary>The X key breaks the connection, to see how the game comes back.</summary>
    async void BreakOnKey(MatchSession session)
    {
        while (session == _session.Value)
        {
            await _runtime.Frames.Next();
            if (!_runtime.Input.WasPressed("X"))
                continue;
            _logger.Error("Cancelling connection");
            SimulateDisconnect = true;
            SimulateDisconnect = false;
        }
    }
#endif

    /// <summary>
    /// Sends an action over the present connection. A server that can't take it is asked again, since nothing has changed there;
    /// after any other failure the player decides anew.
    /// </summary>
    async void Act(
        Func<IProtoClient, Task> send, Action? errorCallback, object logged, bool isAwaited = true, [CallerMemberName] string operation = "")
    {
        _trafficSerialiser.Sent(logged, operation);
        if (isAwaited)
            TickLastActionTimestamp();
        var session = _session.Value;
        using var end = Disposable.Create(() => _notice?.Forget(send));
        while (true)
            try
            {
                if (session?.Client is { } client)
                    await send(client);
                else
                {
                    _logger.Warning($"MatchService.{operation} - There is no match to act in.");
                    ResetLastActionTimestamp();
                    errorCallback?.Invoke();
                }
                return;
            }
            catch (RequestException e) when (e.Kind == FailureKind.Unable && session == _session.Value)
            {
                _notice?.Tell(send, e.ErrorCode);
                await Task.Delay(PauseBetweenTries, _runtime.TimeProvider);
            }
            catch (Exception e)
            {
                ResetLastActionTimestamp();
                if (e is RequestException { Kind: FailureKind.Refused, ErrorCode: { } refusal })
                    _refusedActions.OnNext(refusal);
                return;
            }
    }

    async Task Concede(MatchStartOptions? options, Action? errorCallback)
    {
        var since = _runtime.TimeProvider.GetTimestamp();
        var limit = errorCallback == null ? QuietConcessionLimit : ConcessionLimit;
        using var end = Disposable.Create(() => _runtime.MainThread.Post(() => _notice?.Forget(this)));
        while (true)
        {
            try
            {
                var match = options?.MatchFoundResponse ?? throw new InvalidOperationException("There is no match to concede.");
                using var channel = MatchChannel.Open(match.Server, _cluster, _logger);
                await Client(channel, match).ConcedeGame(null).WaitAsync(ConcessionTry, _runtime.TimeProvider);
                return;
            }
            catch (RequestException e) when (e.ErrorCode == "match_over" || e.ResponseStatus == StatusCode.NotFound)
            {
                // An earlier try has arrived after all, or the match has ended by itself.
                return;
            }
            catch (Exception e) when (IsUnheard(e) && _runtime.TimeProvider.GetElapsedTime(since) < limit)
            {
                // Whoever answers, if only that he can't, will take it in the end.
                if (e is RequestException { Kind: not FailureKind.Unanswered, ErrorCode: var reason })
                {
                    since = _runtime.TimeProvider.GetTimestamp();
                    _runtime.MainThread.Post(() => _notice?.Tell(this, reason));
                }
                await Task.Delay(PauseBetweenTries, _runtime.TimeProvider);
            }
            catch (Exception e)
            {
                _logger.Exception(e);
                if (errorCallback != null)
                    _runtime.MainThread.Post(errorCallback);
                return;
            }
        }

        static bool IsUnheard(Exception e) => e is TimeoutException or OperationCanceledException or RequestException { MayPass: true };
    }
}
