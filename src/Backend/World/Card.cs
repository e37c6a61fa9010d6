using System.Globalization;

namespace Fieldmark.Backend.World;

/// <summary>Rarity, from the most common to the rarest; the last three are given, not drawn like the others.</summary>
public enum CardTier { Base = 1, Tier2, Tier3, Tier4, Tier5, Tier6, Tier7, Tier8, Tier9, Collector, FieldmarkPerformers, Exclusive }

/// <summary>The release that a card belongs to.</summary>
public enum CardWave { Wave1 = 1, Wave2, Wave3, Wave4, Chrome, Weekly, Ftue, T15 }

public enum CardPosition { Goalkeeper = 1, Defender, Midfielder, Forward }

public enum CardSkill { Strength = 1, Speed, Control, Accuracy, Leadership }

/// <summary>What an ability does in a match; an ability's id ends in this name in capitals.</summary>
public enum CardAbilityKind
{
    Stun, Boost, Fast, Deploy, Playmaker, Revitalizer, FirstTouch, TikiTaka, Champion, Resilience, Support, Leadership,
    Teamwork, Captain, ManMarking, ZonalMarking, LongBall, RemovePositionPenalty, Shotblocker,
}

/// <summary>One ability as printed on a card. The title carries the markup of the client's text renderer.</summary>
public sealed record CardAbility(string Id, CardAbilityKind Kind, Words Title, Words Description);

/// <summary>
/// A special printing of another card. A parallel's <see cref="Code"/> is how many copies exist; an exclusive card has none.
/// </summary>
public sealed record CardVariant(string Type, string ParentId, string Code)
{
    public const string Parallel = "parallel";
    public const string Exclusive = "exclusive";

    public string FilterCode => Code == "" ? "" : "#" + Code;

    /// <summary>How many copies there can ever be; null for no limit.</summary>
    public int? Limit() => Type == Parallel ? int.Parse(Code, CultureInfo.InvariantCulture) : null;
}

/// <summary>A card of the game: what is printed on it and what it is worth in a match.</summary>
public sealed record Card
{
    public required string Id { get; init; }

    /// <summary>The collector number printed on the card, "014".</summary>
    public required string Number { get; init; }

    public required int Season { get; init; }
    public required CardTier Tier { get; init; }
    public required CardWave Wave { get; init; }

    /// <summary>Two cards of one footballer share both names, which is what lets one boost the other in a match.</summary>
    public required string FirstName { get; init; }

    public required string SecondName { get; init; }
    public required string Club { get; init; }
    public required CardPosition Position { get; init; }
    public required IReadOnlyList<CardSkill> Skills { get; init; }
    public required IReadOnlyList<CardAbility> Abilities { get; init; }
    public required int Cost { get; init; }
    public required int Attack { get; init; }
    public required int Defence { get; init; }
    public required int Skill { get; init; }
    public CardVariant? Variant { get; init; }

    public bool IsGoalkeeper => Position == CardPosition.Goalkeeper;

    /// <summary>Collector and exclusive cards are for the album; the deck editor does not offer them.</summary>
    public bool IsPlayable => Tier is not (CardTier.Collector or CardTier.Exclusive);

    public bool Has(CardAbilityKind kind) => Abilities.Any(ability => ability.Kind == kind);
}
