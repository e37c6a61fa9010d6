namespace Fieldmark.Engine.Pointers;

/// <summary>
/// Makes its object stop pointers, and says where if that is not simply all of it. Switched off, the object lets them through.
/// </summary>
public sealed class HitArea : Component, IPointerTarget
{
    /// <summary>Another size than the object's, around the same middle.</summary>
    public Vector2? Size
    {
        get;
        set
        {
            field = value;
            if (IsPlaced)
                Object.InvalidateBounds();
        }
    }

    /// <summary>Widens the area on all sides, for things too small for a finger.</summary>
    public float Margin
    {
        get;
        set
        {
            field = value;
            if (IsPlaced)
                Object.InvalidateBounds();
        }
    }

    internal static SKRect Of(SceneObject target)
    {
        if (target.Get<HitArea>() is not { } area)
            return target.Rect;
        var size = area.Size ?? target.Size;
        var corner = (target.Size - size) / 2;
        return SKRect.Inflate(SKRect.Create(corner.X, corner.Y, size.X, size.Y), area.Margin, area.Margin);
    }

    internal static bool Contains(SceneObject target, Vector2 point) =>
        target.Get<HitArea>() is not { IsLive: false } && Of(target).Contains(point.X, point.Y);
}
