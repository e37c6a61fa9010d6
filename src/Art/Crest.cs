/*
 * Draws a club badge by stacking layers in a fixed space of 200 x 220, which Draw scales and
 * centres on the point it is given. The edge goes down first, then everything else is clipped to
 * the badge's shape: ground colour, field, a dark inner line and last the charge or letters. The
 * outlines are static and shared by all crests, so drawing must leave them unchanged.
 */
using SkiaSharp;

namespace Fieldmark.Art;

public enum CrestShape { Shield, Round, Pennant, Lozenge, Arch, Crown }

public enum CrestField { Plain, Pale, Stripes, Bend, Chief, Waves, Rings, Chevron }

/// <summary>A club's badge: a shape with an edge, a divided field and an icon or letters on it.</summary>
public sealed record Crest(CrestShape Shape, CrestField Field, SKColor Colour, SKColor Second)
{
    public const float Width = 200, Height = 220;

    public SKColor Edge { get; init; } = Inks.Chalk;

    /// <summary>The icon in the middle; without one the letters stand there.</summary>
    public string? Charge { get; init; }

    public string Letters { get; init; } = "";
    public float ChargeSize { get; init; } = 110;

    /// <summary>The height of the charge's middle; 0 puts it where the shape wants it.</summary>
    public float ChargeY { get; init; }

    /// <summary>
    /// Indexed by the number of the CrestShape, so the order here must follow the enum.
    /// </summary>
    static readonly SKPath[] Shapes =
    [
        Outline.Parse("M14 12H186V112C186 168 144 198 100 214C56 198 14 168 14 112Z"),
        Outline.Parse("M100 14A94 94 0 1 1 99.9 14Z"),
        Outline.Parse("M14 14H186V142L100 208L14 142Z"),
        Outline.Parse("M100 6L194 108L100 212L6 108Z"),
        Outline.Parse("M14 206V104C14 44 54 10 100 10C146 10 186 44 186 104V206Z"),
        Outline.Parse("M14 40L56 14L100 40L144 14L186 40V124C186 172 146 200 100 214C54 200 14 172 14 124Z"),
    ];

    static readonly SKPath Bend = Outline.Parse("M-10 20L40 -20L220 170L180 220Z");
    static readonly SKPath Chevron = Outline.Parse("M0 190L100 104L200 190V240L100 154L0 240Z");
    /// <summary>
    /// Six half-waves of 36 run from -10 to 206, a little beyond both sides of the crest, and
    /// return 18 lower.
    /// </summary>
    static readonly SKPath Wave =
        Outline.Parse("M-10 0q18 -18 36 0t36 0t36 0t36 0t36 0t36 0V18q-18 18 -36 0t-36 0t-36 0t-36 0t-36 0t-36 0Z");

    /// <summary>Draws the crest around a point.</summary>
    public void Draw(SKCanvas canvas, float x, float y, float width)
    {
        using var brush = new Brush(canvas);
        Draw(brush, x, y, width);
    }

    internal void Draw(Brush brush, float x, float y, float width)
    {
        // A shape outside the enum is drawn as the first one, the shield.
        var shape = Shapes[Enum.IsDefined(Shape) ? (int)Shape : 0];
        // Puts the middle of the 200 x 220 space on the point: at width 100 the scale is 0.5 and
        // the corner lies 50 to the left and 55 above.
        using var _ = brush.Placed(x - width / 2, y - width * 0.55f, width / Width);
        brush.Fill(shape, Edge);
        brush.Line(shape, Edge, 14);
        // From here on the clip hides what leaves the shape, so fields may be drawn too large. The
        // ground then covers the inner half of the edge line and leaves a rim of 7 outside.
        using var within = brush.Within(shape);
        brush.Box(0, 0, Width, 230, Colour);
        // Plain has no case and keeps the bare ground.
        switch (Field)
        {
            case CrestField.Pale:
                brush.Box(100, 0, 110, 230, Second);
                break;
            case CrestField.Stripes:
                foreach (var stripe in (ReadOnlySpan<float>)[18, 74, 130, 186])
                    brush.Box(stripe, 0, 28, 230, Second);
                break;
            case CrestField.Bend:
                brush.Fill(Bend, Second);
                break;
            case CrestField.Chief:
                brush.Box(0, 0, Width, 74, Second);
                break;
            case CrestField.Waves:
                foreach (var wave in (ReadOnlySpan<float>)[120, 156, 192])
                    using (brush.Placed(0, wave))
                        brush.Fill(Wave, Second);
                break;
            case CrestField.Rings:
                // Largest first, since each disc covers the middle of the one before.
                brush.Disc(100, 104, 90, Second);
                brush.Disc(100, 104, 66, Colour);
                brush.Disc(100, 104, 42, Second);
                break;
            case CrestField.Chevron:
                brush.Fill(Chevron, Second);
                break;
        }
        // The clip cuts this line in half, so 5 units of shade remain inside the rim, over the
        // field but under the charge.
        brush.Line(shape, Inks.Ink.At(0.25f), 10);
        if (Charge is { } charge)
            Icons.Draw(brush, charge, 100, ChargeY > 0 ? ChargeY : Shape == CrestShape.Arch ? 112 : 98, ChargeSize, Edge);
        else if (Letters.Length > 0)
        {
            using var letters = Lettering.Number(Letters, Letters.Length > 1 ? 76 : 104);
            using var placed = brush.Placed(100, 138);
            brush.Fill(letters, Edge);
        }
    }
}
