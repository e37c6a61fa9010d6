/*
 * Paints a footballer's head from layered outlines that are built once and then shared by all
 * calls, so nothing here may change them. Draw lays the parts from back to front: hanging hair,
 * face, the cut on top, then the ear and the headband. Later fills hide the edges of earlier ones,
 * so the order of the calls is part of the picture. Coordinates have y growing downwards, so
 * heights above the chin are negative. Skin, hair and shadow colours are worked out per call and
 * handed down to the steps.
 */
using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Draws a head in its own space: the chin at the origin, the crown 105 above it, looking to the right.</summary>
static class HeadPainter
{
    static readonly SKColor Line = new(0xff2a1530);
    static readonly SKColor Inside = new(0xffd64a5e);
    /// <summary>
    /// Footballer.HairColour indexes this run, so it must lie within 0 to 6 or the lookup throws.
    /// DrawFace relies on places 4 and 5 being the pale ones; reordering or inserting colours means
    /// changing its test too.
    /// </summary>
    static readonly SKColor[] HairColours = Inks.Run(0x1e1720, 0x3a2420, 0x6b3f22, 0xa8642c, 0xe0b15a, 0xd9d5d8, 0xc4432b);

    /// <summary>
    /// Serves twice: as the filled shape of the head and as the clip for the shading and stubble in
    /// DrawFace. Reshaping it moves both.
    /// </summary>
    static readonly SKPath Skull = Outline.Shared(path => path.AddBlob([
        new(-30, -20), new(-40, -58), new(-28, -92), new(2, -105), new(30, -90), new(38, -62), new(38, -40), new(33, -18), new(20, 0),
        new(4, 1), new(-14, -10)]));
    static readonly SKPath Ear = Outline.Shared(path =>
        path.AddBlob([new(-22, -58), new(-11, -63), new(-5, -52), new(-9, -37), new(-18, -34)]));
    static readonly SKPath EarLine = Outline.Parse("M-16 -54C-11 -56 -10 -48 -13 -42");
    /// <summary>
    /// Runs past the skull on purpose, for example to x = -44 where the skull's points stop at -40.
    /// The clip in DrawFace trims it to the jaw, so the shading meets the edge without a gap.
    /// </summary>
    static readonly SKPath Cheek =
        Outline.Parse("M-14 -10C-4 -22 -8 -34 -4 -44C-12 -40 -24 -40 -34 -44L-44 -20L-10 14L40 8L36 -6C26 2 0 6 -14 -10Z");
    static readonly SKPath Nose = Outline.Parse("M24 -56C30 -48 37 -40 36 -35C34 -31 26 -30 21 -32C24 -38 24 -46 22 -54Z");
    static readonly SKPath EyeWhites = Outline.Parse(
        "M2.5 -55.5C7 -60.5 16 -60.5 21 -55C16 -51.5 7 -51 2.5 -55.5ZM27.5 -57C30 -60.5 35 -60.5 38 -57C35 -53.5 31 -53 27.5 -57Z");
    static readonly SKPath Irises = Outline.Shared(path =>
    {
        path.AddCircle(12.6f, -56, 4.7f);
        path.AddCircle(33.2f, -57, 3.7f);
    });
    static readonly SKPath Lids = Outline.Parse("M1.5 -55C7 -61 16 -61 21.5 -55M27 -56.5C30 -61 35 -61 38 -57");
    static readonly SKPath Brows =
        Outline.Parse("M-1 -64C6 -71 15 -71 22 -65L21 -60C14 -65 7 -65 0 -60ZM28 -66C32 -70 36 -70 39 -67L39 -62C35 -65 31 -64 28 -61Z");
    static readonly SKPath Mouth = Outline.Parse("M10 -19C17 -21 24 -21 30 -20L29 -17C23 -17 17 -16 11 -16Z");
    static readonly SKPath Lip = Outline.Parse("M15 -10C19 -12 24 -12 27 -10C24 -8 19 -8 15 -10Z");
    static readonly SKPath OpenMouth = Outline.Parse("M7 -24C15 -26.5 26 -27 32 -25C31.5 -13 25 -6 18 -6.5C11 -8 7 -15 7 -24Z");
    /// <summary>
    /// Teeth and tongue are both larger than the open mouth and are cut to it when drawn. The teeth
    /// start at y = -30, above the mouth's upper edge.
    /// </summary>
    static readonly SKPath Teeth = Outline.Parse("M5 -30L34 -30L33 -20.5C25 -21.5 16 -21 7 -19Z");
    static readonly SKPath Tongue = Outline.Parse("M8 -6C11 -14 24 -15 30 -9L24 0L10 0Z");
    static readonly SKPath Shine = Outline.Parse("M-30 -84C-22 -102 -4 -108 14 -104C0 -102 -14 -94 -20 -78Z");
    static readonly SKPath Headband = Outline.Parse("M-41 -70C-20 -84 14 -92 41 -78L40 -66C16 -80 -18 -72 -40 -56Z");

