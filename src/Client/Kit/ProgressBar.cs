namespace Fieldmark.Client.Kit;

/// <summary>How much of something is done.</summary>
public sealed class ProgressBar : Graphic
{
    /// <summary>From 0 to 1.</summary>
    public float Value { get; set; }

    public SKColor Track { get; init; } = Palette.Panel;

    protected override void Draw(Painter painter, Vector2 size)
    {
        var radius = size.Y / 2;
        painter.Canvas.DrawRoundRect(new SKRect(0, 0, size.X, size.Y), radius, radius, painter.Fill(Track));
        // The first bit of progress is a whole round end, so that it can be seen.
        if (Value > 0)
            painter.Canvas.DrawRoundRect(
                new SKRect(0, 0, Math.Clamp(size.X * Value, size.Y, size.X), size.Y), radius, radius, painter.Fill(Colour));
    }
}
