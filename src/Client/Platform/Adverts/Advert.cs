/*
 * Holds the adverts that can be shown, each with a name, ring colours and a routine that draws
 * what stands before the rings. AdvertScreen picks one from All by index, finds its texts by the
 * name, paints the rings and then calls Draw on the same canvas.
 */
using Fieldmark.Art;

namespace Fieldmark.Client.Platform.Adverts;

/// <summary>Something that is sold in the world of the game.</summary>
/// <param name="Name">Its words lie under this name in "adverts".</param>
/// <param name="Rings">From the outermost to the innermost.</param>
sealed record Advert(string Name, SKColor[] Rings, Action<SKCanvas> Draw)
{
    /// <summary>
    /// Adverts are shown in this order, and AdvertScreen's test scenes rely on it too: 0 is boots,
    /// 1 ball, 2 tea.
    /// </summary>
    public static readonly Advert[] All =
    [
        new("boots", [new(0xff0d6b57), new(0xff12806a), new(0xff1c9a80), new(0xff2fb996), new(0xff63d6b4), new(0xffb4f0da)], canvas =>
        {
            Figure(canvas, 500, 720, 1.75f, new()
            {
                Kit = new(Palette.Lamp, Palette.Ink, Palette.Ink, Palette.Lamp) { Pattern = KitPattern.Hoops, Boots = Palette.Flare },
                Pose = Pose.Run, Skin = 4, Hair = Hair.Bun, Number = 11, Ball = null,
            });
            Ball(canvas, 850, 1010, 96, BallDesign.Match);
        }),
        new("ball", [new(0xff5b2b1a), new(0xff7d3c20), new(0xffa45229), new(0xffc97035), new(0xffe79a4f), new(0xffffc983)], canvas =>
            Ball(canvas, 540, 650, 330, new(new(0xff8a4b26), new(0xff6b3517), BallPattern.Bands))),
        new("tea", [new(0xff1f3f7a), new(0xff2a56a0), new(0xff3873c4), new(0xff4f93dd), new(0xff7fb6ee), new(0xffc3def9)], canvas =>
            Figure(canvas, 470, 900, 2.5f, Footballer.Manager)),
    ];

    static void Figure(SKCanvas canvas, float x, float y, float scale, Footballer footballer)
    {
        canvas.Save();
        // Moving before scaling keeps x and y in canvas units: at (500, 720) with scale 1.75, the
        // figure's own (10, 0) lands on (517.5, 720).
        canvas.Translate(x, y);
        canvas.Scale(scale);
        footballer.Draw(canvas);
        canvas.Restore();
    }

    static void Ball(SKCanvas canvas, float x, float y, float radius, BallDesign design)
    {
        canvas.Save();
        canvas.Translate(x, y);
        design.Draw(canvas, radius);
        canvas.Restore();
    }
}