    static readonly SKPath Stubble = Outline.Parse("M-16 -36C-8 -22 4 -27 10 -27C20 -30 28 -28 34 -27L36 -8L18 6L-4 4L-20 -10Z");
    /// <summary>
    /// Hangs below the chin, down to y = 9, so it has to be filled outside the skull's clip.
    /// </summary>
    static readonly SKPath FullBeard =
        Outline.Parse("M-15 -44C-9 -28 -2 -26 6 -26C14 -30 27 -30 35 -26C38 -14 32 4 18 9C4 11 -12 4 -20 -14Z");
    static readonly SKPath Goatee =
        Outline.Parse(
            "M9 -13C15 -7 26 -7 31 -13C31 -1 26 7 18 7C11 6 8 -3 9 -13ZM6 -21C11 -27 18 -27 22 -26C27 -27 32 -26 34 -21C29 -23 24 -23 21 -23C16 -23 11 -23 6 -21Z");
    static readonly SKPath Moustache =
        Outline.Parse("M4 -19C8 -29 18 -29 22 -27C26 -29 33 -28 36 -20C29 -24 25 -23 21 -23C15 -23 10 -23 4 -19Z");

    static readonly SKPath Buzz = Outline.Parse(
        "M-8 -60C-6 -74 4 -82 20 -83C30 -83 35 -78 38 -70C42 -96 20 -110 -2 -109C-30 -107 -47 -80 -38 -44L-22 -40C-23 -50 -18 -60 -8 -60Z");
    static readonly SKPath Crop =
        Outline.Parse(
            "M-10 -58C-8 -72 0 -80 12 -80C24 -78 32 -80 39 -70C46 -98 24 -120 -6 -116C-36 -112 -50 -80 -38 -40L-22 -36C-24 -48 -20 -58 -10 -58Z");
    static readonly SKPath Quiff =
        Outline.Parse(
            "M-10 -56C-10 -70 -4 -78 6 -80C20 -84 32 -82 38 -72C52 -84 54 -112 34 -124C18 -132 -8 -126 -22 -114C-42 -100 -46 -74 -36 -44L-22 -40C-24 -50 -18 -58 -10 -56Z");
    static readonly SKPath Afro = Outline.Shared(path => path.AddBlob([
        new(-8, -58), new(-2, -74), new(14, -82), new(32, -80), new(42, -68), new(56, -82), new(58, -104), new(44, -126), new(18, -138),
        new(-14, -138), new(-42, -126), new(-60, -102), new(-62, -72), new(-52, -46), new(-34, -32), new(-22, -38), new(-20, -52)]));
    static readonly SKPath ShavedSides = Outline.Parse(
        "M-8 -60C-6 -74 4 -82 20 -83C30 -83 35 -78 38 -70C42 -90 30 -104 10 -108C-30 -107 -47 -80 -38 -44L-22 -40C-23 -50 -18 -60 -8 -60Z");
    static readonly SKPath Mohawk = Outline.Shared(path => path.AddBlob([
        new(34, -80), new(14, -90), new(-10, -92), new(-34, -78), new(-50, -88), new(-44, -112), new(-20, -132), new(14, -136),
        new(40, -120), new(46, -98)]));
    static readonly SKPath Long =
        Outline.Parse(
            "M-10 -56C-8 -74 2 -82 14 -84C26 -84 34 -80 40 -70C46 -98 24 -120 -6 -116C-36 -112 -50 -80 -44 -40C-42 -26 -48 -14 -60 -4C-42 -2 -26 -10 -20 -26C-17 -38 -16 -48 -10 -56Z");
    static readonly SKPath TiedBack =
        Outline.Parse(
            "M-10 -56C-8 -74 2 -84 16 -86C28 -86 34 -80 39 -72C44 -98 22 -116 -6 -113C-36 -110 -48 -80 -38 -44L-22 -38C-24 -48 -18 -58 -10 -56Z");
    static readonly SKPath Locs = Outline.Shared(path => path.AddBlob([
        new(-8, -58), new(-4, -74), new(10, -80), new(28, -80), new(39, -70), new(46, -84), new(40, -104), new(26, -108), new(18, -122),
        new(0, -116),
        new(-14, -124), new(-26, -112), new(-42, -106), new(-44, -90), new(-54, -78), new(-48, -62), new(-50, -46), new(-36, -36),
        new(-22, -38), new(-20, -50)]));
    static readonly SKPath PonyTail = Outline.Shared(path => path.AddBlob([
        new(-30, -96), new(-58, -104), new(-88, -84), new(-104, -44), new(-96, -20), new(-80, -46), new(-62, -66), new(-34, -72)]));
    static readonly SKPath LooseLocs = Outline.Shared(path =>
    {
        foreach (var (from, to) in (ReadOnlySpan<(SKPoint, SKPoint)>)
            [(new(-44, -60), new(-66, -6)), (new(-38, -48), new(-50, 10)), (new(-46, -76), new(-84, -26)), (new(-30, -44), new(-32, 14))])
            path.AddLimb(from, to, [new(-0.1f, 7), new(0.2f, 10), new(0.8f, 9), new(1.08f, 5)]);
    });

