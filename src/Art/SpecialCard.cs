using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Posters: no stub and no numbers, the whole card is the picture, with a gold rim and the name in gold.</summary>
static class SpecialCard
{
    static readonly SKColor Dark = new(0xff2a0d33);
    static readonly SKColor[] Rings =
        Inks.Run(0x3a0d3a, 0x5c1140, 0x861645, 0xb3244a, 0xdc3f45, 0xff6a3c, 0xff8f3f, 0xffb347, 0xffd262, 0xffe89a);

    /// <summary>What most of the picture is covered with.</summary>
    public static SKColor Ground => Rings[2];

    /// <summary>The colours right behind the footballer.</summary>
    public static ReadOnlySpan<SKColor> Middle => Rings.AsSpan(^4..);

    static readonly SKPath Hill = Outline.Parse("M0 900V770Q315 690 630 770V900Z");
    static readonly SKPath HillEdge = Outline.Parse("M-10 772.5Q315 687.5 640 772.5");

    public static void Draw(Brush brush, CardFacts card, Footballer? footballer, Action<string>? log)
    {
        using var whole = CardPicture.WholeCard(brush);
        DrawRings(brush, new SKPoint(315, 262), 690);
        if (card.Tier == CardFacts.FirstSpecialTier)
            brush.Fill(Rays, new SKColor(0xffff6a3c).At(0.16f));
        else
            Gild(brush, Halos, 5);

        var (x, y, scale) = footballer?.Pose switch
        {
            Pose.Strike => (270, 500, 1.12f),
            Pose.Volley => (290, 520, 1.1f),
            Pose.Run => (300, 480, 1.25f),
            Pose.Proud => (315, 520, 1.4f),
            _ => (315, 520, 1.26f),
        };
        using (brush.Placed(x, y, scale))
            footballer?.Draw(brush, log);

        brush.Fill(Hill, Dark);
        Gild(brush, HillEdge, 8);
        using (var name = Lettering.Name(card.Surname, 300, 540))
        {
            // The taller the name, the lower it starts, so that its middle stays on the hill.
            var height = name.TightBounds.Height;
            name.Transform(SKMatrix.CreateTranslation(315, Math.Min(848, 790 + height * 0.38f)));
            brush.Line(name, Dark, 22);
            using var within = brush.Within(name);
            Foil.Gold.Draw(brush);
        }
        using var rim = new SKPathBuilder();
        rim.AddRoundRect(new SKRect(8, 8, 622, 872), 32, 32);
        using var frame = rim.Detach();
        brush.Line(frame, Dark, 24);
        Gild(brush, frame, 17);
    }

    /// <summary>The ground of special cards with numbers: the same sunset, seen from the middle of a feast.</summary>
    public static void DrawCelebration(Brush brush, CardFacts card, SKPoint middle)
    {
        DrawRings(brush, middle, 560);
        DrawPaperStrips(brush, new Seed(card.Id));
    }

    static void DrawRings(Brush brush, SKPoint middle, float radius)
    {
        brush.Box(0, 0, CardLayout.Width, CardLayout.Height, Dark);
        for (var i = 0; i < Rings.Length; i++)
            brush.Disc(middle.X, middle.Y, radius * MathF.Pow(1 - i / 10.6f, 1.05f), Rings[i]);
    }

    // Paper that falls from the stands after a great match.
    static void DrawPaperStrips(Brush brush, Seed seed)
    {
        for (var i = 0; i < 70; i++)
            using (brush.Placed(seed.Below(630), seed.Below(760), degrees: seed.Below(180)))
                brush.Box(-11, -4, 22, 8, seed.Pick(Inks.Chalk, Inks.Lamp, Inks.Flare, new SKColor(0xffff86bd)));
    }

    static readonly SKPath Halos = Outline.Shared(path =>
    {
        foreach (var radius in (ReadOnlySpan<float>)[178, 250, 330, 418, 514])
            path.AddCircle(315, 262, radius);
    });

    static void Gild(Brush brush, SKPath line, float width)
    {
        using var outline = brush.Drawn(line, width);
        using var within = brush.Within(outline);
        Foil.Gold.Draw(brush);
    }

    static readonly SKPath Rays = Outline.Shared(path =>
    {
        for (var ray = 0; ray < 36; ray++)
        {
            var middle = new SKPoint(315, 250);
            var degrees = 180 - ray * 10;
            path.AddPoly([
                middle + Outline.Direction(degrees).Times(330),
                middle + Outline.Direction(degrees - 2.9f).Times(900),
                middle + Outline.Direction(degrees + 2.9f).Times(900)]);
        }
    });
}
