namespace Fieldmark.Engine.Drawing;

/// <summary>Shows one thing on the front of its object and another on its back, whichever way it is turned.</summary>
public sealed class TwoSided : Component
{
    public required SceneObject Front { get; init; }

    public required SceneObject Back { get; init; }

    protected override void Awake()
    {
        // Seen through the front the back would be mirrored.
        Back.Scale = Back.Scale with { X = -1 };
        Show();
    }

    protected override void LateUpdate() => Show();

    void Show()
    {
        var turned = Projection.IsTurnedAway(Object.ToStage(), Object.Size);
        (Front.Active, Back.Active) = (!turned, turned);
    }
}
