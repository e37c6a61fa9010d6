/*
 * Clips the canvas before the painter draws the object's graphics and children, and limits bounds
 * and pointer hits to its rectangle.
 */
namespace Fieldmark.Engine.Drawing;

/// <summary>Cuts off everything below its object that reaches beyond it: a rectangle, with round corners if wanted.</summary>
public sealed class Mask : DrawEffect
{
    SKRoundRect? _round;

    public float Radius { get; set; }

    protected internal override bool Begin(Painter painter)
    {
        if (Object.Width <= 0 || Object.Height <= 0)
            return false;
        // The painter notices the raised save count, culls against the narrower clip and restores
        // it afterwards, so no End is needed.
        painter.Canvas.Save();
        if (Radius > 0)
        {
            _round ??= new SKRoundRect();
            // Set anew in each frame, so changes of size or Radius take effect.
            _round.SetRect(Object.Rect, Radius, Radius);
            painter.Canvas.ClipRoundRect(_round, antialias: true);
        }
        else
            painter.Canvas.ClipRect(Object.Rect, antialias: true);
        return true;
    }

    protected internal override SKRect Adjust(SKRect bounds) => SKRect.Intersect(bounds, Object.Rect);

    protected internal override bool LetsThrough(Vector2 point) => Object.Rect.Contains(point.X, point.Y);

    protected override void OnDestroy() => _round?.Dispose();
}
