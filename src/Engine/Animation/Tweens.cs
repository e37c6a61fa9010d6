/*
 * Gives the generic tweens what they lack: how to mix two values of a type, and which property of
 * the object to read and write. The base's SetState starts from GetValue, while each step of a run
 * passes its share through Lerp to SetValue. The abstract classes do the mixing, the sealed ones
 * below them the reading and writing. The dictionary tween at the end has another base and so does
 * both itself.
 */
using Fieldmark.Engine.Drawing;

namespace Fieldmark.Engine.Animation;

// Each names one property of its object. Values never leave the way between the two ends, so curves that swing beyond them rest there.

public abstract class FloatTween : TypedTween<float>
{
    /// <summary>
    /// The share is clamped, not the result: from 10 to 20, a share of 1.2 gives 20 and one of -0.1
    /// gives 10.
    /// </summary>
    protected override float Lerp(float a, float b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);
}

public abstract class Vector2Tween : TypedTween<Vector2>
{
    protected override Vector2 Lerp(Vector2 a, Vector2 b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);
}

public abstract class Vector3Tween : TypedTween<Vector3>
{
    protected override Vector3 Lerp(Vector3 a, Vector3 b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);
}

/// <summary>Fades its object and everything below it.</summary>
public sealed class TweenCanvasAlpha : FloatTween
{
    Layer? _layer;

    /// <summary>
    /// Looked up at first use and kept until it is destroyed; the next access then finds or adds
    /// another. So even GetValue may give the object a Layer.
    /// </summary>
    Layer Layer => _layer is { IsDestroyed: false } ? _layer : _layer = Object.GetOrAdd<Layer>();

    protected override float GetValue() => Layer.Alpha;
    protected override void SetValue(float value) => Layer.Alpha = value;
}

public sealed class TweenLocalPosition : Vector3Tween
{
    protected override Vector3 GetValue() => Object.LocalPosition;
    protected override void SetValue(Vector3 value) => Object.LocalPosition = value;
}

public sealed class TweenLocalScale : Vector3Tween
{
    protected override Vector3 GetValue() => Object.Scale;
    protected override void SetValue(Vector3 value) => Object.Scale = value;
}

public sealed class TweenRectAnchorMax : Vector2Tween
{
    protected override Vector2 GetValue() => Object.AnchorMax;
    protected override void SetValue(Vector2 value) => Object.AnchorMax = value;
}

public sealed class TweenRectAnchorMin : Vector2Tween
{
    protected override Vector2 GetValue() => Object.AnchorMin;
    protected override void SetValue(Vector2 value) => Object.AnchorMin = value;
}

public sealed class TweenRectHeight : FloatTween
{
    protected override float GetValue() => Object.SizeDelta.Y;

    protected override void SetValue(float value)
    {
        // The size is replaced as a whole, with the width taken from the present one. Y is the
        // full height only where both vertical anchors are equal; otherwise it adds to the span
        // between them.
        Object.SizeDelta = Object.SizeDelta with { Y = value };
        Object.MarkForLayout();
    }
}

public sealed class TweenRectPosition : Vector2Tween
{
    protected override Vector2 GetValue() => Object.Position;
    protected override void SetValue(Vector2 value) => Object.Position = value;
}

public sealed class TweenRectSize : Vector2Tween
{
    protected override Vector2 GetValue() => Object.SizeDelta;
    protected override void SetValue(Vector2 value) => Object.SizeDelta = value;
}

public sealed class TweenRectPositionDictionary : TypedDictionaryTween<Vector2>
{
    protected override Vector2 GetValue() => Object.Position;
    protected override void SetValue(Vector2 value) => Object.Position = value;
    protected override Vector2 Lerp(Vector2 a, Vector2 b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);
}
