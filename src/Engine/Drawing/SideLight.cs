namespace Fieldmark.Engine.Drawing;

/// <summary>
/// Lets a moment that fills the stage go on beside it, in a window of another shape: the room there takes its outer colours, darkened.
/// </summary>
public sealed class SideLight : Component
{
    const float Brightness = 0.45f;

    /// <summary>Well beyond the widest window.</summary>
    const float Beyond = 20_000;

    /// <summary>From 0, nothing, to 1. With several of them each covers the ones before.</summary>
    public float Shown { get; set; }

    public SKColor Upper { get; set; }

    /// <summary>Differs where two sides meet.</summary>
    public SKColor Lower { get; set; }

    public SKColor Colour
    {
        set => (Upper, Lower) = (value, value);
    }

    /// <summary>Heights at which the line between both colours meets the left and the right edge of the stage.</summary>
    public (float Left, float Right) Line { get; init; }

    /// <summary>Draws in units of the stage, and leaves out nothing but the stage itself.</summary>
    internal void Draw(SKCanvas canvas, SKPaint paint)
    {
        if (Shown <= 0)
            return;
        paint.Color = Darkened(Upper);
        canvas.DrawPaint(paint);
        if (Lower == Upper)
            return;
        paint.Color = Darkened(Lower);
        var rise = (Line.Right - Line.Left) / Stage.Width;
        canvas.Save();
        canvas.Concat(SKMatrix.CreateTranslation(0, Line.Left).PreConcat(SKMatrix.CreateSkew(0, rise)));
        canvas.DrawRect(-Beyond, 0, 2 * Beyond, Beyond, paint);
        canvas.Restore();
    }

    protected override void OnEnable() => Runtime.SideLights.Add(this);

    protected override void OnDisable() => Runtime.SideLights.Remove(this);

    SKColor Darkened(SKColor colour) => new(
        (byte)(colour.Red * Brightness), (byte)(colour.Green * Brightness), (byte)(colour.Blue * Brightness),
        (byte)(255 * Math.Min(1, Shown)));
}
