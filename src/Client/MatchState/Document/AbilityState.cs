using System.Runtime.Serialization;
using Fieldmark.Client.Core.Data;
using Newtonsoft.Json;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>One ability of a card.</summary>
public sealed class AbilityState
{
    public AbilityType Type { get; set; }

    /// <summary>The energy that activating it takes.</summary>
    public int Cost { get; set; }

    public bool Exhaust { get; set; }

    public bool Used { get; set; }

    public AbilityActiveType ActiveType { get; set; }
}

/// <summary>What an ability does.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum AbilityType
{
    Invalid = 0,
    [EnumMember(Value = "activate")] Activate = 1,
    [EnumMember(Value = "champion")] Champion = 2,
    [EnumMember(Value = "deploy")] Deploy = 3,
    [EnumMember(Value = "firstTouch")] FirstTouch = 4,
    [EnumMember(Value = "playmaker")] Playmaker = 5,
    [EnumMember(Value = "stunned")] Stunned = 6,
    [EnumMember(Value = "support")] Support = 7,
    [EnumMember(Value = "teamwork")] Teamwork = 8,
    [EnumMember(Value = "tikiTaka")] TikiTaka = 9,
    [EnumMember(Value = "resilience")] Resilience = 10,
    [EnumMember(Value = "revitalizer")] Revitalizer = 11,
    [EnumMember(Value = "shotblocker")] Shotblocker = 12,
    [EnumMember(Value = "removePositionPenalty")] RemovePositionPenalty = 13,
    [EnumMember(Value = "longball")] LongBall = 14,

    /// <summary>Never sent: the client's own icon for a card that flips more than usual.</summary>
    SkillFlips = 15,

    [EnumMember(Value = "leadership")] Leadership = 16,
    [EnumMember(Value = "captain")] Captain = 17,
    [EnumMember(Value = "manMarking")] ManMarking = 18,
    [EnumMember(Value = "zonalMarking")] ZonalMarking = 19,
}

/// <summary>Whether an ability can still take effect, or does.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum AbilityActiveType
{
    Invalid = 0,
    [EnumMember(Value = "inactive")] Inactive = 1,
    [EnumMember(Value = "ready")] Ready = 2,
    [EnumMember(Value = "active")] Active = 3,
}
