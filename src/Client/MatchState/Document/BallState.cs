using System.Runtime.Serialization;
using Fieldmark.Client.Core.Data;
using Newtonsoft.Json;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>Where the ball is, and how it got there.</summary>
public sealed class BallState
{
    /// <summary>The team that has it; negative when it is loose.</summary>
    public int Team { get; set; }

    /// <summary>A slot of that team.</summary>
    public Position Position { get; set; }

    public MovementType MovementType { get; set; }

    public BallState Clone() => (BallState)MemberwiseClone();
}

/// <summary>A slot on a team's half: column and row.</summary>
public record struct Position(int X, int Y);

/// <summary>A card of either team.</summary>
public record struct CardReference(int Team, int Card);

/// <summary>How the ball got where it is.</summary>
[JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
public enum MovementType
{
    Invalid = 0,
    [EnumMember(Value = "possessionFlip")] PossessionFlip = 1,
    [EnumMember(Value = "reset")] Reset = 2,
    [EnumMember(Value = "pass")] Pass = 3,
    [EnumMember(Value = "recover")] Recover = 4,
    [EnumMember(Value = "tackle")] Tackle = 5,
}
