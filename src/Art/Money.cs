using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>What the game pays with: gold coins, tickets, and coins in other colours for any other currency.</summary>
public static class Money
{
    static readonly (uint Face, uint Lip)[] Metals = [(0x8fd3f5, 0x3f8fc2), (0xff9db8, 0xc9486f), (0xbfe650, 0x7fa31f),
        (0xc9b8ff, 0x7a5fd0), (0xffa066, 0xc9552a)];

    // Where the coins of a growing pile lie, from the back to the front.
    static readonly SKPoint[] Heap = [new(50, 26), new(24, 46), new(76, 46), new(50, 64), new(12, 72), new(88, 72), new(34, 84),
        new(66, 84)];

    /// <summary>Draws one coin or ticket in a space of 100 x 100.</summary>
    public static void Draw(SKCanvas canvas, string currency)
    {
        using var brush = new Brush(canvas);
        Draw(brush, currency);
    }

    /// <summary>Draws a pile in a space of 100 x 100; it holds one to eight pieces.</summary>
    public static void DrawPile(SKCanvas canvas, string currency, int pieces = 4)
    {
        using var brush = new Brush(canvas);
        DrawPile(brush, currency, pieces);
    }

    internal static void DrawPile(Brush brush, string currency, int pieces)
    {
        pieces = Math.Clamp(pieces, 1, Heap.Length);
        var scale = pieces <= 1 ? 0.9f : pieces <= 4 ? 0.46f : 0.38f;
        // The pile stands in the middle of its space, however high it is.
        var (top, bottom) = (Heap[0].Y, Heap[pieces - 1].Y);
        for (var i = 0; i < pieces; i++)
            using (brush.Placed(Heap[i].X - 50 * scale, Heap[i].Y - 50 * scale + 50 - (top + bottom) / 2, scale))
                Draw(brush, currency);
    }

    internal static void Draw(Brush brush, string currency)
    {
        if (currency.StartsWith("TICKET", StringComparison.OrdinalIgnoreCase))
        {
            DrawTicket(brush);
            return;
        }
        var (face, lip) = (Inks.Lamp, Inks.LampLip);
        string? emblem = null;
        if (!currency.StartsWith("GOLD", StringComparison.OrdinalIgnoreCase))
        {
            var metal = Metals[Seed.Serial(currency) % Metals.Length];
            (face, lip) = (new SKColor(0xff000000 | metal.Face), new SKColor(0xff000000 | metal.Lip));
            emblem = "star-four";
        }
        brush.Disc(50, 54, 44, lip);
        brush.Disc(50, 48, 44, face);
        brush.Ring(50, 48, 32, 5, lip);
        if (emblem is null)
            brush.Disc(50, 48, 18, lip);
        else
            Icons.Draw(brush, emblem, 50, 48, 48, lip);
    }

    static readonly SKPath Stub =
        Outline.Parse("M8 24H92Q96 24 96 28V41A9 9 0 0 0 96 59V72Q96 76 92 76H8Q4 76 4 72V59A9 9 0 0 0 4 41V28Q4 24 8 24Z");

    static void DrawTicket(Brush brush)
    {
        using var turned = brush.Placed(50, 50, degrees: -14);
        using (brush.Placed(-50, -45))
            brush.Fill(Stub, new SKColor(0xffc93a1c));
        using var face = brush.Placed(-50, -50);
        brush.Fill(Stub, Inks.Flare);
        for (var y = 32; y < 76; y += 9)
            brush.Disc(70, y, 2, Inks.Ink);
        Icons.Draw(brush, "star", 38, 50, 36, Inks.Chalk);
    }
}
