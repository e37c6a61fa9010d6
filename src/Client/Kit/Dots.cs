/*
 * Draws a row of filled circles along one axis, centred on the other, with the outermost ones
 * touching both ends.
 */
namespace Fieldmark.Client.Kit;

/// <summary>A line of dots across its object.</summary>
public sealed class Dots : Graphic
{
    public Axis Along { get; init; }

    public float Radius { get; init; } = 3.5f;

    public float Step { get; init; } = 16;

    protected override void Draw(Painter painter, Vector2 size)
    {
        var length = Along.Of(size) - 2 * Radius;
        // Rounding down stretches the step to fit: 1016 long leaves 1009, so 63 gaps of about
        // 16.02.
        var count = Math.Max(1, (int)(length / Step));
        var across = (Along == Axis.Horizontal ? size.Y : size.X) / 2;
        var paint = painter.Fill(Colour);
        for (var i = 0; i <= count; i++)
        {
            var at = Radius + length * i / count;
            painter.Canvas.DrawCircle(Along == Axis.Horizontal ? new SKPoint(at, across) : new SKPoint(across, at), Radius, paint);
        }
    }

    protected override SKRect GetBounds() => SKRect.Inflate(Object.Rect, Radius, Radius);
}
