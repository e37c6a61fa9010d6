namespace Fieldmark.Game.Match.Pitch;

/// <summary>One slot, as cards and ball see it.</summary>
public interface ISlotPositions
{
    SceneObject GetCardTransform();

    SceneObject GetBallTransform();

    /// <summary>Sends a ring over the turf: something has arrived.</summary>
    void PlayRipple(SKColor colour);
}
