using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Shows the states of a match one after another, each when the last has been played.</summary>
/// <param name="startIndex">The state that the player saw last; earlier ones are left out.</param>
/// <param name="createModel">From a state and the one shown before it, with the player's input as it is now.</param>
sealed class MatchStateHandler(
    MatchScreenViewModel screen, IMatchService service, int playerIndex, int startIndex,
    Func<GameState, GameState?, MatchScreenModel> createModel)
{
    /// <summary>
    /// Seconds from one move of the opponent to his next, at the least: the server doesn't wait, so they would come in a rush.
    /// Whoever has seen enough presses.
    /// </summary>
    const double OpponentsPace = 0.65;

    readonly Queue<GameState> _pendingStates = new();
    GameState? _shown, _arriving;
    bool _isSetUp, _isOutdated;
    double _nextDue;

    /// <summary>Called with a state and the one before it, as the screen begins to move.</summary>
    public event Action<GameState, GameState>? Arriving;

    /// <summary>There is a match on the screen.</summary>
    public bool HasAppeared => _isSetUp && _shown != null;

    public void Enqueue(GameState state) => _pendingStates.Enqueue(state);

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
            if ((screen.Runtime.Time.Now >= _nextDue || screen.Runtime.Input.WasTouched) && _pendingStates.TryDequeue(out var state))
                await Show(state, cancellation);
            else if (_isOutdated)
                await Show(_shown!, cancellation);
            else
                await screen.Runtime.Frames.Next(cancellation);
        }
    }

    async Task Show(GameState state, CancellationToken cancellation)
    {
        _isSetUp |= state.SetupFinished;
        if (state.UpdateIndex < startIndex)
            return;
        _isOutdated = false;
        // Without a state before it, every goal and strike so far would count as new.
        if (!_isSetUp || _shown == null)
            screen.Model = createModel(state, _shown);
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
