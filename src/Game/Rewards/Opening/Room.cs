/*
 * Fills its area with a radial gradient and keeps the shader between draws, until one of the two
 * colours changes.
 */
namespace Fieldmark.Game.Rewards.Opening;

/// <summary>The ground behind all rewards: one colour in the middle, and another towards the edges.</summary>
sealed class Room : Graphic
{
    SKShader? _shader;
    (SKColor, SKColor) _painted;

    public SKColor Vignette { get; set; }

    protected override void Draw(Painter painter, Vector2 size)
    {
        if (_shader == null || _painted != (Colour, Vignette))
        {
            _shader?.Dispose();
            _painted = (Colour, Vignette);
            // Plain colour up to 35% of the radius, then a blend: at a height of 1000, the centre
            // lies at 470 and the radius is 620.
            _shader = SKShader.CreateRadialGradient(
                new SKPoint(size.X / 2, size.Y * 0.47f), size.Y * 0.62f, [Colour, Colour, Vignette], [0, 0.35f, 1], SKShaderTileMode.Clamp);
        }
        var paint = painter.Fill(SKColors.White);
        paint.Shader = _shader;
        painter.Canvas.DrawRect(0, 0, size.X, size.Y, paint);
        paint.Shader = null;
    }

    protected override void OnDestroy() => _shader?.Dispose();
}
