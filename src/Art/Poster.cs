using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Wide pictures made of rings: players' banners, the season pass, the heads of store sections.</summary>
public static class Poster
{
    public const float BannerWidth = 1000, BannerHeight = 200;
    public const float PassWidth = 1016, PassHeight = 572;

    /// <summary>Draws the ground of a nameplate: calm on the left, where name and record stand.</summary>
    public static void DrawBanner(SKCanvas canvas, string id)
    {
        using var brush = new Brush(canvas);
        var serial = Seed.Serial(id);
        var run = ColourRun.All[serial % ColourRun.All.Count];
        switch (serial / ColourRun.All.Count % 3)
        {
            case 1: // slanted stripes that grow lighter
                canvas.DrawColor(run[0]);
                for (var i = 1; i < run.Count; i++)
                {
                    using var stripe = new SKPathBuilder();
                    var x = 340 + i * 92;
                    stripe.AddPoly([new(x, 0), new(BannerWidth, 0), new(BannerWidth, BannerHeight), new(x - 90, BannerHeight)]);
                    using var path = stripe.Detach();
                    brush.Fill(path, run[i]);
                }
                break;
            case 2: // hills, one behind the other
                canvas.DrawColor(run[0]);
                for (var i = run.Count - 3; i >= 0; i--)
                    brush.Disc(1120 - i * 150, 560 + i * 20, 520 - i * 18, run[^(i + 1)]);
                break;
            default:
                ColourRun.Draw(brush, run, BannerWidth - 15, 0, 600, 85);
                break;
        }
    }

    /// <summary>Draws the season pass: a star of the season in front of rings, with room for text on the left.</summary>
    public static void DrawPass(SKCanvas canvas, string id)
    {
        using var brush = new Brush(canvas);
        // A season has its own colours; the first comes at dusk.
        ColourRun.Draw(brush, ColourRun.OfSeason(id), 808, 250, 700, 168);
        using var placed = brush.Placed(808, 420, 1.22f);
        Footballer.Of(id, Pose.Joy).Draw(brush);
    }

    /// <summary>Draws the picture above an item of the news, 920 by 360.</summary>
    public static void DrawNews(SKCanvas canvas, string id)
    {
        using var brush = new Brush(canvas);
        var seed = new Seed(id);
        ColourRun.Draw(brush, ColourRun.All[seed.Below(ColourRun.All.Count - 1)], 560, 200, 640, 190);
        var footballer = Footballer.Of(id, seed.Pick(Pose.Run, Pose.Joy, Pose.Dribble, Pose.Proud)) with { Ball = null };
        using var placed = brush.Placed(560 - footballer.Head.X, 120 - footballer.Head.Y);
        footballer.Draw(brush);
    }

    /// <summary>Draws the head of a store section.</summary>
    public static void DrawStoreBanner(SKCanvas canvas, string id)
    {
        using var brush = new Brush(canvas);
        ColourRun.Draw(brush, ColourRun.All[new Seed(id).Below(ColourRun.All.Count)], 800, 130, 640, 120);
        var footballer = Footballer.Of(id, new Seed(id).Pick(Pose.Run, Pose.Dribble, Pose.Proud)) with { Ball = null };
        using var placed = brush.Placed(800 - footballer.Head.X, 108 - footballer.Head.Y);
        footballer.Draw(brush);
    }
}
