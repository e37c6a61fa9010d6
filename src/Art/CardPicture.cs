using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Draws what is printed on a card: all of it but the numbers, names and texts, which are live.</summary>
public static class CardPicture
{
    internal static readonly SKColor Night = new(0xff2a1250);
    static readonly SKColor PaleNight = new(0xff6a3fc0);

    /// <summary>Draws the card in its own space of 630 x 880.</summary>
    public static void Draw(SKCanvas canvas, CardFacts card, Action<string>? log = null) => Draw(canvas, card, card.Footballer, log);

    /// <summary>Draws the card with somebody else on it, or with nobody: an empty frame.</summary>
    public static void Draw(SKCanvas canvas, CardFacts card, Footballer? footballer, Action<string>? log = null)
    {
        using var brush = new Brush(canvas);
        if (card.IsPoster)
            SpecialCard.Draw(brush, card, footballer, log);
        else
            DrawTicket(brush, card, footballer, log);
    }

    static void DrawTicket(Brush brush, CardFacts card, Footballer? footballer, Action<string>? log)
    {
        const float left = CardLayout.Perforation, margin = CardLayout.Margin;
        var club = Club.Of(card.Club, log);
        var isNight = card.Tier == 9;
        var isGold = card.Tier > 9;
        var isSilver = card.Tier is >= 5 and < 9;
        var bottom = CardLayout.PictureBottom(card.HasAbility);
        var finish = Foil.Of(card.Finish);
        var material = isNight ? Foil.Prism : isGold ? Foil.Gold : isSilver ? Foil.Silver : null;

        // Paper: the rim shows the finish of a parallel, else the material.
        var paper = isNight || isGold ? Inks.Ink : Inks.Chalk;
        // Only what reaches the card's edge is limited to it: soft limits are what costs most.
        if ((finish ?? (isNight ? null : material)) is { } shiny)
            using (WholeCard(brush))
                shiny.Draw(brush);
        else
            brush.Box(0, 0, CardLayout.Width, CardLayout.Height, paper, CardLayout.Radius);
        using (brush.Within(margin, margin, CardLayout.Width - 2 * margin, CardLayout.Height - 2 * margin, CardLayout.InnerRadius))
        {
            using (brush.Keep())
            {
                brush.Canvas.ClipRect(new SKRect(0, 0, left, CardLayout.Height));
                if (material is null)
                    brush.Box(0, 0, left, CardLayout.Height, Inks.Ground);
                else if (finish is not null || isNight) // else the rim has covered the stub as well
                    material.Draw(brush);
            }
            brush.Box(left, margin, CardLayout.Width, CardLayout.Height, paper);
            using var picture = brush.Keep();
            brush.Canvas.ClipRect(new SKRect(left, margin, CardLayout.Right, bottom));
            if (isGold)
                SpecialCard.DrawCelebration(brush, card, CardLayout.RingCentre);
            else
                DrawGround(brush, card, club, isNight, bottom, finish ?? (isNight ? material : null));
        }

        if (footballer is not null)
        {
            using var edge = card.Tier >= 5 ? WholeCard(brush) : brush.Keep();
            // On rare cards the footballer may cross the frame, but never the stub or the names.
            brush.Canvas.ClipRect(new SKRect(left, 0, card.Tier >= 5 ? CardLayout.Width : CardLayout.Right, bottom));
            if (card.Tier < 5)
            {
                using var corner = new SKRoundRect(new SKRect(0, margin, CardLayout.Right, CardLayout.Height), CardLayout.InnerRadius);
                brush.Canvas.ClipRoundRect(corner, antialias: true);
            }
            var (x, y, scale) = Place(footballer);
            if (footballer.Mirrored)
                x = left + CardLayout.Right - x;
            using var placed = brush.Placed(x, y, scale);
            footballer.Draw(brush, log);
        }

        for (var y = 34; y <= 846; y += 28)
            brush.Disc(left, y, 4.5f, paper);
        var cost = CardLayout.Cost;
        brush.Disc(cost.X, cost.Y, CardLayout.CostRadius, isNight || isGold ? Inks.Ink : Inks.Lamp);
        if (isNight || isGold)
            brush.Disc(cost.X, cost.Y, CardLayout.CostRadius - 9, Inks.Lamp);
        club.Crest.Draw(brush, CardLayout.Crest.X, CardLayout.Crest.Y, CardLayout.CrestWidth);
    }

