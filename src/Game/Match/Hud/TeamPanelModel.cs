using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Hud;

/// <summary>How a team stands.</summary>
public sealed record TeamPanelModel()
{
    public TeamPanelModel(TeamModel team, bool screenVisible, bool goalVisible, bool energyVisible) : this()
    {
        var state = team.State;
        (Name, GoalScore, MaxGoals, Energy) = (team.Data.Name, state.Goals, state.MaxGoals, state.Energy);
        (DeckSize, DiscardPileSize) = (state.Deck.Length, state.DiscardPile.Length);
        (Strikes, MaxStrikes) = (state.Strikes, state.StrikeLimit);
        (ScreenVisible, GoalVisible, EnergyVisible) = (screenVisible, goalVisible, energyVisible);
        SkipDiscardedAnimation = state.SkipDiscardedAnimationState is { } skip
            && skip.Id != team.LastState?.SkipDiscardedAnimationState?.Id;
        HasBall = team.Game.State.Ball is { Team: >= 0 and var side } ? side == team.TeamIndex : null;
        NewStage = team.Game.Ftue.NewStage;
    }

    public string Name { get; init; } = "";

    /// <summary>The team attacks, or defends; none while nobody has the ball.</summary>
    public bool? HasBall { get; init; }

    public int GoalScore { get; init; }

    /// <summary>The goals that win the match.</summary>
    public int MaxGoals { get; init; }

    public int DeckSize { get; init; }

    public int DiscardPileSize { get; init; }

    public int Energy { get; init; }

    public int? Strikes { get; init; }

    public int? MaxStrikes { get; init; }

    /// <summary>A duel or the flip for the ball may cover the panel.</summary>
    public bool ScreenVisible { get; init; }

    public bool GoalVisible { get; init; } = true;

    public bool EnergyVisible { get; init; } = true;

    /// <summary>What one side gains, the other loses. Only the screen knows both.</summary>
    public bool StealEnergy { get; set; }

    public bool SkipDiscardedAnimation { get; init; }

    /// <summary>Says what a sign of the panel counts.</summary>
    public Action<LocTextData, SceneObject>? Explain { get; set; }

    /// <summary>The cue of a lesson that begins with this state.</summary>
    public string? NewStage { get; init; }
}
