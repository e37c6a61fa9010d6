namespace Fieldmark.Engine.Drawing;

/// <summary>A rectangle of one colour with round corners, and with an edge or a shadow if wanted.</summary>
public sealed class Box : Graphic
{
    SKPaint? _shadowPaint;
    ShadowPicture? _shadowPicture;

    public float Radius { get; set; }

    /// <summary>Width of a line inside the edges; 0 for none.</summary>
    public float Edge { get; set; }

    public SKColor EdgeColour { get; set; } = SKColors.Black;

    public Shadow? Shadow
    {
        get;
        set
        {
            field = value;
            ForgetShadow();
            BoundsChanged();
        }
    }

    protected internal override SKRect GetBounds() =>
        Shadow == null ? Object.Rect : Projection.Union(Object.Rect, Shadow.Around(Object.Rect));

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        if (size.X <= 0 || size.Y <= 0)
            return;
        var rect = new SKRect(0, 0, size.X, size.Y);
        var radius = Math.Min(Radius, Math.Min(size.X, size.Y) / 2);
        if (Shadow != null)
            DrawShadow(painter, Shadow, rect, radius);
        // The colour ends below the middle of the edge, or it would shimmer through around it.
        if (Edge > 0)
        {
            rect.Inflate(-Edge / 2, -Edge / 2);
            radius = Math.Max(0, radius - Edge / 2);
        }
        if (Colour.Alpha > 0)
        {
            if (radius > 0)
                painter.Canvas.DrawRoundRect(rect, radius, radius, painter.Fill(Colour));
            else
                painter.Canvas.DrawRect(rect, painter.Fill(Colour));
        }
        if (Edge > 0)
            painter.Canvas.DrawRoundRect(rect, radius, radius, painter.Stroke(EdgeColour, Edge));
    }

    protected override void OnDestroy() => ForgetShadow();

    void DrawShadow(Painter painter, Shadow shadow, SKRect rect, float radius)
    {
        // A frame that is only compared would copy the whole picture.
        if (shadow.Blur <= 0 || painter.Trace != null)
        {
            _shadowPaint ??= shadow.CreatePaint();
            rect.Offset(shadow.X, shadow.Y);
            painter.Canvas.DrawRoundRect(rect, radius, radius, _shadowPaint);
            return;
        }
        var size = new Vector2(rect.Width, rect.Height);
        if (_shadowPicture?.Suits(Radius, size) != true)
        {
            _shadowPicture?.Dispose();
            _shadowPicture = new ShadowPicture(shadow, Radius, size);
        }
        _shadowPicture.Draw(painter.Canvas, rect);
    }

    void ForgetShadow()
    {
        _shadowPaint?.Dispose();
        _shadowPicture?.Dispose();
        (_shadowPaint, _shadowPicture) = (null, null);
    }
}

/// <summary>A soft shadow: where it falls, how soft it is and its colour.</summary>
public sealed record Shadow(float X, float Y, float Blur, SKColor Colour)
{
    /// <summary>How far it is seen beyond what throws it.</summary>
    public float Reach => Blur * 1.5f;

    public SKRect Around(SKRect rect) =>
        new(rect.Left + X - Reach, rect.Top + Y - Reach, rect.Right + X + Reach, rect.Bottom + Y + Reach);

    public SKPaint CreatePaint()
    {
        var paint = new SKPaint { IsAntialias = true, Color = Colour };
        if (Blur > 0)
            paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Blur / 2);
        return paint;
    }
}