    internal static Brush.Held WholeCard(Brush brush) => brush.Within(0, 0, CardLayout.Width, CardLayout.Height, CardLayout.Radius);

    // The tier can be counted: a disc, and a ring for every tier above the first.
    static void DrawGround(Brush brush, CardFacts card, Club club, bool isNight, float bottom, Foil? foil)
    {
        var (x, y) = (CardLayout.RingCentre.X, CardLayout.RingCentre.Y);
        var rings = Math.Clamp(card.Tier, 1, 9) - 1;
        var step = rings == 0 ? 0 : Math.Min(62, 216f / rings);
        var disc = rings == 0 ? 205 : 150;

        using var circles = new SKPathBuilder();
        for (var ring = 1; ring <= rings; ring++)
        {
            var radius = 150 + step * (ring - 0.06f);
            circles.AddCircle(x, y, radius + step / 4);
            circles.AddCircle(x, y, radius - step / 4);
        }
        using var path = circles.Detach();
        path.FillType = SKPathFillType.EvenOdd;

        var night = Inks.Distance(club.Kit.Shirt, Night) < 0.2f ? PaleNight : Night;
        brush.Box(0, 0, CardLayout.Width, CardLayout.Height, isNight ? night : club.Stock);
        if (foil is null)
            brush.Fill(path, club.Ring);
        else
            using (brush.Within(path))
                foil.Draw(brush);
        brush.Disc(x, y, disc, isNight ? club.Stock : club.Ring);
        if (card.Finish != Finish.Ordinary && foil is not null)
        {
            using var rim = new SKPathBuilder();
            rim.AddCircle(x, y, disc);
            using var circle = rim.Detach();
            using var edge = brush.Drawn(circle, 10);
            using var within = brush.Within(edge);
            foil.Draw(brush);
        }
        if (!isNight && card.Finish == Finish.Ordinary)
            DrawHalftone(brush, bottom, Inks.Mix(club.Ring, Inks.Ground, 0.22f));
    }

    static void DrawHalftone(Brush brush, float bottom, SKColor colour)
    {
        const float step = 15, height = 190;
        var top = bottom - height;
        for (var row = 1; row * step < height; row++)
        {
            var radius = step * 0.62f * MathF.Pow(row * step / height, 0.9f);
            if (radius < 1)
                continue;
            for (var x = CardLayout.Perforation + (row % 2 == 1 ? step / 2 : 0); x < CardLayout.Right + step; x += step)
                brush.Disc(x, top + row * step, radius, colour);
        }
    }

    /// <summary>
    /// Where the hips stand in the picture, and how large the figure is: hands, feet and ball stay between the stub and the frame
    /// and clear of the crest.
    /// </summary>
    static (float X, float Y, float Scale) Place(Footballer footballer)
    {
        var (x, y, scale) = footballer.Pose switch
        {
            Pose.Strike => (338, 304, 0.88f),
            Pose.Volley => (338, 298, 0.85f),
            Pose.Run => (378, 312, 0.91f),
            Pose.Dribble => (362, 302, 0.92f),
            Pose.Header => (388, 396, 0.88f),
            Pose.Joy => (382, 390, 1),
            Pose.Save => (328, 434, 0.8f),
            Pose.Block => (350, 292, 0.88f),
            _ => (382, 372, 1.08f),
        };
        return (x, y + HeadPainter.HairAbove(footballer.Hair) * scale, scale);
    }
}
