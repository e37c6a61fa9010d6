/*
 * Names the card tiers for JSON, with an explicit text where a blank keeps the member's own name
 * from matching.
 */
using System.Runtime.Serialization;
using Fieldmark.Client.Core.Data;
using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState;

/// <summary>How rare a card is, from common to unique.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum CardTier
{
    Invalid = 0,
    Base = 1,
    /// <summary>
    /// ToAPI builds its text from the number, so Tier2 to Tier9 must keep the values 2 to 9.
    /// </summary>
    [EnumMember(Value = "Tier 2")] Tier2 = 2,
    [EnumMember(Value = "Tier 3")] Tier3 = 3,
    [EnumMember(Value = "Tier 4")] Tier4 = 4,
    [EnumMember(Value = "Tier 5")] Tier5 = 5,
    [EnumMember(Value = "Tier 6")] Tier6 = 6,
    [EnumMember(Value = "Tier 7")] Tier7 = 7,
    [EnumMember(Value = "Tier 8")] Tier8 = 8,
    [EnumMember(Value = "Tier 9")] Tier9 = 9,
    Collector = 10,
    [EnumMember(Value = "Fieldmark Performers")] FieldmarkPerformers = 11,
    Exclusive = 12,
}
