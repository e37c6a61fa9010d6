namespace Fieldmark.Client.MatchState.Document;

/// <summary>One team: its cards and where they are. Everywhere else a card is named by its index in <see cref="Cards"/>.</summary>
public sealed class TeamState
{
    public int Goals { get; set; }

    public int MaxGoals { get; set; }

    public int Energy { get; set; }

    public CharacterState[] Cards { get; set; } = [];

    /// <summary>Only its length means something.</summary>
    public int[] Deck { get; set; } = [];

    public int[] Hand { get; set; } = [];

    public int[] DiscardPile { get; set; } = [];

    public int MaxHandSize { get; set; }

    /// <summary>The slots on the pitch, column by column; negative is an empty one.</summary>
    public int[][] ActiveCards { get; set; } = [];

    /// <summary>Negative for none.</summary>
    public int ActiveGoalkeeper { get; set; }

    public int? Strikes { get; set; }

    public int? StrikeLimit { get; set; }

    public ForceDiscardedState? ForceDiscardedState { get; set; }

    public SkipDiscardedAnimationState? SkipDiscardedAnimationState { get; set; }

    /// <summary>Length of the team's turn in seconds.</summary>
    public int? Duration { get; set; }

    /// <summary>End of the team's turn in Unix seconds of network time.</summary>
    public int? Deadline { get; set; }

    public TeamState Clone()
    {
        var copy = (TeamState)MemberwiseClone();
        copy.Cards = Array.ConvertAll(Cards, static card => card.Clone());
        copy.Hand = [.. Hand];
        copy.ActiveCards = Array.ConvertAll(ActiveCards, static column => (int[])[.. column]);
        return copy;
    }
}

/// <summary>The last card that the team was made to discard. A new id shows it once.</summary>
public sealed record ForceDiscardedState(string? Id, int Card);

/// <summary>The last card that goes to the discard pile without being seen to. A new id does it once.</summary>
public sealed record SkipDiscardedAnimationState(string? Id, int Card);
