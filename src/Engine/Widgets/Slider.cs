/*
 * Turns the pointer's place along a line into a number from Min to Max, and moves the handle and
 * fill to match. Presses, drags and code that sets Value all go through Put, which rounds, clamps,
 * stores and redraws. Changed follows only from the Value setter, and only when Put reports a
 * change.
 */
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Widgets;

/// <summary>Chooses a number by dragging along a line.</summary>
public sealed class Slider : Widget, IDrag, IPotentialDrag
{
    float _value;

    public float Min { get; init; }

    public float Max { get; init; } = 1;

    public bool WholeNumbers { get; init; }

    public float Value
    {
        get => _value;
        set
        {
            if (Put(value))
                Changed?.Invoke(_value);
        }
    }

    /// <summary>Moves along the line; its pivot stands at the value.</summary>
    public SceneObject? Handle { get; init; }

    /// <summary>Reaches from the start of the line to the value.</summary>
    public SceneObject? Fill { get; init; }

    public event Action<float>? Changed;

    /// <summary>Changes the value without telling anybody.</summary>
    public void SetWithoutNotify(float value) => Put(value);

    public override void OnPress(PointerData pointer)
    {
        base.OnPress(pointer);
        OnDrag(pointer);
    }

    public void OnPotentialDrag(PointerData pointer) => pointer.UsesThreshold = false;

    public void OnDrag(PointerData pointer)
    {
        // Measured on the handle's parent, since the handle's anchors are shares of it. With Min
        // 10, Max 20 and a width of 200, X = 50 gives 12.5.
        var line = Handle?.Parent ?? Object;
        if (CanBeUsed && line.Width > 0)
            Value = Min + (Max - Min) * line.FromStage(pointer.Position).X / line.Width;
    }

    protected override void Awake() => Show();

    bool Put(float value)
    {
        value = Math.Clamp(WholeNumbers ? MathF.Round(value) : value, Min, Max);
        // Math.Clamp lets NaN through, and NaN equals nothing, so without its own test it would be
        // stored.
        if (value == _value || float.IsNaN(value))
            return false;
        _value = value;
        Show();
        return true;
    }

    void Show()
    {
        // An empty range puts the handle at the start instead of dividing by zero.
        var share = Max > Min ? (_value - Min) / (Max - Min) : 0;
        if (Handle != null)
            (Handle.AnchorMin, Handle.AnchorMax) = (Handle.AnchorMin with { X = share }, Handle.AnchorMax with { X = share });
        if (Fill != null)
            Fill.AnchorMax = Fill.AnchorMax with { X = share };
    }
}
