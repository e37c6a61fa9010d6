namespace Fieldmark.Engine.Pointers;

/// <summary>
/// Makes its object stop pointers, and says where if that is not simply all of it. Switched off, the object lets them through.
/// </summary>
public sealed class HitArea : Component, IPointerTarget
{
    Vector2? _size;
    float _margin;

    /// <summary>Another size than the object's, around the same middle.</summary>
    public Vector2? Size
    {
        get => _size;
        set
        {
            _size = value;
            if (IsPlaced)
                Object.InvalidateBounds();
        }
    }

    /// <summary>Widens the area on all sides, for things too small for a finger.</summary>
    public float Margin
    {
        get => _margin;
        set
        {
            _margin = value;
            if (IsPlaced)
                Object.InvalidateBounds();
        }
    }

    internal static SKRect Of(SceneObject target)
    {
        if (target.Get<HitArea>() is not { } area)
            return target.Rect;
        var size = area._size ?? target.Size;
        var corner = (target.Size - size) / 2;
        return SKRect.Inflate(SKRect.Create(corner.X, corner.Y, size.X, size.Y), area._margin, area._margin);
    }

    internal static bool Contains(SceneObject target, Vector2 point) =>
        target.Get<HitArea>() is not { IsLive: false } && Of(target).Contains(point.X, point.Y);
}
