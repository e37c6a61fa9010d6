using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using static Fieldmark.Game.Match.Flow.Predictions;

namespace Fieldmark.Game.Match.Flow;

/// <summary>
/// Sends what the player does and predicts it. The screen may be several states behind the server, with old controls still live, so a
/// request is answered once and only while it is the newest. Every action says whether it was taken.
/// </summary>
/// <param name="show">Gets the server's states and the predictions between them, in the order in which they are to be seen.</param>
sealed class MatchActions(IMatchService service, int playerIndex, Action<GameState> show)
{
    GameState? _newest;
    string? _answered;
    bool _isConceding;

    public void Receive(GameState state) => show(_newest = state);

    public bool PlaceCard(string? id, int card, Position slot) =>
        Act(id, (id, failed) => service.ActionPlaceCard(id, card, slot, failed), state => SimulatePlaceCard(Team(state), card, slot));

    public bool PlaceGoalkeeper(string? id, int card) =>
        Act(id, (id, failed) => service.ActionPlaceGoalkeeper(id, card, failed), state => SimulatePlaceGoalkeeper(Team(state), card));

    public bool SkillBoost(string? id, int target, int duplicate) => Act(id,
        (id, failed) => service.ActionSkillBoost(id, target, duplicate, failed),
        state => SimulateSkillBoost(Team(state), target, duplicate));

    public bool MoveCard(string? id, int card, Position to, FieldPosition? from) =>
        Act(id, (id, failed) => service.ActionMoveCard(id, card, to, failed), state => SimulateMove(Team(state), card, to, from));

    public bool PassBall(string? id, int receiver, FieldPosition? place) =>
        Act(id, (id, failed) => service.ActionPassBall(id, receiver, failed), state => SimulatePass(state.Ball, playerIndex, place));

    public bool DiscardCard(string? id, int card) =>
        Act(id, (id, failed) => service.DiscardCard(id, card, failed), state => SimulateDiscardCard(Team(state), card));

    public bool SkipDiscard(string? id) => Act(id, (id, failed) => service.DiscardCard(id, -1, failed));

    public bool ActivateAbility(string? id, int card, string ability) =>
        Act(id, (id, failed) => service.ActionActivateAbility(id, card, ability, failed));

    public bool PickActiveCards(string? id, IReadOnlyList<CardReference> cards) =>
        Act(id, (id, failed) => service.PickActiveCards(id, cards, failed));

    public bool PickSelectionCards(string? id, IReadOnlyList<CardReference> cards) =>
        Act(id, (id, failed) => service.PickSelectionCards(id, cards, failed));

    public bool Yield(string? id) => Act(id, service.ActionYield);

    /// <summary>Belongs to no request: it holds whatever has happened since the player was asked.</summary>
    public void Concede()
    {
        if (_isConceding || _newest is not { EndState: null } state)
            return;
        _isConceding = true;
        Predict(state, null);
        service.ConcedeGame(() =>
        {
            _isConceding = false;
            // The match may have gone on, but whatever the player has pressed since then has done nothing.
            RetryInput(_newest!);
        });
    }

    /// <summary>Whether the server still waits for the player's answer to this request.</summary>
    public bool IsOpen(string? id) =>
        id != null && id != _answered && !_isConceding && _newest?.InputRequired is { } request && request.Id == id
        && request.TeamIndex == playerIndex;

    bool Act(string? id, Action<string, Action> send, Action<GameState>? change = null)
    {
        if (!IsOpen(id))
            return false;
        var state = _newest!;
        _answered = id;
        Predict(state, change);
        send(id!, () =>
        {
            if (_answered == id)
                _answered = null;
            RetryInput(state);
        });
        return true;
    }

    void Predict(GameState state, Action<GameState>? change)
    {
        var prediction = state.Clone();
        prediction.InputRequired = null;
        change?.Invoke(prediction);
        show(prediction);
    }

    /// <summary>Takes a prediction back, unless a newer state has done that.</summary>
    void RetryInput(GameState state)
    {
        if (state == _newest)
            show(state);
    }

    TeamState Team(GameState state) => state.Teams[playerIndex];
}
