using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>Where the ball is, how it got there, and whether the player may pass it.</summary>
public sealed class BallModel
{
    public BallModel(GameModel game)
    {
        var ball = game.State.Ball;
        (Position, MovementType) = (ball.Position, ball.MovementType);
        if (game.Teams.ElementAtOrDefault(ball.Team) is { } team)
        {
            PlayerHasPossession = team.IsPlayer;
            IsOwned = team.ActiveCards.ElementAtOrDefault(Position.X)?.ElementAtOrDefault(Position.Y)?.Card != null;
        }
        HasActed = game.HasActed;
        CanPass = game.PlayerTeam.Cards.Any(static card => card.ValidReceiver);
        BallId = game.Teams[0].Data.Customisation?.Ball;
    }

    /// <summary>None while nobody has the ball.</summary>
    public bool? PlayerHasPossession { get; }

    /// <summary>A card stands on its slot.</summary>
    public bool IsOwned { get; }

    public Position Position { get; }

    public MovementType MovementType { get; }

    public bool CanPass { get; }

    /// <inheritdoc cref="GameModel.HasActed"/>
    public bool HasActed { get; }

    /// <summary>Told when the ball is pressed and let go: that is enough to see where a pass can go.</summary>
    public Action<bool>? Held { get; set; }

    /// <summary>Told when the ball was let go where it can't be passed, and over what.</summary>
    public Action<SceneObject?>? Refused { get; set; }

    /// <summary>Both players see the first team's ball.</summary>
    public string? BallId { get; }
}
