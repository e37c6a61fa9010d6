namespace Fieldmark.Game.Match.Duel;

/// <summary>Thin beams of light that fan out downwards from the middle of their object.</summary>
public sealed class Rays : Graphic
{
    const float Reach = 1500;

    /// <summary>One by one they are simple enough for the graphics card. One path of all is filled by the processor.</summary>
    static readonly SKPath[] Beams = [.. Fan()];

    public Rays() => Colour = SKColors.White.WithAlpha(34);

    protected override SKRect GetBounds() => SKRect.Inflate(Object.Rect, Reach, Reach);

    protected override void Draw(Painter painter, Vector2 size)
    {
        painter.Canvas.Save();
        painter.Canvas.Translate(size.X / 2, size.Y / 2);
        foreach (var beam in Beams)
            painter.Canvas.DrawPath(beam, painter.Fill(Colour));
        painter.Canvas.Restore();
    }

    static IEnumerable<SKPath> Fan()
    {
        static SKPoint At(float degrees, float distance) =>
            new(distance * float.CosPi(degrees / 180), distance * float.SinPi(degrees / 180));

        for (var degrees = 7.5f; degrees < 180; degrees += 15)
        {
            using var beam = new SKPathBuilder();
            beam.AddPoly([At(degrees, 340), At(degrees - 2, Reach), At(degrees + 2, Reach)]);
            yield return beam.Detach();
        }
    }
}
