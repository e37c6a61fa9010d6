using Fieldmark.Engine.Layout;

namespace Fieldmark.Engine;

/// <summary>
/// Where an object lies in its parent. Units are those of the stage, y points down, and an object's own space begins at its
/// upper left corner. A new object fills its parent.
/// </summary>
public sealed partial class SceneObject
{
    [Flags]
    enum Driven { None = 0, PlaceX = 1, PlaceY = 2, SizeX = 4, SizeY = 8 }

    Vector2 _anchorMax = Vector2.One, _anchorMin, _pivot = new(0.5f), _position, _sizeDelta, _size, _drivenPlace, _drivenSize;
    Driven _driven;
    LayoutSize _width, _height;
    bool _widthKnown, _heightKnown, _isArranger, _isGroup;

    /// <summary>The part of the parent that this is tied to: (0, 0) is its upper left corner, (1, 1) its lower right one.</summary>
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Place(ref _anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Place(ref _anchorMax, value);
    }

    /// <summary>The point of this object, as a part of its size, that is placed, turned and scaled.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set => Place(ref _pivot, value);
    }

    /// <summary>Where the pivot lies, seen from its place between the anchors.</summary>
    public Vector2 Position
    {
        get => _position;
        set => Place(ref _position, value);
    }

    /// <summary>How much larger this is than the space between its anchors.</summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Place(ref _sizeDelta, value);
    }

    /// <summary>The size as it is now. Setting it keeps the anchors.</summary>
    public Vector2 Size
    {
        get => _size;
        set => SizeDelta = value - (_anchorMax - _anchorMin) * ParentSize;
    }

    public float Width
    {
        get => _size.X;
        set => Size = Size with { X = value };
    }

    public float Height
    {
        get => _size.Y;
        set => Size = Size with { Y = value };
    }

    /// <summary>How far the upper left corner lies from its anchor.</summary>
    public Vector2 OffsetMin
    {
        get => _position - _sizeDelta * _pivot;
        set
        {
            var end = OffsetMax;
            SizeDelta = end - value;
            Position = value + _sizeDelta * _pivot;
        }
    }

    /// <summary>How far the lower right corner lies from its anchor.</summary>
    public Vector2 OffsetMax
    {
        get => _position + _sizeDelta * (Vector2.One - _pivot);
        set
        {
            var start = OffsetMin;
            SizeDelta = value - start;
            Position = start + _sizeDelta * _pivot;
        }
    }

    /// <summary>The upper left corner in the parent's space, before turning and scaling.</summary>
    public Vector2 Corner
    {
        get
        {
            var corner = PivotPoint - _pivot * _size;
            if ((_driven & Driven.PlaceX) != 0)
                corner.X = _drivenPlace.X;
            if ((_driven & Driven.PlaceY) != 0)
                corner.Y = _drivenPlace.Y;
            return corner;
        }
        set => Position += value - Corner;
    }

    public SKRect Rect => new(0, 0, _size.X, _size.Y);

    /// <summary>Raised when the size has changed, however that came about.</summary>
    public event Action? Resized;

    internal bool IsMarked { get; set; }

    Vector2 ParentSize => Parent?._size ?? new Vector2(Stage.Width, Stage.Height);

    Vector2 PivotPoint => (_anchorMin + (_anchorMax - _anchorMin) * _pivot) * ParentSize + _position;

    /// <summary>Whether this is tied to both edges of its parent.</summary>
    public bool IsStretched(Axis axis) => axis.Of(_anchorMax) != axis.Of(_anchorMin);

    /// <summary>
    /// What this asks of a group that arranges it. A size that was given by hand counts; without one the content decides, and what
    /// is tied to both edges and has no content takes what is left over.
    /// </summary>
    public LayoutSize Measure(Axis axis)
    {
        ref var known = ref axis == Axis.Horizontal ? ref _widthKnown : ref _heightKnown;
        ref var size = ref axis == Axis.Horizontal ? ref _width : ref _height;
        if (known)
            return size;
        var own = IsStretched(axis) ? 0 : Math.Max(0, axis.Of(_sizeDelta));
        var content = own > 0 ? new LayoutSize(own, own) : MeasureContent(axis, IsStretched(axis) ? 1 : 0);
        var wish = Get<LayoutElement>() is { Enabled: true } element ? element.Measure(axis) : new LayoutSize(-1, -1, -1);
        var min = wish.Min >= 0 ? wish.Min : wish.Preferred >= 0 ? 0 : content.Min;
        size = new LayoutSize(
            min, Math.Max(min, wish.Preferred >= 0 ? wish.Preferred : content.Preferred),
            wish.Flexible >= 0 ? wish.Flexible : content.Flexible);
        known = true;
        return size;
    }

    /// <summary>What the components of this object need, whatever its size is.</summary>
    public LayoutSize MeasureContent(Axis axis, float flexibleWithout = 0)
    {
        var wish = new LayoutSize(-1, -1, -1);
        foreach (var component in _components)
            if (component is ILayoutElement element and not LayoutElement && component.Enabled)
                wish = wish.Or(element.Measure(axis));
        return wish.Preferred < 0
            ? new LayoutSize(0, 0, flexibleWithout)
            : new LayoutSize(Math.Max(0, wish.Min), wish.Preferred, Math.Max(0, wish.Flexible));
    }

    /// <summary>Has this laid out again before the frame is drawn, together with whatever arranges it.</summary>
    public void MarkForLayout()
    {
        _widthKnown = _heightKnown = false;
        var top = this;
        while (top.Parent is { _isGroup: true } parent && parent.HasGroup())
        {
            top = parent;
            top._widthKnown = top._heightKnown = false;
        }
        if (top._isArranger && top is { IsMarked: false, IsActiveInScene: true, Scene: not null })
            top.Scene.Runtime.Layout.Mark(top);
    }

    /// <summary>Gives this a place and a size along one axis; what it was given before counts again when it leaves the group.</summary>
    public void Arrange(Axis axis, float place, float size)
    {
        if (axis == Axis.Horizontal)
        {
            _driven |= Driven.PlaceX | Driven.SizeX;
            _drivenSize.X = size;
            SetDrivenPlace(_drivenPlace with { X = place });
        }
        else
        {
            _driven |= Driven.PlaceY | Driven.SizeY;
            _drivenSize.Y = size;
            SetDrivenPlace(_drivenPlace with { Y = place });
        }
        UpdateSize();
    }

    /// <summary>Gives this a size along one axis and leaves its place alone.</summary>
    public void Resize(Axis axis, float size)
    {
        if (axis == Axis.Horizontal)
            (_driven, _drivenSize.X) = (_driven | Driven.SizeX, size);
        else
            (_driven, _drivenSize.Y) = (_driven | Driven.SizeY, size);
        UpdateSize();
    }

    /// <summary>Back to the place and the size that this was given by hand.</summary>
    public void ReleaseDriven()
    {
        if (_driven == Driven.None)
            return;
        _driven = Driven.None;
        _drivenPlace = _drivenSize = default;
        UpdateSize();
    }

    void SetDrivenPlace(Vector2 place)
    {
        if (_drivenPlace == place)
            return;
        _drivenPlace = place;
        Parent?.InvalidateBounds();
    }

    void Place(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        _widthKnown = _heightKnown = false;
        Parent?.InvalidateBounds();
        UpdateSize();
        if (Parent is { _isGroup: true })
            MarkForLayout();
    }

    internal void UpdateSize()
    {
        var size = (_anchorMax - _anchorMin) * ParentSize + _sizeDelta;
        if ((_driven & Driven.SizeX) != 0)
            size.X = _drivenSize.X;
        if ((_driven & Driven.SizeY) != 0)
            size.Y = _drivenSize.Y;
        if (size == _size)
            return;
        var widthChanged = size.X != _size.X;
        _size = size;
        InvalidateBounds();
        Parent?.InvalidateBounds();
        for (var i = 0; i < _children.Count; i++)
            if (_children[i]._anchorMin != _children[i]._anchorMax)
                _children[i].UpdateSize();
        if (widthChanged)
        {
            // Heights often follow from widths.
            for (var at = this; at is { _heightKnown: true }; at = at.Parent)
                at._heightKnown = false;
        }
        if (_isArranger && Scene?.Runtime.Layout.IsArranging(this) != true)
            MarkForLayout();
        Resized?.Invoke();
    }

    bool HasGroup()
    {
        foreach (var component in _components)
            if (component is ILayoutGroup && component.Enabled)
                return true;
        return false;
    }

    void Appeared()
    {
        // Texts can only be measured in a running game.
        _widthKnown = _heightKnown = false;
        if (_isArranger)
            MarkForLayout();
    }

    void ChildrenChanged()
    {
        _changes++;
        InvalidateBounds();
        if (_isGroup)
            MarkForLayout();
    }

    void ComponentAdded(Component component)
    {
        _isArranger |= component is ILayoutController;
        _isGroup |= component is ILayoutGroup;
        DrawablesChanged();
        if (component is ILayoutElement or ILayoutController)
            MarkForLayout();
    }

    internal void ComponentSwitched(Component component)
    {
        DrawablesChanged();
        if (component is ILayoutElement or ILayoutController)
            MarkForLayout();
        if (component is ILayoutGroup && !component.IsLive)
            foreach (var child in _children)
                child.ReleaseDriven();
    }
}
