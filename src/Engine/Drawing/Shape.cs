namespace Fieldmark.Engine.Drawing;

/// <summary>
/// A path of one colour: filled, or as a line when it has a width. It is drawn in its own units and stretched if it has a space.
/// </summary>
public sealed class Shape : Graphic
{
    /// <summary>It stays the property of whoever set it, so that many shapes can share it.</summary>
    public SKPath? Path
    {
        get;
        set
        {
            field = value;
            BoundsChanged();
        }
    }

    /// <summary>
    /// The square or rectangle in which the path was drawn; it is fitted into the object. Without one the path is drawn as it is.
    /// </summary>
    public Vector2 Space { get; set; }

    /// <summary>Width of the line in the path's units; 0 fills the path.</summary>
    public float Line
    {
        get;
        set
        {
            field = value;
            BoundsChanged();
        }
    }

    public SKStrokeCap Cap { get; set; } = SKStrokeCap.Round;

    protected internal override SKRect GetBounds()
    {
        if (Path == null)
            return SKRect.Empty;
        if (Space != default)
            return Object.Rect;
        var bounds = Path.Bounds;
        bounds.Inflate(Line, Line);
        return bounds;
    }

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        if (Path == null)
            return;
        painter.Canvas.Save();
        if (Space != default)
        {
            var scale = Math.Min(size.X / Space.X, size.Y / Space.Y);
            painter.Canvas.Translate((size.X - Space.X * scale) / 2, (size.Y - Space.Y * scale) / 2);
            painter.Canvas.Scale(scale);
        }
        painter.Canvas.DrawPath(Path, Line > 0 ? painter.Stroke(Colour, Line, Cap) : painter.Fill(Colour));
        painter.Canvas.Restore();
    }
}
