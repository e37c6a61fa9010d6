namespace Fieldmark.Client.MatchState.Document;

/// <summary>How a match has ended.</summary>
public sealed class EndState
{
    /// <summary>Negative for a draw.</summary>
    public int WinningTeam { get; set; }

    /// <summary>It ended by concession or by strikes, not by goals or time.</summary>
    public bool Conceded { get; set; }

    /// <summary>A cup match that began in an earlier week than the one it counts for.</summary>
    public bool InNewWeek { get; set; }

    public TeamEndState[] Teams { get; set; } = [];
}

/// <summary>What a team has at the end.</summary>
public sealed class TeamEndState
{
    public int Goals { get; set; }
}
