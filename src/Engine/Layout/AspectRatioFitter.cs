/*
 * Derives one side of an object from the other, or both from its parent, so that width divided by
 * height keeps a set ratio. The layout pass calls Arrange for widths first, then for heights, and
 * each call resizes just the axis it is given. A changed property marks a placed object for
 * layout, which leads back to Arrange.
 */
namespace Fieldmark.Engine.Layout;

/// <summary>Which side an <see cref="AspectRatioFitter"/> follows.</summary>
public enum AspectMode
{
    WidthControlsHeight,
    HeightControlsWidth,

    /// <summary>As large as fits into the parent.</summary>
    FitInParent,

    /// <summary>As small as covers the parent.</summary>
    EnvelopeParent,
}

/// <summary>Keeps the shape of its object.</summary>
public sealed class AspectRatioFitter : ParentFollower
{
    float _ratio = 1;
    AspectMode _mode;

    /// <summary>Width divided by height.</summary>
    public float Ratio
    {
        get => _ratio;
        set => Set(ref _ratio, value);
    }

    public AspectMode Mode
    {
        get => _mode;
        set => Set(ref _mode, value);
    }

    public override void Arrange(Axis axis)
    {
        // Written this way round, the test turns away NaN as well as zero and negative ratios.
        if (!(_ratio > 0))
            return;
        switch (_mode)
        {
            case AspectMode.WidthControlsHeight when axis == Axis.Vertical:
                Object.Resize(axis, Object.Width / _ratio);
                break;
            case AspectMode.HeightControlsWidth when axis == Axis.Horizontal:
                Object.Resize(axis, Object.Height * _ratio);
                break;
            case AspectMode.FitInParent or AspectMode.EnvelopeParent:
                // EnvelopeParent reverses the choice: in a parent of 200 by 100 with ratio 1,
                // fitting gives 100 by 100 and enveloping 200 by 200.
                var byWidth = ParentSize.X / _ratio <= ParentSize.Y == (_mode == AspectMode.FitInParent);
                var width = byWidth ? ParentSize.X : ParentSize.Y * _ratio;
                Object.Resize(axis, axis == Axis.Horizontal ? width : width / _ratio);
                break;
        }
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsPlaced)
            Object.MarkForLayout();
    }
}
