namespace Fieldmark.Game.Match.Pitch;

/// <summary>A goal with its net, standing on the middle of its goal line.</summary>
public sealed class Goal : Graphic
{
    const float HalfWidth = 200, Height = 220, Depth = 70, BackHeight = 180, Mesh = 40;

    static readonly SKColor Thread = Palette.Chalk.WithAlpha(150), Shade = Palette.Ink.WithAlpha(60);

    /// <summary>Which way the net hangs.</summary>
    readonly float _behind;

    public Goal(bool isPlayers)
    {
        _behind = isPlayers ? 1 : -1;
        // The player's goal is seen from behind, with the ball in it through the net.
        this.And(new DrawOrder { Order = isPlayers ? PitchLayout.CarriedOrder : PitchLayout.SlotOrder });
    }

    /// <summary>Where a ball comes to rest in the net, from 0 at the left post to 1 at the right one, in the space of the pitch.</summary>
    public Vector3 PointInNet(float across)
    {
        var point = new Vector2(float.Lerp(-1, 1, across) * (HalfWidth - 60), _behind * Depth / 2);
        return Object.GetInParents<Perspective>()!.PositionOf(Object, point);
    }

    protected override SKRect GetBounds() => new(-300, -450, 300, 300);

    protected override void Draw(Painter painter, Vector2 size)
    {
        var (canvas, back) = (painter.Canvas, _behind * Depth);
        canvas.DrawRect(new SKRect(-HalfWidth, 0, HalfWidth, back).Standardized, painter.Fill(Shade));

        // It stands up from the ground, so its points are projected one by one.
        canvas.ResetMatrix();
        var thread = painter.Stroke(Thread, 3 * painter.Scale);
        for (var x = -HalfWidth; x <= HalfWidth; x += Mesh)
        {
            Line(new(x, 0, Height), new(x, back, BackHeight), thread);
            Line(new(x, back, BackHeight), new(x, back, 0), thread);
        }
        Around(back / 2, (Height + BackHeight) / 2, thread);
        for (var level = 0f; level <= BackHeight; level += BackHeight / 4)
        {
            Line(new(-HalfWidth, 0, level), new(-HalfWidth, back, level), thread);
            Line(new(-HalfWidth, back, level), new(HalfWidth, back, level), thread);
            Line(new(HalfWidth, back, level), new(HalfWidth, 0, level), thread);
        }
        Around(0, Height, painter.Stroke(Palette.Chalk, 16 * painter.Scale, SKStrokeCap.Round));

        void Around(float y, float height, SKPaint paint)
        {
            Line(new(-HalfWidth, y, 0), new(-HalfWidth, y, height), paint);
            Line(new(-HalfWidth, y, height), new(HalfWidth, y, height), paint);
            Line(new(HalfWidth, y, height), new(HalfWidth, y, 0), paint);
        }

        void Line(Vector3 from, Vector3 to, SKPaint paint) => canvas.DrawLine(Seen(from), Seen(to), paint);

        SKPoint Seen(Vector3 point)
        {
            var seen = Vector4.Transform(point, painter.Matrix);
            return new SKPoint(seen.X / seen.W, seen.Y / seen.W);
        }
    }
}
