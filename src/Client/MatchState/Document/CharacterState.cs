namespace Fieldmark.Client.MatchState.Document;

/// <summary>One card in the match.</summary>
public sealed class CharacterState
{
    /// <summary>What card it is: a key of <see cref="GameState.CharacterData"/>.</summary>
    public string Id { get; set; } = "";

    /// <summary>This very card, unlike any other in the match.</summary>
    public string Uid { get; set; } = "";

    public int Exhaustion { get; set; }

    public Dictionary<string, AbilityState> Abilities { get; set; } = [];

    public CharacterStat Cost { get; set; }

    public CharacterStat Skill { get; set; }

    public CharacterStat Attack { get; set; }

    public CharacterStat Defence { get; set; }

    public CharacterStat SkillFlips { get; set; }

    public SkillBoostState? SkillBoost { get; set; }

    public CharacterState Clone() => (CharacterState)MemberwiseClone();
}

/// <summary>A number on a card: as it is now, and as it is printed.</summary>
public record struct CharacterStat(int Value, int BaseValue);

/// <summary>The duplicate that a card was boosted with.</summary>
public sealed record SkillBoostState(string? Id, int Card);
