using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>An attack. Without an id there is none; a new id begins one.</summary>
public sealed class AttackState
{
    public string? Id { get; set; }

    public int AttackingTeam { get; set; }

    /// <summary>Null while it is open; negative when neither side won.</summary>
    public int? WinningTeam { get; set; }

    public TeamAttackState[] Teams { get; set; } = [];
}

/// <summary>One side of an attack.</summary>
public sealed class TeamAttackState
{
    public int Card { get; set; }

    public int RemainingFlips { get; set; }

    public FlippedCard[] FlippedCards { get; set; } = [];
}

/// <summary>A card that was flipped from the deck to help.</summary>
public sealed class FlippedCard
{
    public int Card { get; set; }

    public bool Matches { get; set; }

    public SkillType[] MatchingSkills { get; set; } = [];

    public int Boost { get; set; }

    public int BonusBoost { get; set; }
}

/// <summary>The flip that decides who begins. A new id shows it once.</summary>
public sealed class PossessionFlip
{
    public string? Id { get; set; }

    /// <summary>One card for each team.</summary>
    public int[] Cards { get; set; } = [];

    /// <summary>-1 for a draw.</summary>
    public int WinningTeam { get; set; }

    /// <summary>Who has the ball after a draw; -1 for nobody.</summary>
    public int WinningTeamOnEmptyDeck { get; set; }
}
