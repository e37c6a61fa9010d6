using Fieldmark.Art;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>The rings behind a reward, which open from the middle one after the other, and the rays across them.</summary>
sealed class RevealRings : Graphic
{
    public const int Count = 9;
    const int RayCount = 16;
    const float Innermost = 444, Step = 92, Outermost = Innermost + (Count - 1) * Step, RayWidth = 26;

    static readonly SKPoint Centre = new(540, 900);

    readonly SKPath _ray = MakeRay();

    /// <summary>From the outside in. With fewer than there are rings, the first one is used again.</summary>
    public IReadOnlyList<SKColor> Colours { get; set; } = [Palette.Ground];

    /// <summary>How many are open; a part of one is still growing.</summary>
    public float Opened { get; set; }

    /// <summary>From 0, none, to 1.</summary>
    public float Rays { get; set; }

    protected override void Draw(Painter painter, Vector2 size)
    {
        // Bands instead of discs: each pixel is painted once, not up to nine times.
        for (var ring = Math.Min(Count, (int)MathF.Ceiling(Opened)) - 1; ring >= 0; ring--)
        {
            var colour = Colours[Math.Max(0, Colours.Count - 1 - ring)];
            var grown = Ease.Out(Math.Min(1, Opened - ring));
            if (ring == 0)
            {
                painter.Canvas.DrawCircle(Centre, Innermost * grown, painter.Fill(colour));
                continue;
            }

            var (inner, width) = (Innermost + (ring - 1) * Step - 3, Step * grown + 3);
            painter.Canvas.DrawCircle(Centre, inner + width / 2, painter.Stroke(colour, width));
        }

        if (Rays <= 0)
            return;

        painter.Canvas.Save();
        painter.Canvas.Translate(Centre);
        painter.Canvas.RotateDegrees(Rays * 12);
        // One by one: as a single path, their edges would be worked out over the whole stage.
        for (var ray = 0; ray < RayCount; ray++)
        {
            painter.Canvas.DrawPath(_ray, painter.Fill(SKColors.White.At(0.14f * Rays)));
            painter.Canvas.RotateDegrees(360f / RayCount);
        }

        painter.Canvas.Restore();
    }

    protected override void OnDestroy() => _ray.Dispose();

    static SKPath MakeRay()
    {
        using var path = new SKPathBuilder();
        path.MoveTo(Innermost, 0);
        path.LineTo(Outermost, -RayWidth);
        path.LineTo(Outermost, RayWidth);
        path.Close();
        return path.Detach();
    }
}
