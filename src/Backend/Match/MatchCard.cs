using System.Text.Json.Serialization;

namespace Fieldmark.Backend.Match;

/// <summary>Where a footballer plays.</summary>
public enum PlayingPosition
{
    Goalkeeper = 1,
    Defender,
    Midfielder,
    Forward,
}

/// <summary>The skills of a card; the icons that a flipped card is matched against.</summary>
[Flags]
public enum Skills
{
    None = 0,
    Strength = 1,
    Speed = 2,
    Control = 4,
    Accuracy = 8,
    Leadership = 16,
}

/// <summary>What an ability does. The last part of an ability's id names it.</summary>
public enum AbilityKind
{
    Stun,
    Boost,
    Champion,
    Deploy,
    FirstTouch,
    Playmaker,
    Support,
    Teamwork,
    TikiTaka,
    Resilience,
    Revitalizer,
    Shotblocker,
    RemovePositionPenalty,
    Longball,
    Leadership,
    Captain,
    ManMarking,
    ZonalMarking,
}

/// <summary>One ability of a card.</summary>
public sealed record CardAbility(string Id, AbilityKind Kind)
{
    /// <summary>Only what a player activates himself is paid for.</summary>
    public int Cost => Kind is AbilityKind.Stun or AbilityKind.Boost ? 2 : 0;
}

/// <summary>A card as the match needs it: its printed values, and what its ability ids mean.</summary>
public sealed record MatchCard(
    string Id, string FirstName, string SecondName, string Club, PlayingPosition Position,
    int Cost, int Attack, int Defence, int Skill, Skills Skills, IReadOnlyList<string> AbilityIds)
{
    /// <summary>The abilities in printed order. "Fast" is a property of the card and no entry of its own.</summary>
    [JsonIgnore]
    public IReadOnlyList<CardAbility> Abilities { get; } = AbilityIds.Where(id => !IsFast(id)).Select(Read).ToArray();

    /// <summary>The card may be played in the fast phase.</summary>
    [JsonIgnore]
    public bool Fast { get; } = AbilityIds.Any(IsFast);

    readonly int kinds = AbilityIds.Where(id => !IsFast(id)).Select(Read).Aggregate(0, (kinds, ability) => kinds | 1 << (int)ability.Kind);

    public bool Has(AbilityKind kind) => (kinds & 1 << (int)kind) != 0;

    /// <summary>Two cards of one footballer, so that the one can boost the other.</summary>
    public bool IsSameFootballer(MatchCard other) => FirstName == other.FirstName && SecondName == other.SecondName;

    static bool IsFast(string abilityId) => abilityId.EndsWith("_FAST", StringComparison.Ordinal);

    static CardAbility Read(string id)
    {
        var name = id[(id.LastIndexOf('_') + 1)..];
        return Enum.TryParse<AbilityKind>(name, ignoreCase: true, out var kind) && !char.IsDigit(name[0])
            ? new(id, kind)
            : throw new ArgumentException($"The ability \"{id}\" ends in no known kind.");
    }
}
