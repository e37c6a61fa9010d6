using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Puts flat shapes on a canvas. One is made for each drawing, so any number of threads can draw at once.</summary>
sealed class Brush(SKCanvas canvas) : IDisposable
{
    readonly SKPaint _paint = new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };

    public SKCanvas Canvas => canvas;

    public void Fill(SKPath path, SKColor colour) => canvas.DrawPath(path, Filled(colour));

    public void Box(float x, float y, float width, float height, SKColor colour, float radius = 0)
    {
        if (radius > 0)
            canvas.DrawRoundRect(x, y, width, height, radius, radius, Filled(colour));
        else
            canvas.DrawRect(x, y, width, height, Filled(colour));
    }

    public void Disc(float x, float y, float radius, SKColor colour) => canvas.DrawCircle(x, y, radius, Filled(colour));

    public void Ring(float x, float y, float radius, float width, SKColor colour) => canvas.DrawCircle(x, y, radius, Drawn(colour, width));

    public void Line(SKPath path, SKColor colour, float width, bool roundEnds = false)
    {
        var drawn = Drawn(colour, width);
        drawn.StrokeCap = roundEnds ? SKStrokeCap.Round : SKStrokeCap.Butt;
        canvas.DrawPath(path, drawn);
        drawn.StrokeCap = SKStrokeCap.Butt;
    }

    /// <summary>The outline of a drawn line, to limit other drawing to it.</summary>
    public SKPath Drawn(SKPath path, float width) => Drawn(SKColors.White, width).GetFillPath(path) ?? new SKPath();

    /// <summary>Limits drawing to a shape until the result is disposed.</summary>
    public Held Within(SKPath shape)
    {
        var held = Keep();
        canvas.ClipPath(shape, antialias: true);
        return held;
    }

    public Held Within(float x, float y, float width, float height, float radius)
    {
        var held = Keep();
        using var box = new SKRoundRect(new SKRect(x, y, x + width, y + height), radius);
        canvas.ClipRoundRect(box, antialias: true);
        return held;
    }

    /// <summary>Moves, turns and scales what is drawn until the result is disposed.</summary>
    public Held Placed(float x, float y, float scale = 1, float degrees = 0, bool mirrored = false)
    {
        var held = Keep();
        canvas.Translate(x, y);
        if (degrees != 0)
            canvas.RotateDegrees(degrees);
        if (scale != 1 || mirrored)
            canvas.Scale(mirrored ? -scale : scale, scale);
        return held;
    }

    public Held Keep() => new(canvas, canvas.Save());

    /// <summary>Fills a shape and leaves its lower left in shadow, as if the light stood at the upper right.</summary>
    public void Cel(SKPath shape, SKColor colour, float right = 9, float up = 7, float depth = 0.34f)
    {
        Fill(shape, colour);
        using var _ = Within(shape);
        Shade(shape, right, up, depth);
    }

    /// <summary>Darkens everything but the shape moved towards the light.</summary>
    public void Shade(SKPath shape, float right, float up, float depth = 0.34f)
    {
        using var _ = Placed(right, -up);
        using var around = new SKPath(shape) { FillType = SKPathFillType.InverseWinding };
        Fill(around, Inks.Shadow.At(depth));
    }

    public void Dispose() => _paint.Dispose();

    SKPaint Filled(SKColor colour)
    {
        _paint.Style = SKPaintStyle.Fill;
        _paint.Color = colour;
        return _paint;
    }

    SKPaint Drawn(SKColor colour, float width)
    {
        _paint.Style = SKPaintStyle.Stroke;
        _paint.Color = colour;
        _paint.StrokeWidth = width;
        return _paint;
    }

    /// <summary>Restores the canvas to what it was.</summary>
    public readonly struct Held(SKCanvas canvas, int count) : IDisposable
    {
        public void Dispose() => canvas.RestoreToCount(count);
    }
}
