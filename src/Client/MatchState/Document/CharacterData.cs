using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>What never changes about a card in a match.</summary>
public sealed class CharacterData
{
    public SkillType[] SkillTypes { get; set; } = [];

    public string? Club { get; set; }

    public bool Fast { get; set; }

    public PlayerPosition Position { get; set; }

    public string FirstName { get; set; } = "";

    public string SecondName { get; set; } = "";
}
