using System.Runtime.Serialization;
using Fieldmark.Client.Core.Data;
using Newtonsoft.Json;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>The present phase of a turn. A new id announces it.</summary>
public sealed class PhaseState
{
    public string? Id { get; set; }

    public GamePhase Phase { get; set; }

    public int Team { get; set; }

    public bool CanPlayGoalkeeper { get; set; }

    public int? ActionLimit { get; set; }
}

/// <summary>What a phase is for.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum GamePhase
{
    Invalid = 0,
    [EnumMember(Value = "positioning")] Positioning = 1,
    [EnumMember(Value = "fast")] Fast = 2,
}

/// <summary>The present part of the match. A new id announces it.</summary>
public sealed class HalfTimeState
{
    public string? Id { get; set; }

    public HalfTimeType Type { get; set; }
}

/// <summary>The parts of a match.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum HalfTimeType
{
    Invalid = 0,
    [EnumMember(Value = "firsthalf")] FirstHalf = 1,
    [EnumMember(Value = "halftime")] HalfTime = 2,
    [EnumMember(Value = "secondhalf")] SecondHalf = 3,
    [EnumMember(Value = "injurytime")] InjuryTime = 4,
}
