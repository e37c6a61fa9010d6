/*
 * Runs a match from the request to open it until the way back to the front end. NavigateTo starts
 * Play and waits until the pitch can be shown; Play joins the match and keeps running the state
 * handler that FollowStates has connected to the service. The handler calls CreateModel for its
 * states, and there input, analytics and lessons are attached to the model. End, GiveUp and
 * HandleError lead out. They share the cancellation source, which Stop cancels, as the sign that
 * the player has already left.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Art;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Errors;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Match.Tutorial;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Joins a match, makes a model of each of its states for the screen, and leads home when it is over or can't go on.</summary>
public sealed class MatchLocationLoader : Component, ILocationLoader
{
    /// <summary>Seconds for which the loading screen still covers the pitch, while its pictures arrive.</summary>
    const double RevealDelay = 1;

    /// <summary>So much of his time a player may lose to scenes that he has missed.</summary>
    static readonly TimeSpan TimeForMissedScenes = TimeSpan.FromSeconds(3);

    readonly CompositeDisposable _disposables = [];
    /// <summary>
    /// Stops the running tasks and also serves as the flag for having left: End, GiveUp and
    /// ReturnToFrontend do nothing once it is cancelled, so the first way out wins.
    /// </summary>
    readonly CancellationTokenSource _running = new();
    INavigationService _navigationService = null!;
    IMatchService _matchService = null!;
    IMatchReconnectService _matchReconnectService = null!;
    IErrorService _errorService = null!;
    ICardDataService _cardDataService = null!;
    IMusicService _musicService = null!;
    IConfigService _configService = null!;
    ILocalGameDataService _localGameDataService = null!;
    INetworkTimeService _networkTimeService = null!;
    MatchStartOptions? _options;
    /// <summary>
    /// Stands in until the first card data arrives: 10 seconds of alert time and no cards. It is
    /// replaced as a whole, not changed.
    /// </summary>
    LocalDataState _localData = new(10, new Dictionary<string, CardData?>());
    /// <summary>
    /// Remembered outside the models, because the question on the reconnection screen needs it. It
    /// is empty until the first model has been made.
    /// </summary>
    string _opponentName = "";
    /// <summary>
    /// Goals going from 0 to 1 set it, and it stays set through later states where the goals are
    /// equal, until the phase is Positioning. In the first state there are no last goals to compare
    /// with, so it stays false.
    /// </summary>
    bool _isScored;

    /// <summary>Who has scored last for the player, and who for his opponent, as far as that was seen.</summary>
    readonly Dictionary<bool, CardFacts> _lastScorers = [];

    public required MatchScreenViewModel MatchScreen { get; init; }

    public required MatchPictures Pictures { get; init; }

    /// <summary>Is drawn behind the loading screen, and goes with it.</summary>
    public required DrawnAhead FirstSights { get; init; }

    public required MatchInput Input { get; init; }

    public required CardLessons Lessons { get; init; }

    public required MatchAnalytics Analytics { get; init; }

    public required ReconnectionScreenViewModel ReconnectScreen { get; init; }

    /// <summary>
    /// Can be read only after NavigateTo has stored the options. The opponent's index is taken as
    /// one minus this, so it has to be 0 or 1.
    /// </summary>
    int PlayerIndex => _options!.MatchFoundResponse.Match.PlayerIndex;

    string MatchId => _options!.MatchFoundResponse.Match.Id;

    void Initialise(
        INavigationService navigationService, IMatchService matchService, IMatchReconnectService matchReconnectService,
        IErrorService errorService, ICardDataService cardDataService, IMusicService musicService, IConfigService configService,
        ILocalGameDataService localGameDataService, INetworkTimeService networkTimeService)
    {
        (_navigationService, _matchService, _matchReconnectService) = (navigationService, matchService, matchReconnectService);
        (_errorService, _cardDataService, _musicService) = (errorService, cardDataService, musicService);
        (_configService, _localGameDataService, _networkTimeService) = (configService, localGameDataService, networkTimeService);
    }

    public async Task NavigateTo(Uri url, Parameters? parameters)
    {
        // A popup over the match has closed, and the match has gone on below it.
        if (_options != null)
            return;
        // Thrown before anything has been started, so there is nothing to stop.
        _options = parameters?.GetParam<MatchStartOptions>("matchStartOptions")
            ?? throw new LoaderException(this, new InvalidParamsClientException("matchStartOptions", this));
        _musicService.StopMenuMusic();

        // Whatever is pushed meanwhile, like the way home after a failure, is only shown once this has ended.
        var ready = new TaskCompletionSource();
        // Play completes the wait itself only when the match appears. After a failure it pushes
        // the way home, and this handler ends the wait instead. It is added before Play, which
        // runs on this call until its first real wait and could push by then.
        _navigationService.OnLocationChanged += LocationChanged;
        Play(_options, ready);
        await ready.Task;
        _navigationService.OnLocationChanged -= LocationChanged;

        void LocationChanged(Uri url, Parameters? parameters) => ready.TrySetResult();
    }

    /// <summary>The back key doesn't lead out of a match.</summary>
    public void OnLoaded(Uri url, Parameters? parameters) => _navigationService.DeleteHistoryExceptCurrent();

    public void OnFocusGained() { }

    public void OnFocusLost() { }

    public void OnError(Exception ex)
    {
        // A loading failure of another loader isn't a reason to leave the match; any other
        // exception is.
        if (ex is not LoaderException loading || loading.SourceLoader == this)
            HandleError(ex);
    }

    protected override void OnDestroy()
    {
        // Cancelling comes before the service is disposed, so that what breaks in Play through the
        // disposal is taken for the player's leaving and not reported.
        Stop();
        _matchService.Dispose();
        Runtime.TidyUp();
    }

    /// <summary>
    /// Nobody can await this method, so an exception that left it would reach no caller. For that
    /// reason everything after the token is inside the try.
    /// </summary>
    async void Play(MatchStartOptions options, TaskCompletionSource ready)
    {
        var cancellation = _running.Token;
        try
        {
            Analytics.Begin(MatchId);
            _disposables.Add(_matchService.IsConnecting.ObserveOn(Runtime.MainThread).Subscribe(ShowConnecting));
            // Subscribes before the match is joined, so that states sent right after joining find
            // their listeners.
            var handler = FollowStates(options);
            // The service tells the player why it can't join, just after this has led home.
            if (!await _matchService.JoinMatch(options))
            {
                ReturnToFrontend();
                return;
            }
            // Not awaited yet, since it goes on for as long as states are shown. If it ends before
            // anything has appeared, the next line stops waiting, and its exception comes out at
            // the last await.
            var showing = handler.Run(cancellation);
            await Runtime.Frames.Until(() => handler.HasAppeared || showing.IsCompleted, cancellation);
            FirstSights.Object.Active = true;
            await Runtime.Frames.Delay(RevealDelay, cancellation);
            await Runtime.Frames.Until(() => FirstSights.IsDone, cancellation);
            FirstSights.Object.Destroy();
            // Lets NavigateTo finish while the match goes on here.
            ready.TrySetResult();
            await showing;
        }
        catch (Exception) when (cancellation.IsCancellationRequested)
        {
            // The player has left.
        }
        catch (Exception e)
        {
            HandleError(e);
        }
    }

    MatchStateHandler FollowStates(MatchStartOptions options)
    {
        // IsWaitingForPlayer compares the time left with the full time less 3 seconds. Of 30
        // seconds, 20 left is below 27 and counts as waiting, while 28 left doesn't.
        var handler = new MatchStateHandler(MatchScreen, _matchService, PlayerIndex, options.StartIndex, CreateModel, IsWaitingForPlayer);
        var actions = new MatchActions(_matchService, PlayerIndex, handler.Enqueue);
        Input.Begin(actions, PlayerIndex, options.GameMode, handler.ShowInput);
        handler.Arriving += Input.Prepare;

        // StartWith lets the combination below begin with the card data alone, without waiting for
        // the configuration. If that then says 10 as well, DistinctUntilChanged keeps it from
        // causing a refresh.
        var alertTime = _configService.GetConfig<MatchConfig>("/match")
            .Select(static config => config.AlertTimeSeconds)
            .StartWith(_localData.AlertTimeSeconds)
            .DistinctUntilChanged();
        _disposables.Add(alertTime.CombineLatest(_cardDataService.OnCardDataUpdated).Subscribe(local =>
        {
            _localData = new(local.First, local.Second!);
            handler.Refresh();
        }));
        // States go to the actions first, which were given the handler's Enqueue to pass states
        // on.
        _disposables.Add(_matchService.GameState.ObserveOn(Runtime.MainThread).Subscribe(actions.Receive));
        _disposables.Add(_matchService.IsConnecting.Where(static isConnecting => !isConnecting).ObserveOn(Runtime.MainThread)
            .Subscribe(_ => handler.ComeBack()));
        _disposables.Add(_matchService.LastActionTimestamp.Where(static sent => sent == 0).Subscribe(_ => handler.Hear()));
        _disposables.Add(_matchService.RefusedActions.ObserveOn(Runtime.MainThread).Subscribe(Input.ExplainRefusal));
        return handler;
    }

    MatchScreenModel CreateModel(GameState state, GameState? lastState)
    {
        // Read before the game is built, because the game takes the input as part of itself. Wire
        // comes after the model, whose controls it fills.
        var input = Input.For(state);
        var game = new GameModel(state, lastState, PlayerIndex, 1 - PlayerIndex, MatchId, input, _localData, _options!.GameMode);
        _opponentName = game.OpponentTeam.Data.Name;
        Analytics.Count(game);
        if (lastState == null)
            Pictures.Keep(game);

        // From a goal to the next kick-off, cards leave the pitch without having been beaten.
        _isScored = state.Phase?.Phase != GamePhase.Positioning
            && (_isScored || game.Teams.Any(static team => team.State.Goals > team.LastState?.Goals));

        var model = new MatchScreenModel(game, _localData.AlertTimeSeconds, _isScored);
        if (lastState != null && model.GoalModel is { Scorer: { } scorer, IsPlayer: var isPlayer })
            _lastScorers[isPlayer] = scorer;
        // Comes after the scorers have been updated, so that the goal which decides the match is
        // already among them.
        model.EndModel.ShowScorer(_lastScorers);
        model.EndModel.EndClicked = () => End(game);
        Input.Wire(model, game);
        Lessons.Wire(model, game);
        if (lastState == null)
            Lessons.Resume(game);
        return model;
    }

    /// <summary>The player is asked, and his time has been running while he was away.</summary>
    bool IsWaitingForPlayer(GameState state) => state.InputRequired is { Duration: { } duration, Deadline: { } deadline } request
        && request.TeamIndex == PlayerIndex
        && DateTime.UnixEpoch.AddSeconds(deadline) - _networkTimeService.Date < TimeSpan.FromSeconds(duration) - TimeForMissedScenes;

    void ShowConnecting(bool isConnecting)
    {
        // Counts a screen only when it is about to open; a repeated report while it is open adds
        // nothing. This must precede the line that makes it active.
        if (isConnecting && !ReconnectScreen.Object.Active)
            _matchService.AddNetworkReconnectScreenCount();
        ReconnectScreen.Object.Active = isConnecting;
        // Whatever it asked belongs to the match as it was before.
        Input.SurrenderConfirmationScreen.Hidden();
        ReconnectScreen.ShowAnimation(isConnecting);
        if (!isConnecting)
            return;
        ReconnectScreen.Model = new ReconnectionScreenModel { CancelClicked = AskToGiveUp };
        _matchService.ResetLastActionTimestamp();
    }

    void AskToGiveUp() => Input.AskToSurrender(_opponentName, GiveUp);

    /// <summary>
    /// Unlike End, this pushes no location itself but only stops the match and tells the reconnect
    /// service.
    /// </summary>
    void GiveUp()
    {
        if (_running.IsCancellationRequested)
            return;
        Stop();
        _matchReconnectService.GiveUpMatch();
    }

    void End(GameModel game)
    {
        // A second click on the end button must not send the closing events again.
        if (_running.IsCancellationRequested)
            return;
        _localGameDataService.LastPlayedGameMode = game.GameMode;
        Analytics.End(game);
        _matchService.MatchCompleted();
        // Has to stay last: it calls Stop, and had that been called earlier, it would return
        // without leading home.
        ReturnToFrontend();
    }

    void HandleError(Exception ex)
    {
        // Does nothing if the player has left already, but the error is reported all the same.
        ReturnToFrontend();
        _errorService.ReportException(ex);
    }

    void ReturnToFrontend()
    {
        if (_running.IsCancellationRequested)
            return;
        // Stops before navigating, so that no further state is shown while the front end loads.
        Stop();
        _navigationService.PushState("/frontend");
    }

    /// <summary>
    /// May run twice, as OnDestroy calls it after a normal end too. Cancelling and disposing again
    /// have no effect.
    /// </summary>
    void Stop()
    {
        _running.Cancel();
        _disposables.Dispose();
    }
}
