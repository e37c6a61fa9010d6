namespace Fieldmark.Engine.Drawing;

/// <summary>
/// The shadow of a round box in a small picture, which is stretched between its corners to any size. Blurred anew, each size that a growing
/// box has in some frame would stay on the graphics card.
/// </summary>
sealed class ShadowPicture : IDisposable
{
    /// <summary>In pixels of the picture. So soft an edge looks the same when it is enlarged.</summary>
    const float Blur = 16;

    readonly Shadow _shadow;
    readonly SKImage _picture;
    readonly float _scale;
    readonly SKRectI _middle;

    public ShadowPicture(Shadow shadow, float radius)
    {
        (_shadow, Radius) = (shadow, radius);
        _scale = Math.Min(1, Blur / shadow.Blur);
        var corner = (int)MathF.Ceiling((2 * shadow.Reach + radius) * _scale);
        _middle = new SKRectI(corner, corner, corner + 1, corner + 1);
        using var surface = SKSurface.Create(new SKImageInfo(2 * corner + 1, 2 * corner + 1, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var paint = shadow.CreatePaint();
        var box = new SKRect(0, 0, (2 * corner + 1) / _scale, (2 * corner + 1) / _scale);
        box.Inflate(-shadow.Reach, -shadow.Reach);
        surface.Canvas.Clear();
        surface.Canvas.Scale(_scale);
        surface.Canvas.DrawRoundRect(box, radius, radius, paint);
        _picture = surface.Snapshot();
    }

    public float Radius { get; }

    /// <summary>Whether the corners of the picture have room beside each other. They would be squeezed otherwise.</summary>
    public static bool Fits(Shadow shadow, float radius, Vector2 size) =>
        shadow.Blur > 0 && Math.Min(size.X, size.Y) > 2 * (shadow.Reach + radius) + 2 * shadow.Blur / Blur;

    public void Draw(SKCanvas canvas, SKRect box)
    {
        var around = _shadow.Around(box);
        canvas.Save();
        canvas.Scale(1 / _scale);
        canvas.DrawImageNinePatch(
            _picture, _middle, new SKRect(around.Left * _scale, around.Top * _scale, around.Right * _scale, around.Bottom * _scale),
            SKFilterMode.Linear);
        canvas.Restore();
    }

    public void Dispose() => _picture.Dispose();
}
