using System.Runtime.Serialization;
using Fieldmark.Client.Core.Data;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>Something to be told in passing. A new id tells it once.</summary>
public sealed class BannerState
{
    public string? Id { get; set; }

    public BannerType Type { get; set; }

    public JObject? Payload { get; set; }
}

/// <summary>What a banner tells.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum BannerType
{
    Invalid = 0,
    [EnumMember(Value = "discard")] Discard = 1,
    [EnumMember(Value = "attackSkipped")] AttackSkipped = 2,
}

/// <summary>Payload: a team has too many cards. Only its own player is told.</summary>
public sealed class DiscardBannerPayload
{
    public int Team { get; set; }

    public int NumToDiscard { get; set; }
}

/// <summary>Payload: there is no attack in this turn.</summary>
public sealed class AttackSkippedBannerPayload
{
    public AttackSkippedReason Reason { get; set; }
}

/// <summary>Why there is no attack.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum AttackSkippedReason
{
    Invalid = 0,
    [EnumMember(Value = "undefended")] Undefended = 1,
    [EnumMember(Value = "attackerExhausted")] AttackerExhausted = 2,
    [EnumMember(Value = "looseBall")] LooseBall = 3,
}
