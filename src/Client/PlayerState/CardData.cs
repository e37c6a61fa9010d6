using System.Runtime.Serialization;
using System.Text;
using Fieldmark.Client.Core.Data;
using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState;

/// <summary>A card as "card-data.json" defines it.</summary>
public sealed record CardData
{
    public string Id { get; init; } = "";

    /// <summary>The collector's number that is printed on the card.</summary>
    public string? Number { get; init; }

    public CardTier Tier { get; init; }

    public CardWave Wave { get; init; }

    public string FirstName { get; init; } = "";

    public string SecondName { get; init; } = "";

    public string? Club { get; init; }

    public CardAbility[] Abilities { get; init => field = value ?? []; } = [];

    public PlayerPosition Position { get; init; }

    public SkillType[] SkillTypes { get; init => field = value ?? []; } = [];

    public CardStat Cost { get; init; }

    public CardStat Attack { get; init; }

    public CardStat Defence { get; init; }

    public CardStat Skill { get; init; }

    public CardBoost[] Boosts { get; init => field = value ?? []; } = [];

    public Variant? Variant { get; init; }

    public int Season { get; init; }

    /// <summary>A card for previews.</summary>
    public static CardData Example => new()
    {
        Id = "CARD_00_00625",
        Number = "625",
        Tier = CardTier.Tier9,
        Wave = CardWave.Wave1,
        FirstName = "Milo",
        SecondName = "Harrow",
        Club = "Linden Rovers",
        Position = PlayerPosition.Forward,
        SkillTypes = [SkillType.Strength, SkillType.Control],
        Cost = new(5, 5),
        Attack = new(9, 9),
        Defence = new(1, 1),
        Skill = new(8, 8),
        Abilities =
        [
            new("CARD_00_00625_RESILIENCE", "<color=#FEB584><style=AbilityHeading><uppercase>Resilience</uppercase></style></color>", ""),
            new(
                "CARD_00_00625_TIKITAKA", "<color=#317C2B><style=AbilityHeading><uppercase>Tiki-Taka</uppercase></style></color>",
                "<color=#000000>Opponent -1 Energy.</color>"),
        ],
    };

    public static CardData GetExampleWithTier(CardTier tier) => Example with { Tier = tier };

    [JsonIgnore]
    public string AbilityText => GetAbilityText(Abilities);

    /// <summary>The card with its texts in a language, as far as they have been translated.</summary>
    public CardData In(string language) =>
        Abilities.Length == 0 ? this : this with { Abilities = [.. Abilities.Select(ability => ability.In(language))] };

    /// <summary>Titles and descriptions, each on its own line.</summary>
    public static string GetAbilityText(IEnumerable<CardAbility> abilities)
    {
        var text = new StringBuilder();
        foreach (var line in abilities.SelectMany(ability => new[] { ability.Title, ability.Description })
            .Where(line => !string.IsNullOrEmpty(line)))
            text.Append(line).Append('\n');
        return text.ToString();
    }
}

/// <summary>A number on a card: as it is now, and as it is printed.</summary>
public record struct CardStat(int BaseValue, int Value);

/// <summary>The texts of one ability; they carry markup.</summary>
public record struct CardAbility(string Id, string? Title, string? Description)
{
    public sealed record Texts(string? Title, string? Description)
    {
        public string? Rule { get; init; }
    }

    /// <summary>What the ability does, if the card has no room to say so.</summary>
    public string? Rule { get; init; }

    /// <summary>What the ability does, printed or not.</summary>
    [JsonIgnore]
    public readonly string? Explanation => string.IsNullOrEmpty(Description) ? Rule : Description;

    /// <summary>The same texts in other languages, by two letters.</summary>
    public Dictionary<string, Texts>? Translations { get; init; }

    public CardAbility In(string language) =>
        Translations?.GetValueOrDefault(language) is { } texts
            ? this with { Title = texts.Title, Description = texts.Description, Rule = texts.Rule }
            : this;
}

/// <summary>Something that makes a card stronger for a while. Only that it is there counts.</summary>
public sealed record CardBoost;

/// <summary>What makes a card a variant of another one.</summary>
/// <param name="Type">"parallel" is the same card in another finish, which <paramref name="Code"/> names.</param>
/// <param name="FilterCode">What the collection's filter looks for; without one, the code.</param>
public sealed record Variant(string? Type, string? ParentId, string? Code, string? FilterCode);

/// <summary>With which wave a card came out.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum CardWave
{
    Invalid = 0,
    [EnumMember(Value = "WAVE 1")] Wave1 = 1,
    [EnumMember(Value = "WAVE 2")] Wave2 = 2,
    [EnumMember(Value = "WAVE 3")] Wave3 = 3,
    [EnumMember(Value = "WAVE 4")] Wave4 = 4,
    [EnumMember(Value = "CHROME")] Chrome = 5,
    [EnumMember(Value = "WEEKLY")] Weekly = 6,
    [EnumMember(Value = "FTUE")] FTUE = 7,
    [EnumMember(Value = "T.15")] T15 = 8,
}
