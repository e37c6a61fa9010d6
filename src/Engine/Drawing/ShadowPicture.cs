namespace Fieldmark.Engine.Drawing;

/// <summary>
/// The shadow of a round box in a small picture, which is stretched between its corners to the size of the box. Blurred anew, each size
/// that a growing box has in some frame would stay on the graphics card.
/// </summary>
sealed class ShadowPicture : IDisposable
{
    /// <summary>In pixels of the picture. So soft an edge looks the same when it is enlarged.</summary>
    const float Blur = 16;

    readonly Shadow _shadow;
    readonly float _radius, _scale;
    readonly Side _across, _down;
    readonly SKImage _picture;

    public ShadowPicture(Shadow shadow, float radius, Vector2 size)
    {
        (_shadow, _radius, _scale) = (shadow, radius, Math.Min(1, Blur / shadow.Blur));
        radius = Math.Min(radius, Math.Min(size.X, size.Y) / 2);
        (_across, _down) = (SideOf(size.X, radius), SideOf(size.Y, radius));
        using var surface = SKSurface.Create(new SKImageInfo(_across.Pixels, _down.Pixels, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var paint = shadow.CreatePaint();
        var box = SKRect.Create(_across.Pixels / _scale, _down.Pixels / _scale);
        box.Inflate(-shadow.Reach, -shadow.Reach);
        surface.Canvas.Clear();
        surface.Canvas.Scale(_scale);
        surface.Canvas.DrawRoundRect(box, radius, radius, paint);
        _picture = surface.Snapshot();
    }

    /// <summary>Whether it does for a box of this size too.</summary>
    public bool Suits(float radius, Vector2 size) => radius == _radius && _across.Suits(size.X) && _down.Suits(size.Y);

    public void Draw(SKCanvas canvas, SKRect box)
    {
        var around = _shadow.Around(box);
        canvas.Save();
        canvas.Scale(1 / _scale);
        canvas.DrawImageNinePatch(
            _picture, new SKRectI(_across.Corner, _down.Corner, _across.Pixels - _across.Corner, _down.Pixels - _down.Corner),
            new SKRect(around.Left * _scale, around.Top * _scale, around.Right * _scale, around.Bottom * _scale), SKFilterMode.Linear);
        canvas.Restore();
    }

    public void Dispose() => _picture.Dispose();

    Side SideOf(float length, float radius)
    {
        var corner = (int)MathF.Ceiling((2 * _shadow.Reach + radius) * _scale);
        var whole = (int)MathF.Ceiling((length + 2 * _shadow.Reach) * _scale);
        if (whole > 2 * corner + 1)
            return new Side(2 * corner + 1, corner, (2 * corner + 1) / _scale - 2 * _shadow.Reach, float.PositiveInfinity);
        // The corners have no room beside each other, so the picture is as long as the shadow. While the box grows or shrinks by
        // less than a fifth, only the middle of it is stretched.
        return new Side(whole, (whole - (int)MathF.Ceiling(length * _scale / 4)) / 2, length * 0.8f, length * 1.2f);
    }

    /// <summary>Its length in the picture, how much of that a corner takes at either end, and which lengths of a box it suits.</summary>
    readonly record struct Side(int Pixels, int Corner, float Shortest, float Longest)
    {
        public bool Suits(float length) => length >= Shortest && length <= Longest;
    }
}
