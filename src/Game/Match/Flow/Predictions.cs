/*
 * Applies a player's action directly to the TeamState or BallState passed in, so the caller must
 * pass one it may alter. Methods that spend a card share two helpers, which assign new Hand and
 * DiscardPile collections instead of editing the old ones.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Flow;

/// <summary>What the player sees of his own actions before the server answers. Each changes a copy of a state.</summary>
static class Predictions
{
    public static void SimulatePlaceCard(TeamState team, int card, Position slot)
    {
        // Must run before the slot is overwritten, or the index of the card lying there is lost.
        Discard(team, team.ActiveCards[slot.X][slot.Y]);
        team.ActiveCards[slot.X][slot.Y] = card;
        TakeFromHand(team, card);
    }

    public static void SimulatePlaceGoalkeeper(TeamState team, int card)
    {
        Discard(team, team.ActiveGoalkeeper);
        team.ActiveGoalkeeper = card;
        TakeFromHand(team, card);
    }

    public static void SimulatePass(BallState ball, int team, FieldPosition? receiver)
    {
        // With no receiver, or the goalkeeper as receiver, the ball stays as it was.
        if (receiver is { Goalkeeper: false, Position: var slot })
            (ball.Team, ball.Position, ball.MovementType) = (team, slot, MovementType.Pass);
    }

    /// <summary>A move onto another card swaps the two.</summary>
    public static void SimulateMove(TeamState team, int card, Position to, FieldPosition? current)
    {
        if (current is not { Goalkeeper: false, Position: var from })
            return;
        // The target's content is saved first: with 4 moving onto 7, the old slot gets 7, then the
        // target gets 4. An empty target's negative index moves back likewise.
        team.ActiveCards[from.X][from.Y] = team.ActiveCards[to.X][to.Y];
        team.ActiveCards[to.X][to.Y] = card;
    }

    public static void SimulateSkillBoost(TeamState team, int target, int duplicate)
    {
        team.Cards[target].SkillBoost = new SkillBoostState("", duplicate);
        SimulateDiscardCard(team, duplicate);
    }

    public static void SimulateDiscardCard(TeamState team, int card)
    {
        TakeFromHand(team, card);
        Discard(team, card);
    }

    static void TakeFromHand(TeamState team, int card) => team.Hand = Array.FindAll(team.Hand, other => other != card);

    static void Discard(TeamState team, int card)
    {
        // A negative index means no card, so filling an empty place adds nothing to the pile; 0 is
        // a real card.
        if (card >= 0)
            team.DiscardPile = [.. team.DiscardPile, card];
    }
}
