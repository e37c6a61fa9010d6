using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Hud;

/// <summary>A part of the match begins.</summary>
public sealed record HalfTimeBannerModel(bool Show, HalfTimeType Type) : IBannerModel
{
    public HalfTimeBannerModel(GameModel game) : this(false, HalfTimeType.Invalid)
    {
        if (game.State.HalfTimeState is { } period && period.Id != game.LastState?.HalfTimeState?.Id)
            (Show, Type) = (period.Type != HalfTimeType.Invalid, period.Type);
        HasBall = game.State.Ball is { Team: >= 0 and var team } ? team == game.PlayerIndex : null;
        IsBeforeBreak = game.State is { HalfTimeState.Type: HalfTimeType.FirstHalf } half && half.TurnNumber == half.MaxTurns / 2 - 1;
        IsLastTurn = game.State is { ExtraTurns: > 0 and var extra } state && state.TurnNumber == state.MaxTurns + extra - 1;
        CanScore = game.State.IsAtGoal(game.State.Ball.Team);
    }

    /// <summary>The player has the ball, or the opponent; none while nobody has.</summary>
    public bool? HasBall { get; init; }

    /// <summary>The first half is in its last turn.</summary>
    public bool IsBeforeBreak { get; init; }

    /// <summary>Extra time is in its last turn.</summary>
    public bool IsLastTurn { get; init; }

    /// <summary>Whoever has the ball can score in this turn.</summary>
    public bool CanScore { get; init; }
}
