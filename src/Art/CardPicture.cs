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
        var club = Club.Of(card.Club, log);
        var edition = CardEdition.Of(card.Season);
        var isNight = card.Tier == 9;
        var isGold = card.Tier > 9;
        var isSilver = card.Tier is >= 5 and < 9;
        var wave = isGold ? null : card.Wave;
        var bottom = CardLayout.PictureBottom(card.HasAbility);
        var finish = Foil.Of(card.Finish);
        var material = isNight ? Foil.Prism : isGold ? Foil.Gold : isSilver ? Foil.Silver : null;

        // Paper: the rim shows the finish of a parallel, else the material.
        var paper = wave?.Paper ?? (isNight || isGold ? Inks.Ink : Inks.Chalk);
        var rim = finish ?? (isNight || wave is not null ? null : material);
        // Only what reaches the card's edge is limited to it: soft limits are what costs most.
        if (rim is not null)
            using (WholeCard(brush))
                rim.Draw(brush);
        else
            brush.Box(0, 0, CardLayout.Width, CardLayout.Height, paper, CardLayout.Radius);
        if (rim is not null)
            brush.Fill(edition.Body, paper);
        using (brush.Within(edition.Picture(card.HasAbility)))
            if (isGold)
                SpecialCard.DrawCelebration(brush, card, CardLayout.RingCentre);
            else
                DrawGround(brush, card, club, edition, bottom);

        if (footballer is not null)
        {
            // On rare cards the footballer may cross the frame, but never the stub or the names.
            using var edge = card.Tier >= 5 ? WholeCard(brush) : brush.Keep();
            brush.Canvas.ClipPath(card.Tier >= 5 ? edition.Reach(card.HasAbility) : edition.Picture(card.HasAbility), antialias: true);
            var (x, y, scale) = Place(footballer);
            if (footballer.Mirrored)
                x = CardLayout.Perforation + CardLayout.Right - x;
            using var placed = brush.Placed(x, y, scale);
            footballer.Draw(brush, log);
        }

        if (material is null)
            brush.Fill(edition.Stub, wave?.Stub ?? Inks.Ground);
        else if (rim != material) // else the rim has covered the stub as well
            using (brush.Within(edition.Stub))
                material.Draw(brush);
        DrawPerforation(brush, edition, paper);
        if (wave is not null)
            DrawEdge(brush, material, wave);
        DrawCost(brush, edition, isNight || isGold);
        if (card.Copies > 0 && finish is not null)
            DrawCopies(brush, card, edition, finish);
        club.Crest.Draw(brush, CardLayout.Crest.X, CardLayout.Crest.Y, CardLayout.CrestWidth);
    }

    static void DrawPerforation(Brush brush, CardEdition edition, SKColor paper)
    {
        if (edition == CardEdition.Scalloped)
            return;
        for (var y = 34; y <= 846; y += 28)
            brush.Disc(edition.StubEdgeAt(y), y, 4.5f, paper);
    }

    /// <summary>The line along a special wave's edge, in the material of the tier.</summary>
    static void DrawEdge(Brush brush, Foil? material, WaveInks wave)
    {
        if (material is null)
        {
            brush.Line(EdgeLine, wave.Rings, 8);
            return;
        }
        using var line = brush.Drawn(EdgeLine, 8);
        using var within = brush.Within(line);
        material.Draw(brush);
    }

    static void DrawCost(Brush brush, CardEdition edition, bool isOutlined)
    {
        var (x, y) = (edition.Cost.X, edition.Cost.Y);
        if (edition == CardEdition.Straight)
        {
            brush.Disc(x, y, CardLayout.CostRadius, isOutlined ? Inks.Ink : Inks.Lamp);
            if (isOutlined)
                brush.Disc(x, y, CardLayout.CostRadius - 9, Inks.Lamp);
        }
        else if (edition == CardEdition.Scalloped)
            brush.Fill(TornCost, Inks.Lamp);
        else
            using (brush.Placed(x, y, degrees: 45))
            {
                if (isOutlined)
                    brush.Box(-50, -50, 100, 100, Inks.Ink, 20);
                brush.Box(-45, -45, 90, 90, Inks.Lamp, 16);
            }
    }

    /// <summary>Of how many this one is, in a corner of the picture.</summary>
    static void DrawCopies(Brush brush, CardFacts card, CardEdition edition, Foil finish)
    {
        var bottom = CardLayout.PictureBottom(card.HasAbility);
        using (brush.Within(edition.Picture(card.HasAbility)))
            brush.Box(440, bottom - 80 - edition.NumberLift, 240, 240, Inks.Ink, 20);
        using var number = Lettering.Number($"/{card.Copies}", 54);
        using var _ = brush.Placed(525, bottom - 22 - edition.NumberLift);
        brush.Fill(number, finish.Stripes[4]);
    }

    static readonly SKPath EdgeLine = Outline.Shared(path => path.AddRoundRect(SKRect.Create(9, 9, 612, 862), 32, 32));

    /// <summary>The cost of a scalloped stub fills its first three scallops.</summary>
    static readonly SKPath TornCost =
        Outline.Parse("M42 20H133a21 21 0 0 1 0 42a21 21 0 0 1 0 42a21 21 0 0 1 0 42H20V42q0-22 22-22Z");

    internal static Brush.Held WholeCard(Brush brush) => brush.Within(0, 0, CardLayout.Width, CardLayout.Height, CardLayout.Radius);

    /// <summary>What lies behind the footballer, but for rings and foil.</summary>
    public static (SKColor Ground, SKColor Disc) GroundOf(Club club, int tier, WaveInks? wave) => tier switch
    {
        < 9 => (wave?.Ground ?? club.Stock, wave?.Rings ?? club.Ring),
        9 => (Inks.Distance(club.Kit.Shirt, Night) < 0.2f ? PaleNight : Night, club.Stock),
        _ => (SpecialCard.Ground, SpecialCard.Middle[0]),
    };

    // The tier can be counted: a disc, and a ring for every tier above the first.
    static void DrawGround(Brush brush, CardFacts card, Club club, CardEdition edition, float bottom)
    {
        var (wave, isNight) = (card.Wave, card.Tier == 9);
        // Where there are only a few of a card, its ground shines as well.
        var shine = !isNight && card.Finish >= Finish.Ember ? Foil.Of(card.Finish) : null;
        var colour = wave?.Rings ?? club.Ring;
        var (ground, disc) = GroundOf(club, card.Tier, wave);
        var (x, y) = (CardLayout.RingCentre.X, CardLayout.RingCentre.Y);
        var rings = Math.Clamp(card.Tier, 1, 9) - 1;
        var step = rings == 0 ? 0 : Math.Min(62, 216f / rings);

        using var circles = new SKPathBuilder();
        for (var ring = 1; ring <= rings; ring++)
        {
            var radius = CardLayout.RingedDisc + step * (ring - 0.06f);
            circles.AddCircle(x, y, radius + step / 4);
            circles.AddCircle(x, y, radius - step / 4);
        }
        using var path = circles.Detach();
        path.FillType = SKPathFillType.EvenOdd;

        if (shine is not null)
        {
            shine.Draw(brush);
            brush.Line(edition.Body, Inks.Chalk, 14);
        }
        else
            brush.Box(0, 0, CardLayout.Width, CardLayout.Height, ground);
        if (!isNight)
            brush.Fill(path, colour);
        else
            using (brush.Within(path))
                Foil.Prism.Draw(brush);
        brush.Disc(x, y, rings == 0 ? CardLayout.LoneDisc : CardLayout.RingedDisc, disc);
        if (isNight || shine is not null)
            return;
        var screen = wave?.Lights ?? Inks.Mix(colour, Inks.Ground, 0.22f);
        if (edition.Ground == CardGround.Bars)
            DrawBars(brush, screen);
        else if (edition.Ground == CardGround.Teeth)
            DrawTeeth(brush, screen);
        else
            DrawHalftone(brush, bottom, screen);
    }

    static void DrawBars(Brush brush, SKColor colour)
    {
        foreach (var (y, height) in (ReadOnlySpan<(float, float)>)[(424, 7), (460, 13), (502, 20), (550, 28), (600, 90)])
            brush.Box(0, y, CardLayout.Width, height, colour);
    }

    static void DrawTeeth(Brush brush, SKColor colour)
    {
        using var teeth = new SKPathBuilder();
        for (var row = 0; row < 5; row++)
        {
            var (height, y) = (10 + row * 7f, 444 + row * 42f);
            for (var x = 48 + row % 2 * 26f; x < CardLayout.Width; x += 52)
                teeth.AddPoly([new(x, y), new(x + height * 0.72f, y - height), new(x + height * 1.44f, y)]);
        }
        using var path = teeth.Detach();
        brush.Fill(path, colour);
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
