namespace Fieldmark.Client.Ui.Kit;

/// <summary>The faint rings on page backgrounds and in the corners of popups: every second band between two circles is lighter.</summary>
public sealed class GroundRings : Graphic
{
    /// <summary>From the middle outwards: where a band begins and where it ends.</summary>
    public (float Inner, float Outer)[] Bands { get; init; } = [(0, 180), (360, 540), (720, 900), (1080, 1260)];

    public Vector2 Centre { get; init; } = new(Stage.Width / 2, Stage.Height / 2);

    protected override void Draw(Painter painter, Vector2 size)
    {
        foreach (var (inner, outer) in Bands)
            if (inner == 0)
                painter.Canvas.DrawCircle(Centre, outer, painter.Fill(Colour));
            else
                painter.Canvas.DrawCircle(Centre, (inner + outer) / 2, painter.Stroke(Colour, outer - inner));
    }

    protected override SKRect GetBounds() =>
        SKRect.Create(Centre.X - Bands[^1].Outer, Centre.Y - Bands[^1].Outer, 2 * Bands[^1].Outer, 2 * Bands[^1].Outer);
}
