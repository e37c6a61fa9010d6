using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>
/// Tells cards and ball where things are. Slots, midfield and goals lie in the space of the pitch; the places to which cards leave lie
/// flat on the stage.
/// </summary>
public interface ISlotLocator
{
    /// <summary>None for a position outside the grid.</summary>
    ISlotPositions? GetSlot(bool player, Position position);

    ISlotPositions? GetSlot(bool player, FieldPosition position);

    ISlotPositions GetGoalkeeperSlot(bool player);

    SceneObject GetDiscardTransform(bool player);

    /// <summary>Where a card that is taken from the hand is shown before it goes.</summary>
    SceneObject GetPreDiscardTransform(bool player);

    /// <summary>Where a card goes that returns to the hand.</summary>
    SceneObject GetRecallTransform(bool player);

    /// <summary>Where the ball lies while nobody has it.</summary>
    SceneObject GetMidfieldTransform();

    /// <summary>Some point in that side's goal, another one with every call.</summary>
    Vector3 GetGoalPosition(bool player);
}
