using Fieldmark.Art;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>Where a card or a pack is on the stage, and how it is held.</summary>
/// <param name="Angle">Degrees, clockwise.</param>
/// <param name="Tilt">Degrees by which it is laid back.</param>
public readonly record struct Pose(float X, float Y, float Scale, float Angle = 0, float Tilt = 0)
{
    const float FullScale = 700 / CardLayout.Width;

    /// <summary>Just above the stage and as large as it will be shown: a card that waits here fetches its sharpest picture.</summary>
    public static readonly Pose Start = new(540, -540, FullScale);

    public static readonly Pose Presentation = new(540, 913, FullScale, -2.5f);

    public static readonly Pose Discard = new(-560, 1040, FullScale, -24);

    public Pose Towards(Pose other, float part) => new(
        float.Lerp(X, other.X, part),
        float.Lerp(Y, other.Y, part),
        float.Lerp(Scale, other.Scale, part),
        float.Lerp(Angle, other.Angle, part),
        float.Lerp(Tilt, other.Tilt, part));

    public void Put(SceneObject item)
    {
        item.Moved(X, Y).Scaled(Scale);
        item.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(Tilt))
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(Angle));
    }
}
