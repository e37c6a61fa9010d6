namespace Fieldmark.Engine.Layout;

/// <summary>States by hand what an object asks of the group it lies in. Below 0 means no wish.</summary>
public sealed class LayoutElement : Component, ILayoutElement
{
    LayoutSize _width = new(-1, -1, -1), _height = new(-1, -1, -1);
    bool _ignore;

    public float MinWidth { get => _width.Min; set => Set(ref _width, _width with { Min = value }); }
    public float PreferredWidth { get => _width.Preferred; set => Set(ref _width, _width with { Preferred = value }); }
    public float FlexibleWidth { get => _width.Flexible; set => Set(ref _width, _width with { Flexible = value }); }
    public float FlexibleHeight { get => _height.Flexible; set => Set(ref _height, _height with { Flexible = value }); }

    /// <summary>The group acts as if the object were not there.</summary>
    public bool Ignore
    {
        get => _ignore;
        set
        {
            if (_ignore == value)
                return;
            _ignore = value;
            if (IsPlaced)
                Object.ReleaseDriven();
            Changed();
        }
    }

    public LayoutSize Measure(Axis axis) => axis == Axis.Horizontal ? _width : _height;

    void Set(ref LayoutSize field, LayoutSize value)
    {
        if (field == value)
            return;
        field = value;
        Changed();
    }

    void Changed()
    {
        if (IsPlaced)
            Object.MarkForLayout();
    }
}
