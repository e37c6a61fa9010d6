namespace Fieldmark.Client.MatchState.Document;

/// <summary>What is known of the two players from the start.</summary>
public sealed class GameContext
{
    public TeamData[] TeamData { get; set; } = [];
}

/// <summary>The player of one team.</summary>
public sealed class TeamData
{
    public string Name { get; set; } = "";

    public PlayerCustomisation? Customisation { get; set; }

    public CompetitionState? Competition { get; set; }
}

/// <summary>The ids of the cosmetics that a player wears.</summary>
public sealed class PlayerCustomisation
{
    public string? Avatar { get; set; }

    public string? Banner { get; set; }

    public string? Ball { get; set; }

    public string? CardBack { get; set; }
}

/// <summary>A player's standing in the competition.</summary>
public sealed class CompetitionState
{
    public int CurrentLeague { get; set; }

    public int CurrentPoints { get; set; }

    public int CurrentWins { get; set; }

    public int CurrentLoses { get; set; }

    public int CurrentDraws { get; set; }

    public int CurrentGoalDifference { get; set; }
}
