using Fieldmark.Art;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>A light that flashes, with spots on the line from it through the middle of its object.</summary>
sealed class SimpleLensFlare(int bokehAmount) : Graphic
{
    const float SpotRadius = 16;

    readonly (float Scale, SKColor Colour)[] _spots = [.. Enumerable.Range(0, bokehAmount).Select(MakeSpot)];
    readonly SKPath _star = Icons.Path("star-four");

    public required Vector2 Light { get; init; }

    /// <summary>From 0, off, to 1.</summary>
    public float Brightness { get; set; }

    /// <summary>The first spot sits on the light, the last where its mirror image would be.</summary>
    public Vector2 PlaceOf(int spot) => Vector2.Lerp(Light, Object.Size - Light, spot / Math.Max(1f, bokehAmount - 1));

    protected override void Draw(Painter painter, Vector2 size)
    {
        if (Brightness <= 0)
            return;

        var canvas = painter.Canvas;
        for (var i = 0; i < _spots.Length; i++)
        {
            var (scale, colour) = _spots[i];
            canvas.DrawCircle(PlaceOf(i), SpotRadius * scale, painter.Fill(colour.At(colour.Alpha / 255f * Brightness * 0.5f)));
        }

        canvas.DrawCircle(Light, 150 * Brightness, painter.Fill(SKColors.White.At(0.25f * Brightness)));
        canvas.Save();
        canvas.Translate(Light.X, Light.Y);
        canvas.RotateDegrees(45 * Brightness);
        canvas.Scale(260 * Brightness / Icons.Size);
        canvas.Translate(-Icons.Size / 2f, -Icons.Size / 2f);
        canvas.DrawPath(_star, painter.Fill(SKColors.White));
        canvas.Restore();
    }

    /// <summary>The tint is that of light which is added: it lies on top of a bright grey.</summary>
    static (float, SKColor) MakeSpot(int index)
    {
        var tint = new SKColorF(0.75f + Between(0.1f, 0.25f), 0.75f + Between(0.1f, 0.25f), 0.5f + Between(0.1f, 0.5f), Between(0.1f, 1));
        return (1 + index * Between(0.1f, 1), (SKColor)tint);
    }

    static float Between(float least, float most) => float.Lerp(least, most, Random.Shared.NextSingle());
}
