/*
 * Paints store pictures onto the caller's canvas: a single offer, a bundle or a season pass, with
 * each public method holding its own Brush while it draws. DrawOffer decides by id: a gold prefix
 * gives a pile of coins sized by Pieces, three known ids go to DrawCased, and the others to
 * DrawBox. Shapes are laid down back to front, so the order of calls decides what covers what.
 */
using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Pictures of what the store offers, in a space of 300 x 300.</summary>
public static class Parcel
{
    public const float Size = 300;

    /// <summary>Draws an offer from its id: gold by its amount, what comes with printed cards, or a bundle.</summary>
    public static void DrawOffer(SKCanvas canvas, string id)
    {
        using var brush = new Brush(canvas);
        if (id.StartsWith("gold", StringComparison.OrdinalIgnoreCase))
        {
            using var _ = brush.Placed(20, 20, 2.6f);
            Money.DrawPile(brush, "GOLD", Pieces(id));
            return;
        }
        // Only DrawBox uses this colour. It follows from the exact letters of the id, while the
        // switch below ignores their case.
        var colour = new Seed(id).Pick(Inks.Flare, Inks.Sky, Inks.Go, Inks.Lamp);
        switch (id.ToUpperInvariant())
        {
            case "MAGNETICCASE":
                DrawCased(brush, 22, Inks.Ink, 5);
                break;
            case "TOPLOADER":
                DrawCased(brush, 14, Inks.Sky, 3);
                break;
            case "PENNYSLEEVE":
                DrawCased(brush, 7, Inks.Chalk, 2);
                break;
            default:
                DrawBox(brush, colour);
                break;
        }
    }

    /// <summary>Draws a pack, a card and coins together, for offers that hold several things.</summary>
    public static void DrawBundle(SKCanvas canvas, string id)
    {
        using var brush = new Brush(canvas);
        // Card, pack and coins overlap in this order. Each placement ends with its block, so the
        // next one starts from the whole space again.
        using (brush.Placed(150, 26, 0.26f, degrees: 9))
            CardBack.Of(id).Draw(brush);
        using (brush.Placed(30, 52, 0.72f, degrees: -7))
            Pack.Of(id).Draw(brush);
        using (brush.Placed(148, 148, 1.4f))
            Money.DrawPile(brush, "GOLD", 4);
    }

    /// <summary>Draws the ticket that stands for a season pass.</summary>
    public static void DrawPass(SKCanvas canvas, string id)
    {
        using var brush = new Brush(canvas);
        // The run needs at least six colours, since the lower bar takes run[5].
        var run = ColourRun.OfSeason(id);
        using var turned = brush.Placed(150, 150, degrees: -8);
        brush.Box(-98, -128, 196, 264, Inks.Mix(Inks.Chalk, Inks.Shadow, 0.3f), 22);
        brush.Box(-98, -136, 196, 264, Inks.Chalk, 22);
        using (brush.Within(-88, -126, 176, 176, 14))
        {
            brush.Box(-88, -126, 176, 176, run[1]);
            // The radius shrinks by 15 a step, 110 for i = 2 and 95 for i = 3, so each disc leaves
            // a ring of the one before; from i = 10 it would be negative.
            for (var i = 2; i < run.Count; i++)
                brush.Disc(0, -38, 140 - i * 15, run[i]);
            Icons.Draw(brush, "crown-simple", 0, -40, 84, Inks.Ink);
        }
        for (var x = -84; x <= 84; x += 12)
            brush.Disc(x, 66, 3.4f, Inks.Ground);
        brush.Box(-72, 84, 96, 14, run[2], 7);
        brush.Box(-72, 106, 60, 8, run[5], 4);
        Icons.Draw(brush, "soccer-ball", 62, 98, 40, run[2]);
    }

    static int Pieces(string id)
    {
        // Serial takes one off a trailing number, and this puts it back: "gold499" gives 499 and 5
        // pieces, "gold500" gives 8. Without trailing digits the amount comes from a hash, which
        // counts only if the last letter is not a capital S, M or L.
        var amount = Seed.Serial(id) + 1;
        return id[^1] switch
        {
            'S' => 3,
            'M' => 6,
            'L' => 8,
            _ => amount < 100 ? 3 : amount < 500 ? 5 : 8,
        };
    }

    /// <summary>
    /// The wall grows outwards around a fixed opening of 164 x 224: a wall of 22 makes a case of
    /// 208 x 268. The card is 160 wide, which leaves 2 at either side.
    /// </summary>
    static void DrawCased(Brush brush, float wall, SKColor colour, int screws)
    {
        using var turned = brush.Placed(150, 150, degrees: -6);
        brush.Box(-82 - wall, -112 - wall + 8, 164 + 2 * wall, 224 + 2 * wall, Inks.Ink.At(0.35f), 14 + wall / 2);
        brush.Box(-82 - wall, -112 - wall, 164 + 2 * wall, 224 + 2 * wall, colour, 14 + wall / 2);
        using (brush.Placed(-80, -111.7f, 160 / CardLayout.Width))
            CardBack.Plain.Draw(brush);
        // The number acts as a threshold: 5 brings a disc at each corner, centred in the wall,
        // while 3 and 2 bring none.
        if (screws > 4)
            foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(-1, -1), (1, -1), (-1, 1), (1, 1)])
                brush.Disc(x * (82 + wall / 2), y * (112 + wall / 2), 6, Inks.Lamp);
        brush.Fill(Gleam, SKColors.White.At(0.22f));
    }

    static readonly SKPath Gleam = Outline.Parse("M-80 -20L20 -112H56L-80 14ZM-80 34L76 -110L80 -112V-96L-80 50Z");

    static void DrawBox(Brush brush, SKColor colour)
    {
        brush.Fill(BoxSide, Inks.Mix(colour, Inks.Shadow, 0.34f));
        brush.Fill(BoxFront, colour);
        brush.Fill(BoxLid, Inks.Mix(colour, SKColors.White, 0.35f));
        brush.Fill(BoxBand, Inks.Chalk);
        // (116, 186) is the middle of the front face, which spans 40 to 192 and 110 to 262.
        brush.Disc(116, 186, 40, Inks.Ink);
        using var _ = brush.Placed(116, 186);
        BallDesign.Match.Draw(brush, 32);
    }

    static readonly SKPath BoxFront = Outline.Parse("M40 110H192V262H40Z");
    static readonly SKPath BoxSide = Outline.Parse("M192 110L262 70V216L192 262Z");
    static readonly SKPath BoxLid = Outline.Parse("M40 110L108 70H262L192 110Z");
    /// <summary>
    /// One shape runs over lid and front, so it has to be filled after both.
    /// </summary>
    static readonly SKPath BoxBand = Outline.Parse("M104 110L174 70H196L128 110V262H104Z");
}
