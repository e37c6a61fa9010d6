namespace Fieldmark.Client.Kit;

/// <summary>The faint rings on page backgrounds and in the corners of popups: every second band between two circles is lighter.</summary>
public sealed class GroundRings : Graphic
{
    static readonly (float Inner, float Outer)[] PageBands = [(0, 180), (360, 540), (720, 900), (1080, 1260)];
    static readonly Vector2 PageCentre = new(Stage.Width / 2, Stage.Height / 2);

    /// <summary>From the middle outwards: where a band begins and where it ends.</summary>
    public (float Inner, float Outer)[] Bands { get; init; } = PageBands;

    public Vector2 Centre { get; init; } = PageCentre;

    protected override void Draw(Painter painter, Vector2 size)
    {
        foreach (var (inner, outer) in Bands)
            if (inner == 0)
                painter.Canvas.DrawCircle(Centre, outer, painter.Fill(Colour));
            else
                painter.Canvas.DrawCircle(Centre, (inner + outer) / 2, painter.Stroke(Colour, outer - inner));
    }

    /// <summary>A page's ground with its rings, to paint over what lies on it. The place is that of the page's upper left corner.</summary>
    public static SKShader CreatePageShader(SKPoint place)
    {
        var reach = PageBands[^1].Outer;
        var (colours, places) = (new List<SKColor>(), new List<float>());
        foreach (var (inner, outer) in PageBands)
        {
            colours.AddRange([Palette.Ground, Palette.GroundRing, Palette.GroundRing, Palette.Ground]);
            places.AddRange([inner / reach, inner / reach, outer / reach, outer / reach]);
        }
        return SKShader.CreateRadialGradient(
            new SKPoint(place.X + PageCentre.X, place.Y + PageCentre.Y), reach, [.. colours], [.. places], SKShaderTileMode.Clamp);
    }

    protected override SKRect GetBounds() =>
        SKRect.Create(Centre.X - Bands[^1].Outer, Centre.Y - Bands[^1].Outer, 2 * Bands[^1].Outer, 2 * Bands[^1].Outer);
}
