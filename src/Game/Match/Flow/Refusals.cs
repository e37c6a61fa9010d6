using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Match.Flow;

/// <summary>A rule that forbids what the player has just tried. Each has words of its own.</summary>
public enum Refusal
{
    OpponentsTurn,
    PickFirst,
    FollowLesson,
    FinishLesson,
    KeepGoalkeeper,
    GoalkeeperWaits,
    GoalkeeperPlaysInGoal,
    OwnHalfOnly,
    GoalIsForGoalkeeper,
    NotEnoughEnergy,
    OnlyFastCards,
    CarrierStays,
    GoalkeeperStays,
    CardRests,
    NoMoveInFastPhase,
    MoveTooFar,
    BallInTheWay,
    PassTooFar,
    EnoughPasses,
    ReceiverRests,
    PassToOpponent,
    AbilityNeedsPitch,
    AbilityNeedsPositioning,
    AbilityNeedsRest,
    AbilityNeedsOpponent,
    AbilityNeedsBall,
}

/// <summary>
/// Names the rule that forbids a move, or none for a move that the server has offered. The server only says what is possible, so the
/// reasons follow from the state.
/// </summary>
static class Refusals
{
    /// <summary>Playing a card of the hand.</summary>
    /// <param name="place">Where it was let go; none for beside everything, which is fine for a card that has a place.</param>
    /// <param name="isOwnHalf">The place is one of the player's own.</param>
    public static Refusal? OfPlaying(CharacterModel card, FieldPosition? place, bool isOwnHalf = true)
    {
        if (RequestOf(card.Team.Game) is { Type: InputRequired.DiscardCard } discard)
            return MatchJson.Read<DiscardCardInputPayload>(discard.Payload)?.Cards.Contains(card.CardIndex) == true
                ? null : Refusal.KeepGoalkeeper;
        if (Moves(card.Team.Game, out var moves) is { } refusal)
            return refusal;

        var (team, phase) = (card.Team, card.Team.Game.State.Phase);
        var free = moves.PossibleDeployment.GetValueOrDefault(card.CardIndex, []).Select(static option => option.Slot);
        var boosted = moves.PossibleSkillBoosts.GetValueOrDefault(card.CardIndex, []).Select(mate => team.Cards[mate].Position!.Value);
        var slots = free.Concat(boosted.Select(static place => place.Position)).ToList();
        var fitsInGoal = moves.GoalkeepersToPlace.Contains(card.CardIndex);
        var isPossible = place switch
        {
            _ when place == null || !isOwnHalf => slots.Count > 0 || fitsInGoal,
            { Goalkeeper: true } => fitsInGoal,
            { Position: var slot } => slots.Contains(slot),
        };
        if (isPossible)
            return isOwnHalf ? null : Refusal.OwnHalfOnly;

        var isGoalkeeper = card.Data.Position == PlayerPosition.Goalkeeper;
        if (isGoalkeeper && phase is not { CanPlayGoalkeeper: true })
            return Refusal.GoalkeeperWaits;
        if (place is { Goalkeeper: true } && !isGoalkeeper)
            return Refusal.GoalIsForGoalkeeper;
        // Named before the price, since no energy would help.
        if (phase is { Phase: GamePhase.Fast } && !card.Data.Fast)
            return Refusal.OnlyFastCards;
        if (card.State.Cost.Value > team.State.Energy)
            return Refusal.NotEnoughEnergy;
        return isGoalkeeper && place is { Goalkeeper: false } ? Refusal.GoalkeeperPlaysInGoal : Refusal.FollowLesson;
    }

    /// <summary>Moving a card on the pitch.</summary>
    /// <param name="slot">None when the card can't even be taken up.</param>
    public static Refusal? OfMoving(CharacterModel card, Position? slot)
    {
        if (Moves(card.Team.Game, out var moves) is { } refusal)
            return refusal;
        var slots = moves.PossibleMoves.GetValueOrDefault(card.CardIndex, []);
        if (card.Position is not { Goalkeeper: false } position)
            return Refusal.GoalkeeperStays;
        if (slot is { } wanted ? slots.Contains(wanted) || wanted == position.Position : slots.Length > 0)
            return null;
        if (HasBall(card.Team, position.Position))
            return Refusal.CarrierStays;
        if (card.State.Exhaustion > 0)
            return Refusal.CardRests;
        if (card.Team.Game.State.Phase is { Phase: GamePhase.Fast })
            return Refusal.NoMoveInFastPhase;
        return slot switch
        {
            { } target when HasBall(card.Team, target) => Refusal.BallInTheWay,
            { } target when !IsNear(target, position.Position) => Refusal.MoveTooFar,
            _ => Refusal.FollowLesson,
        };
    }

    /// <summary>Passing the ball to a card. Whoever has it already is no wrong receiver, but none at all.</summary>
    public static Refusal? OfPassing(CharacterModel receiver)
    {
        var game = receiver.Team.Game;
        if (Moves(game, out var moves) is { } refusal)
            return refusal;
        if (!receiver.IsPlayer)
            return Refusal.PassToOpponent;
        if (moves.ValidReceivers.Contains(receiver.CardIndex))
            return null;
        if (receiver.Position is not { } position || HasBall(receiver.Team, position.Position))
            return null;
        if (receiver.State.Exhaustion > 0)
            return Refusal.ReceiverRests;
        if (!IsNear(position.Position, game.State.Ball.Position))
            return Refusal.PassTooFar;
        return game.State.Ftue.Stage == null ? Refusal.EnoughPasses : Refusal.FollowLesson;
    }

    /// <summary>Using an ability that is neither used up nor too dear.</summary>
    public static Refusal? OfAbility(CharacterModel card, AbilityModel ability)
    {
        if (ability.CanActivate)
            return null;
        if (card.Position == null)
            return Refusal.AbilityNeedsPitch;
        if (Moves(card.Team.Game, out _) is { } refusal)
            return refusal;
        if (card.Team.Game.State.Phase is { Phase: GamePhase.Fast })
            return Refusal.AbilityNeedsPositioning;
        if (card.State.Exhaustion > 0)
            return Refusal.AbilityNeedsRest;
        if (ability.IsSurge && card.Team.Game.State.Ball.Team != card.Team.TeamIndex)
            return Refusal.AbilityNeedsBall;
        var opponents = card.Team.Game.Teams[1 - card.Team.TeamIndex];
        return !ability.IsSurge && opponents.ActiveCards.All(static column => column.All(static slot => slot.Card == null))
            ? Refusal.AbilityNeedsOpponent
            : Refusal.FollowLesson;
    }

    static InputRequired? RequestOf(GameModel game) =>
        game.State.InputRequired is { } request && request.TeamIndex == game.PlayerIndex ? request : null;

    static Refusal? Moves(GameModel game, out ChooseActionInputPayload moves)
    {
        moves = new();
        if (RequestOf(game) is not { } request)
            return Refusal.OpponentsTurn;
        if (request.Type != InputRequired.ChooseAction)
            return Refusal.PickFirst;
        moves = MatchJson.Read<ChooseActionInputPayload>(request.Payload) ?? moves;
        return null;
    }

    static bool HasBall(TeamModel team, Position slot) =>
        team.Game.State.Ball is var ball && ball.Team == team.TeamIndex && ball.Position == slot;

    static bool IsNear(Position slot, Position other) => Math.Abs(slot.X - other.X) <= 1;
}
