/*
 * Tells whether a phase has just begun, whose it is and what that side may do, for the ribbon to
 * announce. Without a new phase id the constructor returns early, and Show stays false.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Hud;

/// <summary>A phase begins.</summary>
public sealed record PhaseBannerModel() : IBannerModel
{
    public PhaseBannerModel(GameModel game) : this()
    {
        if (game.State.Phase is not { } phase || phase.Id == game.LastState?.Phase?.Id)
            return;
        Show = true;
        (Phase, CanPlayGoalkeeper, ActionLimit) = (phase.Phase, phase.CanPlayGoalkeeper, phase.ActionLimit);
        // Measured against the phase's team, so it is also true for an opponent who attacks.
        HasBall = game.State.Ball.Team == phase.Team;
        (PlayerName, IsPlayer) = (game.Teams[phase.Team].Data.Name, phase.Team == game.PlayerIndex);
    }

    public bool Show { get; init; }

    public GamePhase Phase { get; init; }

    /// <summary>The side whose phase it is has the ball.</summary>
    public bool HasBall { get; init; }

    public string PlayerName { get; init; } = "";

    public bool CanPlayGoalkeeper { get; init; }

    public int? ActionLimit { get; init; }

    public bool IsPlayer { get; init; }
}
