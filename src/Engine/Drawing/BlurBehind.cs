namespace Fieldmark.Engine.Drawing;

/// <summary>
/// Shows what lies behind its object blurred and dimmed. It is drawn once more in a quarter of the size, which is enough for
/// something blurred and costs little.
/// </summary>
public sealed class BlurBehind : Graphic, IStageCover
{
    const float Quarter = 0.25f;

    /// <summary>Reach of the blur in units of the stage.</summary>
    const float Radius = 22;

    SKImage? _picture;
    SKSizeI _size;
    float _brightness;

    public float Brightness { get; set; } = 0.5f;

    /// <summary>Whether nothing that lies behind can be seen except in the picture that was taken of it.</summary>
    bool IStageCover.HidesStage =>
        _picture != null && Colour.Alpha == 255 && _brightness == Brightness && StageCover.FillsStage(Object);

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
        var isStale = _picture == null || _size != pixels || _brightness != Brightness;
        if (painter.Trace is { } trace)
        {
            if (isStale)
                trace.Differs();
            trace.Note(_picture, painter.Canvas, Object.Rect, painter.Fill(Colour));
            return;
        }
        if (isStale)
            TakePicture(painter, pixels);
        painter.Canvas.DrawImage(
            _picture, new SKRect(0, 0, size.X, size.Y), new SKSamplingOptions(SKFilterMode.Linear), painter.Fill(Colour));
    }

    protected override void OnEnable() => Runtime.Backdrops.Add(this);

    protected override void OnDisable()
    {
        Runtime.Backdrops.Remove(this);
        Renew();
    }

    void TakePicture(Painter painter, SKSizeI pixels)
    {
        Renew();
        (_size, _brightness) = (pixels, Brightness);
        using var dim = SKColorFilter.CreateColorMatrix(Tone.Matrix(Brightness, 1));
        using var blur = SKImageFilter.CreateBlur(
            Radius * Quarter, Radius * Quarter, SKShaderTileMode.Clamp, null, new SKRect(0, 0, pixels.Width, pixels.Height));
        using var paint = new SKPaint { ColorFilter = dim, ImageFilter = blur };
        using var surface = Runtime.CreateSurface(pixels, painter.Canvas);
        var corner = Object.ToStage(Vector2.Zero);
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.Black);
        canvas.SaveLayer(paint);
        painter.Draw(canvas, Matrix4x4.CreateTranslation(-corner.X, -corner.Y, 0) * Matrix4x4.CreateScale(Quarter, Quarter, 1), Object);
        canvas.Restore();
        _picture = surface.Snapshot();
    }
}
