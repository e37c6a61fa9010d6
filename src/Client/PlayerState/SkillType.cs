/*
 * Gives each skill a fixed number and, except for Invalid, a lower-case serialised name; Invalid
 * is the enum's default value and the argument handed to the JSON converter.
 */
using System.Runtime.Serialization;
using Fieldmark.Client.Core.Data;
using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState;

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
