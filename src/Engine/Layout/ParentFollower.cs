namespace Fieldmark.Engine.Layout;

/// <summary>A controller whose result depends on the size of the parent, wherever its object is moved.</summary>
public abstract class ParentFollower : Component, ILayoutController
{
    ParentWatch? _watch;

    public abstract void Arrange(Axis axis);

    protected Vector2 ParentSize => Object.Parent?.Size ?? new Vector2(Stage.Width, Stage.Height);

    protected override void OnEnable() => _watch = new ParentWatch(Object);

    protected override void OnDisable() => _watch?.Dispose();

    /// <summary>The size of the largest rectangle of this shape that fits into the parent.</summary>
    protected Vector2 Fit(Vector2 shape)
    {
        var (parent, aspect) = (ParentSize, shape.X / shape.Y);
        var parentAspect = parent.X / parent.Y;
        // Parents of almost the same shape are filled, so that no hairline stays free.
        var width = Math.Abs(aspect - parentAspect) > 0.01f && aspect < parentAspect ? parent.Y * aspect : parent.X;
        return new Vector2(width, width / aspect);
    }
}

/// <summary>Gives its object the largest size of a shape that fits into the parent.</summary>
public sealed class ResizeRectTransformToFitParent : ParentFollower
{
    /// <summary>The shape to keep.</summary>
    public Vector2 BaseSize
    {
        get;
        set
        {
            field = value;
            if (IsPlaced)
                Object.MarkForLayout();
        }
    }

    public override void Arrange(Axis axis)
    {
        if (BaseSize is { X: > 0, Y: > 0 })
            Object.Resize(axis, axis.Of(Fit(BaseSize)));
    }
}

/// <summary>Scales its object so that it fits into the parent as a whole.</summary>
public sealed class ScaleTransformToFitParent : ParentFollower
{
    public override void Arrange(Axis axis)
    {
        if (Object.Size is not { X: > 0, Y: > 0 } size)
            return;
        var scale = Fit(size).X / size.X;
        Object.Scale = new Vector3(scale, scale, Object.Scale.Z);
    }
}
