using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Client.MatchState.Models;

/// <summary>One slot of a team's grid.</summary>
public sealed class SlotModel(TeamModel team, CharacterModel? card, Position position)
{
    public TeamModel Team { get; } = team;

    public CharacterModel? Card { get; } = card;

    public Position Position { get; } = position;

    /// <summary>Some card may be placed here.</summary>
    public bool ValidPlace { get; internal set; }

    /// <summary>The card that is being placed may be placed here.</summary>
    public bool CanPlace { get; internal set; }

    public bool Placing { get; internal set; }

    public bool CanMove { get; internal set; }

    public bool Moving { get; internal set; }
}

/// <summary>The slot of a team's goalkeeper.</summary>
public sealed class GoalkeeperModel(TeamModel team, CharacterModel? card)
{
    public TeamModel Team { get; } = team;

    public CharacterModel? Card { get; } = card;

    public bool ValidPlace { get; internal set; }

    public bool CanPlace { get; internal set; }

    public bool Placing { get; internal set; }
}
