namespace Fieldmark.Engine.Drawing;

/// <summary>
/// Shows what lies behind its object blurred and dimmed. It is drawn once more in a quarter of the size, which is enough for
/// something blurred and costs little.
/// </summary>
public sealed class BlurBehind : Graphic, IStageCover
{
    const float Quarter = 0.25f;

    SKSurface? _surface;
    SKImage? _picture;
    SKPaint? _paint;
    (float Radius, float Brightness) _look;
    SKSizeI _size;

    /// <summary>Reach of the blur in units of the stage.</summary>
    public float Radius { get; set; } = 22;

    public float Brightness { get; set; } = 0.5f;

    /// <summary>Keeps the first picture while this stays visible.</summary>
    public bool IsFrozen { get; set; } = true;

    /// <summary>Whether nothing that lies behind can be seen except in the picture that was taken of it.</summary>
    bool IStageCover.HidesStage =>
        IsFrozen && _picture != null && Colour.Alpha == 255 && _look == (Radius, Brightness) && StageCover.FillsStage(Object);

    float IStageCover.LightBeside(float behind)
    {
        if (!StageCover.ReachesOverStage(Object))
            return behind;
        var shown = Colour.Alpha / 255f;
        for (var at = Object; at != null; at = at.Parent)
            foreach (var effect in at.Effects)
                if (effect is Layer layer)
                    shown *= layer.Alpha;
        return behind * float.Lerp(1, Brightness, shown);
    }

    /// <summary>Takes a new picture with the next frame.</summary>
    public void Renew()
    {
        _picture?.Dispose();
        _picture = null;
    }

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        var pixels = new SKSizeI(Math.Max(1, (int)(size.X * Quarter)), Math.Max(1, (int)(size.Y * Quarter)));
        var isStale = _picture == null || _size != pixels || _look != (Radius, Brightness);
        if (painter.Trace is { } trace)
        {
            // While it isn't frozen it shows what has been traced before it.
            if (isStale && IsFrozen)
                trace.Differs();
            trace.Note((Radius, Brightness));
            trace.Note(_picture, painter.Canvas, Object.Rect, painter.Fill(Colour));
            return;
        }
        if (isStale)
            TakePicture(painter, pixels);
        painter.Canvas.DrawImage(
            _picture, new SKRect(0, 0, size.X, size.Y), new SKSamplingOptions(SKFilterMode.Linear), painter.Fill(Colour));
        if (!IsFrozen)
            Renew();
    }

    protected override void OnEnable() => Runtime.Backdrops.Add(this);

    protected override void OnDisable()
    {
        Runtime.Backdrops.Remove(this);
        Renew();
    }

    protected override void OnDestroy()
    {
        Renew();
        _surface?.Dispose();
        _paint?.Dispose();
    }

    void TakePicture(Painter painter, SKSizeI pixels)
    {
        Renew();
        var resized = _size != pixels;
        if (_surface == null || resized)
        {
            _surface?.Dispose();
            _surface = Runtime.CreateSurface(pixels, painter.Canvas);
            _size = pixels;
        }
        if (_paint == null || _look != (Radius, Brightness) || resized)
        {
            _paint?.Dispose();
            _look = (Radius, Brightness);
            using var dim = SKColorFilter.CreateColorMatrix(Tone.Matrix(Brightness, 1));
            using var blur = Radius > 0
                ? SKImageFilter.CreateBlur(
                    Radius * Quarter, Radius * Quarter, SKShaderTileMode.Clamp, null, new SKRect(0, 0, pixels.Width, pixels.Height))
                : null;
            _paint = new SKPaint { ColorFilter = dim, ImageFilter = blur };
        }
        var corner = Object.ToStage(Vector2.Zero);
        var canvas = _surface.Canvas;
        canvas.ResetMatrix();
        canvas.Clear(SKColors.Black);
        canvas.SaveLayer(_paint);
        painter.Draw(canvas, Matrix4x4.CreateTranslation(-corner.X, -corner.Y, 0) * Matrix4x4.CreateScale(Quarter, Quarter, 1), Object);
        canvas.Restore();
        _picture = _surface.Snapshot();
    }
}
