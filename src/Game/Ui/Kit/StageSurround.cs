/*
 * Paints the background from back to front: ink, rings around the stage's centre, then the stage's
 * shadow.
 */
namespace Fieldmark.Game.Ui.Kit;

/// <summary>What a window shows beside the stage: quiet rings, and a soft shadow along the edge.</summary>
public static class StageSurround
{
    static readonly SKColor RingColour = new(0xff20122d);

    public static void Draw(SKCanvas canvas)
    {
        canvas.DrawColor(Palette.Ink);
        using var ring = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 90, Color = RingColour };
        var bounds = canvas.LocalClipBounds;
        var (x, y) = (Stage.Width / 2, Stage.Height / 2);
        // The distance from the centre to the farthest corner of the visible area, so the rings
        // reach into every corner.
        var reach = new Vector2(Math.Max(x - bounds.Left, bounds.Right - x), Math.Max(y - bounds.Top, bounds.Bottom - y)).Length();
        for (var radius = 540f; radius < reach + 90; radius += 180)
            canvas.DrawCircle(x, y, radius, ring);
        using var shadow = new Shadow(0, 0, 120, new SKColor(0xa00a0414)).CreatePaint();
        // Runs 200 past the stage above and below, which moves the shadow's ends away from its
        // corners.
        canvas.DrawRect(0, -200, Stage.Width, Stage.Height + 400, shadow);
    }
}
