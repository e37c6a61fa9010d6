namespace Fieldmark.Client.Kit;

/// <summary>Darkens the stage but for one place, and draws a line of chalk around that. Its colour is the darkness.</summary>
public sealed class Spotlight : Graphic
{
    /// <summary>How far the line reaches beyond the place.</summary>
    public const float Reach = Gap + Line;

    const float Gap = 6, Line = 10, Radius = 36;

    public Spotlight(float darkness = 0.62f) => Colour = Palette.Shadow.WithAlpha((byte)(darkness * 255));

    /// <summary>What stays bright, on the stage.</summary>
    public SKRect? Place { get; set; }

    /// <summary>What stays bright as well, without a line.</summary>
    public IReadOnlyList<SKRect> Others { get; set; } = [];

    protected override void Draw(Painter painter, Vector2 size)
    {
        using var restoring = new SKAutoCanvasRestore(painter.Canvas, Others.Count > 0);
        foreach (var other in Others)
        {
            using var gap = new SKRoundRect(SKRect.Inflate(other, Gap, Gap), Radius);
            painter.Canvas.ClipRoundRect(gap, SKClipOperation.Difference, antialias: true);
        }
        var stage = new SKRect(0, 0, size.X, size.Y);
        if (Place is not { } place)
        {
            painter.Canvas.DrawRect(stage, painter.Fill(Colour));
            return;
        }
        var around = SKRect.Intersect(SKRect.Inflate(place, Gap + Line / 2, Gap + Line / 2), SKRect.Inflate(stage, -Line / 2, -Line / 2));
        using var hole = new SKRoundRect(around, Radius);
        using var all = new SKRoundRect(stage);
        if (Colour.Alpha > 0)
            painter.Canvas.DrawRoundRectDifference(all, hole, painter.Fill(Colour));
        painter.Canvas.DrawRoundRect(hole, painter.Stroke(Palette.Chalk, Line));
    }
}
