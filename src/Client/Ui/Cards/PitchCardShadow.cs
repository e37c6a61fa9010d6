namespace Fieldmark.Client.Ui.Cards;

/// <summary>Keeps its object on the ground below a card, however high that is lifted.</summary>
public sealed class PitchCardShadow : Component
{
    public required SceneObject PitchCardTransform { get; init; }

    /// <summary>Height above the pitch.</summary>
    public float YPos { get; init; }

    protected override void LateUpdate()
    {
        if (Object.GetInParents<Perspective>() is { } pitch)
            pitch.Place(Object, pitch.PositionOf(PitchCardTransform) with { Z = YPos });
    }
}
