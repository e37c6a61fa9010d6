/*
 * Paints the back of a card from two colours and a ball, all of which Of derives from the serial
 * number of an id. Draw lays a chalk card first, then clips to the area inside the margin, so that
 * the rings leave an even border, and sets the tilted ball on top.
 */
using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>The back of a card: rings around a ball, in the colours that its owner chose.</summary>
public sealed record CardBack(SKColor Colour, SKColor Ground, BallDesign Ball)
{
    public static readonly CardBack Plain = new(Inks.Flare, Inks.Ground, BallDesign.Match);

    static readonly (uint Colour, uint Ground)[] Inkings =
    [
        (0xff5a36, 0x2a1538), (0x45b8f0, 0x1b1a4a), (0x37cf9b, 0x0d3b3a), (0xffd447, 0x2a1538), (0xff86bd, 0x4a1240),
        (0xa99cff, 0x241653), (0xf7f3fa, 0x1d1029), (0xd6246a, 0x1b0f3a), (0xbfe650, 0x14423a), (0xffa94d, 0x5a1230),
        (0x5ac4ff, 0x6e1644), (0xf7f3fa, 0xb3244a), (0xffe9a8, 0x1d1029), (0x2fcbb0, 0x3a2050),
    ];

    public static CardBack Of(string id)
    {
        var serial = Seed.Serial(id);
        var (colour, ground) = Inkings[serial % Inkings.Length];
        // Serials 0 and 1 give classic, 2 and 3 stars, 4 and 5 bands, then classic again; rings
        // are left out. The ball's patches take the colour of the ground.
        return new CardBack(new SKColor(0xff000000 | colour), new SKColor(0xff000000 | ground), BallDesign.Match with
        {
            Pattern = (BallPattern)(serial / 2 % 3),
            Patches = new SKColor(0xff000000 | ground),
        });
    }

    /// <summary>Draws the back in the card's space of 630 x 880.</summary>
    public void Draw(SKCanvas canvas)
    {
        using var brush = new Brush(canvas);
        Draw(brush);
    }

    internal void Draw(Brush brush)
    {
        const float x = CardLayout.Width / 2, y = CardLayout.Height / 2, margin = CardLayout.Margin;
        brush.Box(0, 0, CardLayout.Width, CardLayout.Height, Inks.Chalk, CardLayout.Radius);
        using var inside = brush.Within(margin, margin, CardLayout.Width - 2 * margin, CardLayout.Height - 2 * margin, 24);
        brush.Box(0, 0, CardLayout.Width, CardLayout.Height, Ground);
        // From the largest disc to the smallest, as each covers the middle of the one before. The
        // radius falls from 620, which reaches past the corners, to 124. Without the limit the
        // last mixing share would be -0.08.
        for (var i = 0; i < 9; i++)
            brush.Disc(x, y, 620 - i * 62, i % 2 == 1 ? Ground : Inks.Mix(Colour, Ground, Math.Max(0, 0.72f - i * 0.1f)));
        brush.Disc(x, y, 118, Inks.Chalk);
        using var turned = brush.Placed(x, y, degrees: -14);
        Ball.Draw(brush, 100);
    }
}
