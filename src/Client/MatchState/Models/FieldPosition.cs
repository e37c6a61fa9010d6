using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Client.MatchState.Models;

/// <summary>Any place on a team's half: a slot of the grid, or the goalkeeper's.</summary>
public readonly record struct FieldPosition(Position Position, bool Goalkeeper = false)
{
    public static FieldPosition GoalkeeperSlot() => new(default, true);
}