    /// <summary>
    /// Pass false for behind when DrawBehind is called separately, earlier, so that something else
    /// can come between that hair and the head. Leaving it true then would paint the hair a second
    /// time, over whatever came between.
    /// </summary>
    public static void Draw(Brush brush, Footballer look, SKColor skin, bool behind = true)
    {
        var hair = HairColours[look.HairColour];
        // Three tenths of the way from the skin to the shared shadow tint: a red of 200 becomes
        // 200 + (42 - 200) * 0.3, rounded to 153.
        var shadow = Inks.Mix(skin, Inks.Shadow, 0.3f);
        if (behind)
            DrawBehind(brush, look);
        DrawFace(brush, look, skin, shadow, hair);
        DrawHair(brush, look.Hair, hair);
        // The ear goes over the hair, because the sides of the shorter cuts reach across its
        // place. Afro and Long cover the ears, so for them it is left out.
        if (look.Hair is not (Hair.Afro or Hair.Long))
        {
            brush.Fill(Ear, skin);
            brush.Line(EarLine, shadow, 3.5f);
        }
        // Comes last so that it lies over the hair; null means no headband.
        if (look.Headband is { } headband)
            brush.Fill(Headband, headband);
    }

    static void DrawFace(Brush brush, Footballer look, SKColor skin, SKColor shadow, SKColor hair)
    {
        brush.Fill(Skull, skin);
        // Cheek and stubble reach beyond the head; the clip keeps them inside it and ends with
        // this block, before the beards that may stick out.
        using (brush.Within(Skull))
        {
            brush.Fill(Cheek, shadow);
            brush.Fill(Nose, shadow);
            if (look.Beard == Beard.Stubble)
                brush.Fill(Stubble, hair.At(0.32f));
        }
        // Stubble was handled above and gives null here, like no beard at all, so nothing is
        // filled. The mouth follows later and stays visible on top of the beard.
        if (look.Beard switch { Beard.Full => FullBeard, Beard.Goatee => Goatee, Beard.Moustache => Moustache, _ => null } is { } beard)
            brush.Fill(beard, hair);
        if (look.OpenMouth)
        {
            brush.Fill(OpenMouth, Line);
            // This clip lasts until the end of the if block, so the eyes and brows below are not
            // cut by it.
            using var _ = brush.Within(OpenMouth);
            brush.Fill(Teeth, Inks.Chalk);
            brush.Fill(Tongue, Inside);
        }
        else
        {
            brush.Fill(Mouth, Line);
            brush.Fill(Lip, shadow);
        }
        brush.Fill(EyeWhites, Inks.Chalk);
        // The irises are taller than the eyes, the larger spanning y = -60.7 to -51.3, and the
        // clip trims them to the whites. The lids are stroked afterwards, outside the clip, and
        // cover the cut edge.
        using (brush.Within(EyeWhites))
            brush.Fill(Irises, Line);
        brush.Line(Lids, Line, 3.2f, roundEnds: true);
        // Pale hair would give brows that hardly show on the face, so places 4 and 5 of
        // HairColours are mixed half and half with the shadow: a red of 224 becomes 133.
        var isLight = look.HairColour is 4 or 5;
        brush.Fill(Brows, isLight ? Inks.Mix(hair, Inks.Shadow, 0.5f) : hair);
    }

