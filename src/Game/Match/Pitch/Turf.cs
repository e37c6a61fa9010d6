using static Fieldmark.Game.Match.Pitch.PitchLayout;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>Grass, lines and goals. They slide under the slots as play moves; the turf's own space begins on the centre spot.</summary>
public sealed class Turf : Component
{
    /// <summary>What some camera can see. Much nearer than that the pitch passes behind the eye.</summary>
    const float Farthest = -1400, Nearest = 2800;

    const float Stripe = 150, AreaDepth = 640;

    static readonly SKColor Chalk = new(0xd1e9fff4);

    public Turf()
    {
        var grass = new CustomGraphic(Draw) { Margin = 9000 }.And(new DrawOrder { Order = TurfOrder }).AtPoint(0, 0);
        this.AtPoint(Middle, Halfway).Children(grass, OpponentGoal.AtPoint(0, -HalfLength), PlayerGoal.AtPoint(0, HalfLength));
    }

    public Goal PlayerGoal { get; } = new(isPlayers: true);

    public Goal OpponentGoal { get; } = new(isPlayers: false);

    /// <summary>Where the halfway line lies on the way from the far end of the picture to the player.</summary>
    public float HalfwayLine
    {
        get => Object.Position.Y;
        set
        {
            Object.Position = new Vector2(Middle, value);
            (OpponentGoal.Enabled, PlayerGoal.Enabled) = (IsInSight(-HalfLength), IsInSight(HalfLength));
        }
    }

    bool IsInSight(float y, float margin = 0) => HalfwayLine + y > Farthest - margin && HalfwayLine + y < Nearest + margin;

    void Draw(Painter painter, Vector2 size)
    {
        var (far, near) = (Farthest - HalfwayLine, Nearest - HalfwayLine);
        DrawStripes(painter, far, near);

        var canvas = painter.Canvas;
        var line = painter.Stroke(Chalk, 10);
        canvas.DrawRect(new SKRect(-HalfWidth, Math.Max(far, -HalfLength), HalfWidth, Math.Min(near, HalfLength)), line);
        canvas.DrawLine(-HalfWidth, 0, HalfWidth, 0, line);
        canvas.DrawCircle(0, 0, 200, line);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            if (IsInSight(side * HalfLength, 400))
                DrawPenaltyArea(canvas, line, side);
    }

    /// <summary>Stripes run level on the screen, where plain rectangles cost far less than tilted ones.</summary>
    static void DrawStripes(Painter painter, float far, float near)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.ResetMatrix();
        var screen = canvas.DeviceClipBounds;
        for (var y = MathF.Floor(far / (2 * Stripe)) * 2 * Stripe; y < near; y += 2 * Stripe)
        {
            var top = Projection.Map(painter.Matrix, new Vector2(0, y)).Y;
            var bottom = Projection.Map(painter.Matrix, new Vector2(0, y + Stripe)).Y;
            canvas.DrawRect(new SKRect(screen.Left, top, screen.Right, bottom), painter.Fill(Palette.Turf));
        }
        canvas.Restore();
    }

    /// <param name="side">-1 for the opponent's end, 1 for the player's.</param>
    static void DrawPenaltyArea(SKCanvas canvas, SKPaint line, float side)
    {
        canvas.Save();
        canvas.Translate(0, side * HalfLength);
        canvas.Scale(1, -side);
        canvas.DrawRect(-380, 0, 760, AreaDepth, line);
        canvas.DrawRect(-260, 0, 520, 190, line);
        canvas.DrawArc(SKRect.Create(-200, AreaDepth - 340, 400, 400), 45, 90, false, line);
        canvas.Restore();
    }
}
