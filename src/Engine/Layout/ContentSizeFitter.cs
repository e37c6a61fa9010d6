namespace Fieldmark.Engine.Layout;

/// <summary>What a fitter makes an axis of its object follow.</summary>
public enum FitMode
{
    Unconstrained,
    MinSize,
    PreferredSize,
}

/// <summary>Makes its object as large as its content asks for.</summary>
public class ContentSizeFitter : Component, ILayoutController
{
    FitMode _horizontal, _vertical;

    public FitMode HorizontalFit
    {
        get => _horizontal;
        set => Set(ref _horizontal, value);
    }

    public FitMode VerticalFit
    {
        get => _vertical;
        set => Set(ref _vertical, value);
    }

    public void Arrange(Axis axis)
    {
        var mode = axis == Axis.Horizontal ? _horizontal : _vertical;
        if (mode == FitMode.Unconstrained)
            return;
        var size = Object.MeasureContent(axis);
        Object.Resize(axis, Adjust(axis, mode == FitMode.MinSize ? size.Min : size.Preferred));
    }

    /// <summary>The last word on the size that the content asked for.</summary>
    protected virtual float Adjust(Axis axis, float size) => size;

    void Set(ref FitMode field, FitMode value)
    {
        if (field == value)
            return;
        field = value;
        if (!IsPlaced)
            return;
        Object.ReleaseDriven();
        Object.MarkForLayout();
    }
}

/// <summary>A size fitter that never makes its object smaller than the parent.</summary>
public sealed class ContentSizeFitterWithMinFromParent : ContentSizeFitter
{
    ParentWatch? _watch;

    protected override void OnEnable() => _watch = new ParentWatch(Object);

    protected override void OnDisable() => _watch?.Dispose();

    protected override float Adjust(Axis axis, float size) =>
        Object.Parent == null ? size : Math.Max(size, axis.Of(Object.Parent.Size));
}
