/*
 * Maps positions to their lower-case JSON names, and hands the converter Invalid, which as zero is
 * also what an unset field holds.
 */
using System.Runtime.Serialization;
using Fieldmark.Client.Core.Data;
using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState;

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
