/*
 * Derives the look of a ball from an id and paints it as vector shapes. Of turns the id into a
 * serial number, which picks the colours and the pattern. Drawing goes in two layers, leather and
 * then shade, which can also be drawn apart. All shapes are laid out once for a radius of 100,
 * shared by all balls, and scaled to the radius asked for.
 */
using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>
/// The order counts: serial numbers are cast to these values, here and for card backs.
/// </summary>
public enum BallPattern { Classic, Stars, Bands, Rings }

/// <summary>How a ball is painted.</summary>
public sealed record BallDesign(SKColor Leather, SKColor Patches, BallPattern Pattern = BallPattern.Classic)
{
    public static readonly BallDesign Match = new(new SKColor(0xfff5f2f7), Inks.Ground);

    /// <summary>
    /// Colours without alpha, which Of adds. Moving or adding a pair gives existing ids other
    /// colours.
    /// </summary>
    static readonly (uint Leather, uint Patches)[] Paints =
    [
        (0xf5f2f7, 0x2a1538), (0xffd447, 0x2a1538), (0x37cf9b, 0x10324a), (0xff8a5c, 0x2a1538), (0x5ac4ff, 0x1b1a6a),
        (0xf5f2f7, 0xff5a36), (0xa99cff, 0x2a1250), (0xf5f2f7, 0x1f7fb8), (0xff86bd, 0x6e1644), (0xffe9a8, 0xb3244a),
        (0xbfe650, 0x12725f), (0xffd447, 0x7c31b8), (0xf5f2f7, 0x12806a), (0x6b2f78, 0xff9fcb),
    ];

    public static BallDesign Of(string id)
    {
        // Serial 2 takes the third pair and stays classic, 5 takes the sixth pair with stars, and
        // 16 is back at the third pair.
        var serial = Seed.Serial(id);
        var (leather, patches) = Paints[serial % Paints.Length];
        // The first few are classics; after that the patterns take turns.
        var pattern = serial < 3 ? BallPattern.Classic : (BallPattern)(serial % 4);
        return new BallDesign(new SKColor(0xff000000 | leather), new SKColor(0xff000000 | patches), pattern);
    }

    /// <summary>Draws the ball around the origin.</summary>
    public void Draw(SKCanvas canvas, float radius)
    {
        using var brush = new Brush(canvas);
        Draw(brush, radius);
    }

    /// <summary>Draws the ball without light and shade, which stay where they are while a ball rolls.</summary>
    public void DrawLeather(SKCanvas canvas, float radius)
    {
        using var brush = new Brush(canvas);
        DrawLeather(brush, radius);
    }

    /// <summary>Draws what lies on top of the leather.</summary>
    public static void DrawShade(SKCanvas canvas, float radius)
    {
        using var brush = new Brush(canvas);
        DrawShade(brush, radius);
    }

    internal void Draw(Brush brush, float radius)
    {
        DrawLeather(brush, radius);
        DrawShade(brush, radius);
    }

    static void DrawShade(Brush brush, float radius)
    {
        using var _ = brush.Placed(0, 0, radius / 100);
        // Shade darkens everything outside the shifted circle, so without this clip it would spill
        // over the canvas around the ball. It comes after the scaling, which has to apply to it
        // too.
        using var within = brush.Within(Round);
        brush.Shade(Round, 16, 16, 0.3f);
    }

    void DrawLeather(Brush brush, float radius)
    {
        using var _ = brush.Placed(0, 0, radius / 100);
        brush.Fill(Round, Leather);
        // Patches and lines reach past the radius of 100 on purpose, and are cut to the round edge
        // here.
        using var within = brush.Within(Round);
        switch (Pattern)
        {
            case BallPattern.Stars:
                brush.Fill(StarPatches, Patches);
                break;
            case BallPattern.Bands:
                brush.Line(BandLines, Patches, 26);
                break;
            case BallPattern.Rings:
                // Radii of 16, 48 and 80 around a point off the middle; the clip trims the largest
                // where it leaves the ball.
                for (var i = 0; i < 3; i++)
                    brush.Ring(14, -10, 16 + i * 32, 15, Patches);
                break;
            default:
                brush.Fill(ClassicPatches, Patches);
                brush.Line(ClassicSeams, Patches, 9);
                break;
        }
        brush.Ring(0, 0, 98.5f, 4, Leather); // dark patches must not break the outline on a dark page
    }

    static SKPoint Around(float degrees, float radius) => Outline.Direction(180 - degrees).Times(radius);

    static readonly SKPath Round = Outline.Shared(path => path.AddCircle(0, 0, 100));

    static readonly SKPath ClassicPatches = Outline.Shared(path =>
    {
        path.AddPoly([Around(12, 36), Around(84, 36), Around(156, 36), Around(228, 36), Around(300, 36)]);
        // Each outer patch has its tip at 70, in line with a corner of the middle one, and its
        // base outside the ball.
        for (var i = 0; i < 5; i++)
        {
            var middle = i * 72 + 12;
            path.AddPoly([Around(middle - 19.5f, 130), Around(middle, 70), Around(middle + 19.5f, 130)]);
        }
    });

    static readonly SKPath ClassicSeams = Outline.Shared(path =>
    {
        // Seams run from 34 to 74 and so overlap the patches, which end at 36 and begin at 70,
        // without a gap.
        for (var i = 0; i < 5; i++)
        {
            path.MoveTo(Around(i * 72 + 12, 34));
            path.LineTo(Around(i * 72 + 12, 74));
        }
    });

    static readonly SKPath StarPatches = Outline.Shared(path =>
    {
        void Star(SKPoint middle, float turn, float size)
        {
            var points = new SKPoint[10];
            for (var i = 0; i < 10; i++)
                points[i] = middle + Around(turn + i * 36, i % 2 == 0 ? size : size * 0.46f);
            path.AddPoly(points);
        }
        Star(default, 12, 46);
        // The half turn points a tip at the middle: it ends at 92 - 40 = 52, just clear of the
        // middle star's 46.
        for (var i = 0; i < 5; i++)
            Star(Around(i * 72 + 48, 92), i * 72 + 48 + 180, 40);
    });

    static readonly SKPath BandLines = Outline.Shared(path =>
    {
        // Three pairs of curved panels that meet like the laces of an old leather ball.
        path.MoveTo(-120, -46);
        path.QuadTo(0, -96, 120, -46);
        path.MoveTo(-120, 22);
        path.QuadTo(0, -22, 120, 22);
        // Starts inside the 26 wide band above, whose middle passes at about 1.8 here, so the
        // blunt end does not show.
        path.MoveTo(-34, 4);
        path.QuadTo(-52, 60, -40, 130);
        path.MoveTo(34, 4);
        path.QuadTo(52, 60, 40, 130);
    });
}
