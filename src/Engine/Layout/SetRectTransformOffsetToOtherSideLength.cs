using Fieldmark.Engine.Drawing;

namespace Fieldmark.Engine.Layout;

/// <summary>The edge that is kept clear.</summary>
public enum Side
{
    Top,
    Bottom,
}

/// <summary>Keeps one edge of its object clear of another object that reaches in from that side, such as a drawer.</summary>
public sealed class SetRectTransformOffsetToOtherSideLength : Component, ILayoutController
{
    SceneObject? _other;
    IDisposable? _moving;
    bool _updateLayoutOnUpdate;

    /// <summary>
    /// What to keep clear of. It is followed frame by frame while it says that it moves, otherwise when its size changes.
    /// </summary>
    public SceneObject? Other
    {
        get => _other;
        set
        {
            Unwatch();
            _other = value;
            if (IsLive)
                Watch();
        }
    }

    public Side Side { get; set; } = Side.Bottom;

    /// <summary>What stays free in any case.</summary>
    public float MinOffset { get; set; }

    /// <summary>Beyond this the other object simply covers this one.</summary>
    public float MaxOffset { get; set; } = float.PositiveInfinity;

    public void Arrange(Axis axis)
    {
        if (axis == Axis.Vertical)
            KeepClear();
    }

    protected override void OnEnable() => Watch();

    protected override void OnDisable() => Unwatch();

    protected override void LateUpdate()
    {
        if (_updateLayoutOnUpdate)
            KeepClear();
    }

    void KeepClear()
    {
        var parent = Object.Parent?.Rect ?? new SKRect(0, 0, Stage.Width, Stage.Height);
        var inset = MinOffset;
        if (_other is { Active: true, IsDestroyed: false })
        {
            var place = Projection.Map(_other.ToStage(), _other.Rect);
            var edge = new Vector2(place.MidX, Side == Side.Top ? place.Bottom : place.Top);
            var y = Object.Parent?.FromStage(edge).Y ?? edge.Y;
            inset = Math.Clamp(Side == Side.Top ? y : parent.Height - y, MinOffset, MaxOffset);
        }
        if (Side == Side.Top)
            Object.OffsetMin = Object.OffsetMin with { Y = inset };
        else
            Object.OffsetMax = Object.OffsetMax with { Y = -inset };
    }

    void Watch()
    {
        if (_other == null)
            return;
        if (_other.Get<MovingUIElement>() is { } element)
            _moving = element.OnMovingChanged.Subscribe(moving =>
            {
                _updateLayoutOnUpdate = moving;
                // The last step of the way counts too.
                KeepClear();
            });
        else
            _other.Resized += KeepClear;
        Object.MarkForLayout();
    }

    void Unwatch()
    {
        _moving?.Dispose();
        (_moving, _updateLayoutOnUpdate) = (null, false);
        if (_other != null)
            _other.Resized -= KeepClear;
    }
}
