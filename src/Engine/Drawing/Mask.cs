namespace Fieldmark.Engine.Drawing;

/// <summary>Cuts off everything below its object that reaches beyond it: a rectangle, with round corners if wanted, or any path.</summary>
public sealed class Mask : DrawEffect
{
    SKRoundRect? _round;
    Vector2 _roundSize;
    float _radius;

    public float Radius
    {
        get => _radius;
        set
        {
            _radius = value;
            _roundSize = default;
        }
    }

    /// <summary>In the object's own space. It stays the property of whoever set it.</summary>
    public SKPath? Path { get; set; }

    /// <summary>Widens the rectangle, or narrows it if below 0.</summary>
    public float Margin { get; set; }

    SKRect Rect => SKRect.Inflate(Object.Rect, Margin, Margin);

    protected internal override bool Begin(Painter painter)
    {
        if (Object.Width <= 0 || Object.Height <= 0)
            return false;
        painter.Canvas.Save();
        if (Path != null)
        {
            painter.Canvas.ClipPath(Path, antialias: true);
        }
        else if (_radius > 0)
        {
            _round ??= new SKRoundRect();
            if (_roundSize != Object.Size)
            {
                _round.SetRect(Rect, _radius, _radius);
                _roundSize = Object.Size;
            }
            painter.Canvas.ClipRoundRect(_round, antialias: true);
        }
        else
        {
            painter.Canvas.ClipRect(Rect, antialias: true);
        }
        return true;
    }

    protected internal override SKRect Adjust(SKRect bounds) => SKRect.Intersect(bounds, Path?.Bounds ?? Rect);

    protected internal override bool LetsThrough(Vector2 point) => Path?.Contains(point.X, point.Y) ?? Rect.Contains(point.X, point.Y);

    protected override void OnDestroy() => _round?.Dispose();
}
