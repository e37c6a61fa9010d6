using Fieldmark.Client.Core;

namespace Fieldmark.Client.MatchState;

/// <summary>The question before a match is given up.</summary>
public sealed class SurrenderConfirmationScreenModel
{
    /// <summary>Empty as long as nobody knows it.</summary>
    public string OpponentName { get; init; } = "";

    public GameMode Mode { get; init; } = GameMode.Friendly;

    /// <summary>What giving up takes from the goal difference in the cup.</summary>
    public int MaxGoals { get; init; } = 3;

    /// <summary>Nobody loses to an opponent who isn't there yet.</summary>
    public bool HasBegun { get; init; } = true;

    /// <summary>Friendlies still have to open it.</summary>
    public bool IsCupLocked { get; init; }

    public Action? Confirm { get; set; }

    public Action? Cancel { get; set; }
}
