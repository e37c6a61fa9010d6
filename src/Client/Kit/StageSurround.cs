/*
 * Draw keeps a snapshot of the whole window and paints it anew through DrawOnce only when the
 * window's size in pixels differs from the picture's.
 */
namespace Fieldmark.Client.Kit;

/// <summary>
/// What a window shows beside the stage: quiet rings, and a soft shadow along the edge. Nothing moves there, so it is drawn once.
/// </summary>
public sealed class StageSurround
{
    static readonly SKColor RingColour = new(0xff20122d);

    SKImage? _picture;

    public void Draw(SKCanvas canvas)
    {
        var window = canvas.DeviceClipBounds.Size;
        if (_picture == null || _picture.Width != window.Width || _picture.Height != window.Height)
        {
            _picture?.Dispose();
            using var surface = Runtime.CreateSurface(window, canvas);
            // With the caller's matrix DrawOnce can work in stage units, though the picture is
            // measured in window pixels.
            surface.Canvas.SetMatrix(canvas.TotalMatrix);
            DrawOnce(surface.Canvas);
            _picture = surface.Snapshot();
        }
        canvas.Save();
        // The matrix is already in the picture and would otherwise count twice.
        canvas.ResetMatrix();
        canvas.DrawImage(_picture, 0, 0, SKSamplingOptions.Default);
        canvas.Restore();
    }

    static void DrawOnce(SKCanvas canvas)
    {
        canvas.DrawColor(Palette.Ink);
        using var ring = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 90, Color = RingColour };
        var bounds = canvas.LocalClipBounds;
        var (x, y) = (Stage.Width / 2, Stage.Height / 2);
        // From the stage's centre to the farthest visible corner, so that the rings fill the
        // window.
        var reach = new Vector2(Math.Max(x - bounds.Left, bounds.Right - x), Math.Max(y - bounds.Top, bounds.Bottom - y)).Length();
        // Each ring covers 45 to either side of its radius, the first 495 to 585, which leaves
        // gaps of 90.
        for (var radius = 540f; radius < reach + 90; radius += 180)
            canvas.DrawCircle(x, y, radius, ring);
        using var shadow = new Shadow(0, 0, 120, new SKColor(0xa00a0414)).CreatePaint();
        canvas.DrawRect(0, -200, Stage.Width, Stage.Height + 400, shadow);
    }
}
