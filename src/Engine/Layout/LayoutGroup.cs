namespace Fieldmark.Engine.Layout;

/// <summary>Arranges the active children of its object.</summary>
public abstract class LayoutGroup : Component, ILayoutGroup, ILayoutElement
{
    readonly List<SceneObject> _items = [];
    Insets _padding;
    Vector2 _alignment;

    /// <summary>Free space along the edges.</summary>
    public Insets Padding
    {
        get => _padding;
        set => Set(ref _padding, value);
    }

    /// <summary>Where the children lie when they leave space: (0, 0) upper left, (0.5, 0.5) in the middle, (1, 1) lower right.</summary>
    public Vector2 Alignment
    {
        get => _alignment;
        set => Set(ref _alignment, value);
    }

    public abstract LayoutSize Measure(Axis axis);

    public abstract void Arrange(Axis axis);

    /// <summary>The children that take part, in order. The list is used again by the next call.</summary>
    protected List<SceneObject> Items()
    {
        _items.Clear();
        for (var i = 0; i < Object.Children.Count; i++)
            if (Object.Children[i] is { Active: true } child && child.Get<LayoutElement>() is not { Enabled: true, Ignore: true })
                _items.Add(child);
        return _items;
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsPlaced)
            Object.MarkForLayout();
    }
}
