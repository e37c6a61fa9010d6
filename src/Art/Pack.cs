using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Which part of a pack is seen: it tears along the line below its upper strip.</summary>
public enum PackPart { Closed, Strip, Torn, Emptied }

/// <summary>A pack of cards: its wrapper and the footballer who looks out of it.</summary>
public sealed record Pack(SKColor Colour, SKColor Ring, Footballer Footballer)
{
    public const float Width = 240, Height = 300;

    /// <summary>Where the upper strip tears off.</summary>
    public const float TearY = 30;

    /// <summary>A shiny wrapper for what is rare.</summary>
    public Foil? Foil { get; init; }

    static readonly (uint Colour, uint Ring)[] Wrappers =
    [
        (0xff5a36, 0xff8a5f), (0x37cf9b, 0x1fae80), (0x45b8f0, 0x86d3fb), (0xffc93c, 0xffdf80), (0x8a63f0, 0xad8ffb),
        (0xf2609a, 0xff93bd), (0xb5793f, 0xd9a368), (0x12806a, 0x37a68d),
    ];

    public static Pack Of(string id)
    {
        var seed = new Seed(id);
        // The packs that the game speaks of keep their colours; any other takes one of its own.
        var (wrapper, foil, position) = id switch
        {
            "PACK_SEASON" => (0, null, FieldPosition.Forward),
            "PACK_23_DAILY" or "PACK_FREE" => (1, null, FieldPosition.Midfielder),
            "PACK_TEAM" => (2, null, FieldPosition.Defender),
            "PACK_STARTER" => (3, null, FieldPosition.Midfielder),
            "PACK_KEEPER" => (7, null, FieldPosition.Goalkeeper),
            "PACK_ARCHIVE" => (6, null, FieldPosition.Defender),
            "PACK_STAR" => (4, Foil.Gold, FieldPosition.Forward),
            "PACK_PERFORMER" => (5, Foil.Prism, FieldPosition.Forward),
            _ => (seed.Below(Wrappers.Length), null, (FieldPosition)(1 + seed.Below(4))),
        };
        var (colour, ring) = Wrappers[wrapper];
        var stock = new SKColor(0xff000000 | colour);
        // Somebody whose shirt stands out from the wrapper and from the white disc behind him.
        var club = Club.All[seed.Below(Club.All.Count)];
        bool IsLost(SKColor shirt) => Inks.Distance(shirt, stock) < 0.2f || Inks.Distance(shirt, Inks.Chalk) < 0.2f;
        for (var i = 0; i < Club.All.Count && IsLost(club.Kit.Shirt); i++)
            club = Club.All[seed.Below(Club.All.Count)];
        var footballer = Casting.Person(id, seed.Chance(50), position, club) with
        {
            Ball = null,
            Number = null, // the lower seam would cut it in half
            Compact = true,
            Pose = seed.Pick(Pose.Run, Pose.Proud, Pose.Strike),
            Motion = 1 + seed.Below(100),
        };
        return new Pack(stock, new SKColor(0xff000000 | ring), footballer) { Foil = foil };
    }

    /// <summary>Draws the pack, or one half of it after it was torn, in a space of 240 x 300.</summary>
    public void Draw(SKCanvas canvas, PackPart part = PackPart.Closed)
    {
        using var brush = new Brush(canvas);
        Draw(brush, part);
    }

    internal void Draw(Brush brush, PackPart part = PackPart.Closed)
    {
        using var whole = brush.Keep();
        if (part == PackPart.Strip)
            brush.Canvas.ClipPath(Strip, antialias: true);
        else if (part is PackPart.Torn or PackPart.Emptied)
        {
            if (part == PackPart.Torn)
                DrawCards(brush);
            brush.Fill(Inside, Inks.Ink);
            brush.Canvas.ClipPath(Strip, SKClipOperation.Difference, antialias: true);
        }

        using var within = brush.Within(Wrapper);
        brush.Box(0, 0, Width, Height, Colour);
        using (brush.Placed(0, 0, Width / CardLayout.Width * 1.1f))
            Foil?.Draw(brush);
        using (brush.Keep())
        {
            brush.Canvas.ClipRect(new SKRect(0, TearY, Width, Height - TearY));
            brush.Box(0, 0, Width, Height, Colour);
            brush.Disc(120, 146, 132, Ring);
            brush.Disc(120, 146, 106, Colour);
            brush.Disc(120, 146, 80, Inks.Chalk);
            const float scale = 0.94f;
            var head = Footballer.Head;
            using (brush.Placed(116 - head.X * scale, 128 - head.Y * scale, scale))
                Footballer.Draw(brush);
            // The wrapper shines where it bends.
            brush.Fill(Gleam, SKColors.White.At(0.16f));
        }
        var seam = Foil is null ? Inks.Mix(Colour, Inks.Ink, 0.28f) : Inks.Ink.At(0.4f);
        brush.Fill(Stitches, seam);
        for (var x = 10; x < Width; x += 12)
        {
            brush.Box(x, 9, 3, 14, seam.WithAlpha(90));
            brush.Box(x, Height - 23, 3, 14, seam.WithAlpha(90));
        }
    }

    // The cards that stand in the wrapper.
    static void DrawCards(Brush brush)
    {
        using (brush.Placed(42, 8, 0.25f, degrees: -3))
            CardBack.Plain.Draw(brush);
        using (brush.Placed(56, 4, 0.25f, degrees: 3))
            CardBack.Plain.Draw(brush);
    }

    static readonly SKPath Wrapper = Outline.Shared(path =>
    {
        const int teeth = 20;
        path.MoveTo(0, 8);
        for (var i = 0; i < teeth; i++)
        {
            path.LineTo((i + 0.5f) * Width / teeth, 0);
            path.LineTo((i + 1) * Width / teeth, 8);
        }
        for (var i = teeth; i > 0; i--)
        {
            path.LineTo(i * Width / teeth, Height - 8);
            path.LineTo((i - 0.5f) * Width / teeth, Height);
        }
        path.LineTo(0, Height - 8);
        path.Close();
    });

    // The tear is not straight: paper never tears straight.
    static readonly SKPath Strip = Outline.Shared(path =>
    {
        path.MoveTo(-10, -10);
        path.LineTo(Width + 10, -10);
        path.LineTo(Width + 10, TearY + 4);
        ReadOnlySpan<float> jags = [3, -4, 2, -2, 5, -3, 1, -5, 3, -1, 4, -4, 2, -3, 3, -2];
        for (var i = 0; i < jags.Length; i++)
            path.LineTo(Width - i * Width / (jags.Length - 1), TearY + jags[i]);
        path.LineTo(-10, TearY);
        path.Close();
    });

    static readonly SKPath Inside = Outline.Parse("M4 40V33Q120 22 236 33V60H4Z");
    static readonly SKPath Gleam = Outline.Parse("M0 30H46L0 190ZM196 270L240 118V270Z");
    static readonly SKPath Stitches = Outline.Shared(path =>
    {
        for (var x = 4; x < Width; x += 14)
        {
            path.AddRect(new SKRect(x, TearY - 1.5f, x + 8, TearY + 1.5f));
            path.AddRect(new SKRect(x, Height - TearY - 1.5f, x + 8, Height - TearY + 1.5f));
        }
    });
}
