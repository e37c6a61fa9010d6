using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Widgets;

/// <summary>When a scrollbar is there.</summary>
public enum ScrollbarVisibility
{
    Permanent,
    AutoHide,
}

/// <summary>Shows which part of something long is visible, and moves it when the handle is dragged.</summary>
public sealed class Scrollbar(Axis axis) : Component, IPointerPress, IDrag, IPotentialDrag
{
    float _grip;

    public Axis Axis { get; } = axis;

    public required SceneObject Handle { get; init; }

    public ScrollbarVisibility Visibility { get; init; } = ScrollbarVisibility.AutoHide;

    /// <summary>The handle never gets shorter than this part of the bar.</summary>
    public float MinHandleSize { get; init; } = 0.08f;

    /// <summary>From 0, the start, to 1, the end.</summary>
    public float Value { get; private set; }

    /// <summary>Part of the bar that the handle takes.</summary>
    public float HandleSize { get; private set; } = 1;

    /// <summary>The player moved the handle.</summary>
    public event Action<float>? Moved;

    public void Show(float value, float visiblePart)
    {
        var size = Math.Clamp(visiblePart, MinHandleSize, 1);
        if (Visibility == ScrollbarVisibility.AutoHide)
            Object.Active = visiblePart < 0.9999f;
        if (Value == value && HandleSize == size)
            return;
        (Value, HandleSize) = (value, size);
        var start = Math.Clamp(value, 0, 1) * (1 - size);
        Handle.AnchorMin = Axis.With(Handle.AnchorMin, start);
        Handle.AnchorMax = Axis.With(Handle.AnchorMax, start + size);
    }

    public void OnPotentialDrag(PointerData pointer) => pointer.UsesThreshold = false;

    public void OnPress(PointerData pointer)
    {
        // Held where it was taken; a press beside the handle brings its middle there.
        var grip = Place(pointer) - Value * (1 - HandleSize);
        _grip = grip >= 0 && grip <= HandleSize ? grip : HandleSize / 2;
        OnDrag(pointer);
    }

    public void OnDrag(PointerData pointer)
    {
        if (HandleSize < 1)
            Moved?.Invoke(Math.Clamp((Place(pointer) - _grip) / (1 - HandleSize), 0, 1));
    }

    float Place(PointerData pointer) => Axis.Of(Object.FromStage(pointer.Position)) / Math.Max(1, Axis.Of(Object.Size));
}
