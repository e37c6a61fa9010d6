using System.Runtime.Serialization;
using Fieldmark.Client.Core.Data;
using Newtonsoft.Json;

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

/// <summary>What a footballer is good at.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum SkillType
{
    Invalid = 0,
    [EnumMember(Value = "strength")] Strength = 1,
    [EnumMember(Value = "speed")] Speed = 2,
    [EnumMember(Value = "control")] Control = 3,
    [EnumMember(Value = "accuracy")] Accuracy = 4,
    [EnumMember(Value = "leadership")] Leadership = 5,
}

/// <summary>Where a footballer plays.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum PlayerPosition
{
    Invalid = 0,
    [EnumMember(Value = "goalkeeper")] Goalkeeper = 1,
    [EnumMember(Value = "defender")] Defender = 2,
    [EnumMember(Value = "midfielder")] Midfielder = 3,
    [EnumMember(Value = "forward")] Forward = 4,
}
