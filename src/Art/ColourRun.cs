using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Eight colours from the edge of a scene to its middle, drawn as rings around whatever matters.</summary>
public static class ColourRun
{
    public static readonly IReadOnlyList<SKColor> Dusk = Inks.Dusk;
    public static readonly IReadOnlyList<SKColor> Academy = Inks.Steps(new(0xff0f5f74), new(0xff8fe3f0));
    public static readonly IReadOnlyList<SKColor> Training = Inks.Steps(new(0xff14604f), new(0xffa9efc9));
    public static readonly IReadOnlyList<SKColor> Friendly = Inks.Steps(new(0xff4a2a9c), new(0xffc9b8ff));
    public static readonly IReadOnlyList<SKColor> Night = Inks.Steps(new(0xff1c1440), new(0xff8f7bff));
    public static readonly IReadOnlyList<SKColor> Sea = Inks.Steps(new(0xff0d3f68), new(0xff8fd8ff));
    public static readonly IReadOnlyList<SKColor> Rose = Inks.Steps(new(0xff6e1644), new(0xffffb3d1));
    public static readonly IReadOnlyList<SKColor> Straw =
        Inks.Run(0x7a2a12, 0xa8431a, 0xcf6420, 0xe98a2b, 0xf7ab3c, 0xffc555, 0xffd97a, 0xffeaa8);
    public static readonly IReadOnlyList<SKColor> Dawn =
        Inks.Run(0x2a1250, 0x57249c, 0x7c31b8, 0xa843c4, 0xd65bbf, 0xff7fae, 0xffae84, 0xffdc82);
    public static readonly IReadOnlyList<SKColor> Slate = Inks.Steps(new(0xff2b2140), new(0xffd8d0e6));

    public static readonly IReadOnlyList<IReadOnlyList<SKColor>> All =
        [Dusk, Sea, Training, Friendly, Rose, Academy, Straw, Dawn, Night, Slate];

    /// <summary>The colours of a season pass: neighbours differ, and the first comes at dusk. Slate is too plain for one.</summary>
    public static IReadOnlyList<SKColor> OfSeason(string id) => All[(int)(2L * Seed.Serial(id) % (All.Count - 1))];

    /// <summary>Fills the canvas with the first colour and draws the others as discs that shrink towards the middle.</summary>
    public static void Draw(SKCanvas canvas, IReadOnlyList<SKColor> run, float x, float y, float outer, float inner)
    {
        using var brush = new Brush(canvas);
        Draw(brush, run, x, y, outer, inner);
    }

    internal static void Draw(Brush brush, IReadOnlyList<SKColor> run, float x, float y, float outer, float inner)
    {
        brush.Canvas.DrawColor(run[0]);
        for (var i = 1; i < run.Count; i++)
            brush.Disc(x, y, outer + (inner - outer) * (i - 1) / Math.Max(1, run.Count - 2), run[i]);
    }
}
