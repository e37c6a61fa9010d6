using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Shows the states of a match one after another, each when the last has been played.</summary>
/// <param name="startIndex">The state that the player saw last; earlier ones are left out.</param>
/// <param name="createModel">From a state and the one shown before it, with the player's input as it is now.</param>
/// <param name="isWaitingForPlayer">Whether the player is asked, and has lost some of his time already.</param>
sealed class MatchStateHandler(
    MatchScreenViewModel screen, IMatchService service, int playerIndex, int startIndex,
    Func<GameState, GameState?, MatchScreenModel> createModel, Func<GameState, bool> isWaitingForPlayer)
{
    /// <summary>What was missed comes all at once: so many seconds after the last of it there is no more.</summary>
    const double EndOfMissed = 0.25;

    /// <summary>
    /// Seconds from one move of the opponent to his next, at the least: the server doesn't wait, so they would come in a rush.
    /// Whoever has seen enough presses.
    /// </summary>
    const double OpponentsPace = 0.65;

    readonly Queue<GameState> _pendingStates = new();
    GameState? _shown, _arriving;
    bool _isSetUp, _isOutdated;
    double _nextDue, _missedUntil;

    /// <summary>The player has been away, and what he has missed may still be coming.</summary>
    bool _isBack = startIndex >= 0;

    /// <summary>As it was when the newest state came: whoever watches scenes afterwards has chosen to.</summary>
    bool _isWaitingForPlayer;

    /// <summary>Called with a state and the one before it, as the screen begins to move.</summary>
    public event Action<GameState, GameState>? Arriving;

    /// <summary>There is a match on the screen.</summary>
    public bool HasAppeared => _isSetUp && _shown != null;

    public void Enqueue(GameState state)
    {
        _pendingStates.Enqueue(state);
        Hear();
        if (_isBack)
            _isWaitingForPlayer = isWaitingForPlayer(state);
    }

    /// <summary>The line was gone and is there again.</summary>
    public void ComeBack() =>
        (_isBack, _missedUntil, _isWaitingForPlayer) = (_isBack || _shown != null, screen.Runtime.Time.Now + EndOfMissed, false);

    /// <summary>The server has said something. On a new line that is at first what is known already.</summary>
    public void Hear()
    {
        if (_isBack)
            _missedUntil = screen.Runtime.Time.Now + EndOfMissed;
    }

    /// <summary>The player's input has changed. That can't wait for an animation, or a quick drop would find no target.</summary>
    public void ShowInput()
    {
        if ((_arriving ?? _shown) is { } state)
            screen.ShowInput(createModel(state, state));
    }

    /// <summary>Shows the present state again once nothing else waits: what the client adds to it has changed.</summary>
    public void Refresh() => _isOutdated = _shown != null;

    /// <summary>Ends only by a failure or with the token.</summary>
    public async Task Run(CancellationToken cancellation)
    {
        while (true)
        {
            if (_isBack)
                await CatchUp(cancellation);
            if ((screen.Runtime.Time.Now >= _nextDue || screen.Runtime.Input.WasTouched) && _pendingStates.TryDequeue(out var state))
                await Show(state, cancellation);
            else if (_isOutdated)
                await Show(_shown!, cancellation);
            else
                await screen.Runtime.Frames.Next(cancellation);
        }
    }

    /// <summary>What was missed is played like everything else, unless the player's own time runs out meanwhile.</summary>
    async Task CatchUp(CancellationToken cancellation)
    {
        await screen.Runtime.Frames.Until(() => screen.Runtime.Time.Now >= _missedUntil, cancellation);
        if (_isWaitingForPlayer && _pendingStates.LastOrDefault() is { } newest)
        {
            _pendingStates.Clear();
            await Show(newest, cancellation, atOnce: true);
        }
        _isBack = _shown == null || _pendingStates.Count > 0;
    }

    async Task Show(GameState state, CancellationToken cancellation, bool atOnce = false)
    {
        _isSetUp |= state.SetupFinished;
        if (state.UpdateIndex < startIndex)
            return;
        _isOutdated = false;
        // Without a state before it, every goal and strike so far would count as new.
        if (!_isSetUp || _shown == null)
            screen.Model = createModel(state, _shown);
        else if (atOnce)
        {
            Arriving?.Invoke(state, _shown);
            screen.Model = createModel(state, state);
        }
        else
            await Animate(state, _shown);

        // Whoever has left the match meanwhile must not be brought back to it.
        cancellation.ThrowIfCancellationRequested();
        _shown = state;
        service.SetLatestGameDeltaIndex(state.UpdateIndex);
    }

    async Task Animate(GameState state, GameState last)
    {
        if (state.InputRequired is { } request && request.TeamIndex != playerIndex)
            _nextDue = screen.Runtime.Time.Now + OpponentsPace;
        Arriving?.Invoke(state, last);
        _arriving = state;
        try
        {
            var model = createModel(state, last);
            // The server sends the result together with what has led to it.
            model.IsLast = _pendingStates.Any(static next => next.EndState != null);
            await screen.TransitionToModel(model);
        }
        catch (OperationCanceledException)
        {
            // An animation that was cut short has still shown its state.
        }
        _arriving = null;
    }
}