    static void DrawHair(Brush brush, Hair cut, SKColor colour)
    {
        // Goes under the strip of hair, at an opacity of 0.45 (alpha 115), so that the skin shines
        // through like shaved stubble.
        if (cut == Hair.Mohawk)
            brush.Fill(ShavedSides, colour.At(0.45f));
        var shape = cut switch
        {
            Hair.Buzz => Buzz,
            Hair.Crop => Crop,
            Hair.Quiff => Quiff,
            Hair.Afro => Afro,
            Hair.Mohawk => Mohawk,
            Hair.Long => Long,
            Hair.Bun or Hair.Pony => TiedBack,
            Hair.Locs => Locs,
            _ => null,
        };
        // A cut without a shape leaves the skull bare. Buzz is slightly transparent, alpha 209, to
        // let some skin through.
        if (shape != null)
            brush.Fill(shape, cut == Hair.Buzz ? colour.At(0.82f) : colour);
        // The highlight suits the smooth cuts; a new cut gets none unless it is added here as well
        // as to the switch above.
        if (cut is Hair.Crop or Hair.Quiff or Hair.Long or Hair.Bun or Hair.Pony)
            brush.Fill(Shine, SKColors.White.At(0.16f));
    }

    /// <summary>How much higher than a short haircut it reaches.</summary>
    public static float HairAbove(Hair hair) => hair switch
    {
        Hair.Afro or Hair.Mohawk => 24,
        Hair.Quiff => 18,
        Hair.Bun => 12,
        Hair.Locs => 10,
        _ => 0,
    };

    /// <summary>The hair that hangs or stands behind the head.</summary>
    public static void DrawBehind(Brush brush, Footballer look)
    {
        var hair = HairColours[look.HairColour];
        // Cuts not listed have nothing behind the head and draw nothing. When Draw follows, the
        // TiedBack shape covers the inner part of the bun and the root of the pony tail, which
        // hides where they join the head.
        switch (look.Hair)
        {
            case Hair.Bun:
                brush.Disc(-40, -104, 21, hair);
                break;
            case Hair.Locs:
                brush.Fill(LooseLocs, hair);
                break;
            case Hair.Pony:
                brush.Fill(PonyTail, hair);
                break;
        }
    }
}
