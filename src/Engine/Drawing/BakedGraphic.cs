namespace Fieldmark.Engine.Drawing;

/// <summary>Draws something elaborate once, keeps the picture, and shows that from then on.</summary>
public sealed class BakedGraphic(Action<SKCanvas, Vector2> draw) : Graphic
{
    SKImage? _picture;
    Task<SKImage>? _drawing;
    (Vector2 Size, float Scale) _made;

    /// <summary>How far the drawing reaches beyond the object.</summary>
    public float Margin { get; init; }

    /// <summary>For what comes in small or turning: it is drawn once, as large as it will be on the stage.</summary>
    public bool IsSharp { get; init; }

    /// <summary>
    /// For drawings of many curves that cut each other off, which the processor then draws. The graphics card would need a program for
    /// each mixture of them: a hitch when it is first met, and a megabyte for good.
    /// </summary>
    public bool IsIntricate { get; init; }

    /// <summary>Draws it anew with the next frame.</summary>
    public void Renew()
    {
        _picture?.Dispose();
        _picture = null;
        _drawing?.ContinueWith(static drawing => drawing.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
        _drawing = null;
    }

    /// <summary>
    /// Lets another processor draw something intricate that will soon be seen, as large as it will be on the stage. A frame that needs it
    /// sooner waits for it.
    /// </summary>
    public void Prepare()
    {
        if (!IsIntricate || Object.Scene == null || !Runtime.IsSeen || _picture != null || _drawing != null)
            return;
        var (size, scale) = _made = (Object.Size, Runtime.Stage.Scale);
        if (size.X > 0 && size.Y > 0)
            _drawing = Task.Run(() => Make(size, scale));
    }

    protected internal override SKRect GetBounds() => SKRect.Inflate(Object.Rect, Margin, Margin);

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        if (size.X <= 0 || size.Y <= 0)
            return;
        // While something grows or shrinks, the picture that is there will do unless it gets much too small.
        var scale = IsSharp ? Math.Max(painter.Scale, Runtime.Stage.Scale) : painter.Scale;
        if (_drawing is { } drawing)
        {
            _drawing = null;
            _picture = drawing.GetAwaiter().GetResult();
        }
        if (_picture == null || _made.Size != size || scale > _made.Scale * 1.3f)
        {
            if (painter.Trace is { } trace)
            {
                trace.Differs();
                return;
            }
            Renew();
            (_picture, _made) = (Make(size, scale, IsIntricate ? null : painter.Canvas), (size, scale));
        }
        var target = SKRect.Create(-Margin, -Margin, _picture.Width / _made.Scale, _picture.Height / _made.Scale);
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        painter.DrawImage(
            _picture, SKRect.Create(_picture.Width, _picture.Height), target, sampling,
            painter.Fill(SKColors.White.WithAlpha(Colour.Alpha)));
    }

    protected override void OnDestroy() => Renew();

    SKImage Make(Vector2 size, float scale, SKCanvas? like = null)
    {
        using var surface = Runtime.CreateSurface(
            new SKSizeI((int)MathF.Ceiling((size.X + 2 * Margin) * scale), (int)MathF.Ceiling((size.Y + 2 * Margin) * scale)), like);
        surface.Canvas.Scale(scale);
        surface.Canvas.Translate(Margin, Margin);
        draw(surface.Canvas, size);
        return surface.Snapshot();
    }
}
