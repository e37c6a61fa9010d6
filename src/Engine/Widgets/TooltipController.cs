using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;

namespace Fieldmark.Engine.Widgets;

/// <summary>Where a tooltip stands, seen from what it speaks of.</summary>
public enum TooltipPositioningType
{
    /// <summary>Above if there is room.</summary>
    Auto,
    Above,
    Below,
}

/// <summary>
/// Lays out a speech bubble: as large as its content, above or below its target, moved sideways to stay on the stage, with an arrow
/// that keeps pointing at the target. It hides when the player turns to something else.
/// </summary>
public sealed class TooltipController : Component, ILayoutController
{
    SKRect? _followingRect;
    SKRect _followed;
    SceneObject? _selected;

    /// <summary>What to point at; without it, the place that was set by hand.</summary>
    public SceneObject? FollowingTransform { get; set; }

    /// <summary>The arrow, drawn pointing down. Its height is the gap between target and content.</summary>
    public SceneObject? Pointer { get; init; }

    public Graphic? PointerImage { get; init; }

    /// <summary>Colour of the arrow when it meets the top of the content, and when it meets the bottom.</summary>
    public SKColor PointerTopColour { get; init; } = SKColors.White;

    public SKColor PointerBottomColour { get; init; } = SKColors.White;

    public SceneObject? Content { get; init; }

    public FitMode ContentHorizontalFit { get; init; } = FitMode.PreferredSize;

    public FitMode ContentVerticalFit { get; init; } = FitMode.PreferredSize;

    /// <summary>The arrow never comes nearer than this to the content's side.</summary>
    public float ShiftBuffer { get; init; }

    /// <summary>What stays free along the edge of the stage.</summary>
    public float Border { get; init; } = 20;

    public TooltipPositioningType PositioningType { get; set; }

    public bool AutoDeactivate { get; set; } = true;

    /// <summary>Points at a rectangle of the stage.</summary>
    public void SetPosition(SKRect targetRect, TooltipPositioningType position)
    {
        Pointer?.Active = true;
        Stand(targetRect, position);
    }

    /// <summary>Stands in the middle of the stage and points at nothing.</summary>
    public void Centre()
    {
        Pointer?.Active = false;
        var middle = SKRect.Create(Stage.Width / 2, Stage.Height / 2, 0, 0);
        Stand(middle, TooltipPositioningType.Above);
        // Now its height is known.
        middle.Offset(0, middle.Top - Content!.StageRect.MidY);
        Stand(middle, TooltipPositioningType.Above);
    }

    public void Arrange(Axis axis)
    {
        if (Content != null
            && (axis == Axis.Horizontal ? ContentHorizontalFit : ContentVerticalFit) is var fit and not FitMode.Unconstrained)
        {
            var size = Content.MeasureContent(axis);
            Content.Resize(axis, fit == FitMode.MinSize ? size.Min : size.Preferred);
        }
        if (axis == Axis.Vertical)
            Place();
    }

    protected override void OnEnable()
    {
        _selected = Runtime.Input.Selected;
        Object.MarkForLayout();
    }

    protected override void LateUpdate()
    {
        if (AutoDeactivate && Runtime.Input.Selected != _selected)
            Object.Active = false;
        else if (FollowingTransform is { IsDestroyed: false } && FollowingTransform.StageRect != _followed)
            Place();
    }

    void Stand(SKRect target, TooltipPositioningType position)
    {
        PositioningType = position;
        _followingRect = target;
        // With all that is in it, for the height of a text follows from its width.
        LayoutPass.Arrange(Object);
    }

    void Place()
    {
        var target = FollowingTransform is { IsDestroyed: false } following ? _followed = following.StageRect : _followingRect;
        var gap = Pointer?.Height ?? 0;
        var above = PositioningType switch
        {
            TooltipPositioningType.Above => true,
            TooltipPositioningType.Below => false,
            _ => target == null || target.Value.Top >= Border + gap + (Content?.Height ?? 0),
        };
        // Everything hangs on the point where the arrow touches the target.
        Object.Size = Vector2.Zero;
        if (target is { } rect)
        {
            var touch = new Vector2(rect.MidX, above ? rect.Top : rect.Bottom);
            Object.Corner = Object.Parent?.FromStage(touch) ?? touch;
        }
        if (Pointer != null)
        {
            Hang(Pointer, new Vector2(0.5f, 1), Vector2.Zero);
            Pointer.Scale = Pointer.Scale with { Y = above ? 1 : -1 };
        }
        if (PointerImage != null)
            PointerImage.Colour = above ? PointerBottomColour : PointerTopColour;
        if (Content != null)
            Hang(Content, new Vector2(0.5f, above ? 1 : 0), new Vector2(Shift(), above ? -gap : gap));
    }

    float Shift()
    {
        var (middle, half) = (Object.ToStage(Vector2.Zero).X, Content!.Width / 2);
        var shift = middle - half < Border ? Border - (middle - half) : Math.Min(0, Stage.Width - Border - (middle + half));
        var most = Math.Max(0, half - ShiftBuffer);
        return Math.Clamp(shift, -most, most);
    }

    static void Hang(SceneObject part, Vector2 pivot, Vector2 position)
    {
        (part.AnchorMin, part.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        (part.Pivot, part.Position) = (pivot, position);
    }
}
