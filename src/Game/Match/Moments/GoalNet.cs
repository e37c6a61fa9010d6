/*
 * Draws a goal frame and its net, and animates a ball shot into it. Shoot takes the progress of
 * the shot from 0 to 1, places the ball and sets _bulge; Draw then joins the points that Knot
 * bends by that amount. Ball and net share Hit, the point where the flight ends and towards which
 * the knots are pulled.
 */
namespace Fieldmark.Game.Match.Moments;

/// <summary>A goal from the front, with a ball that bulges its net.</summary>
public sealed class GoalNet : Graphic
{
    const float Post = 26, BallRadius = 58, Arrival = 0.25f;
    const int Columns = 11, Rows = 7;

    static readonly Vector2 Hit = new(372, 186);

    readonly SceneObject _ball = Figures.Ball(BallRadius).Sized(2 * BallRadius, 2 * BallRadius);
    float _bulge;

    public GoalNet() => this.Children(_ball);

    /// <summary>The ball flies in, and the net swings out.</summary>
    public void Shoot(float share)
    {
        var flight = Ease.Out(Math.Min(1, share / Arrival));
        var swing = Math.Max(0, share - Arrival) / (1 - Arrival);
        _ball.Scaled(float.Lerp(2.4f, 1, flight)).Turned(400 * Ease.Out(share)).Position = Vector2.Lerp(new Vector2(120, 700), Hit, flight);
        // Until the ball arrives only the first term grows, to 0.08; then three fading half swings
        // are added. At share 0.375 swing is 1/6 and the bulge 0.33; at the end 0.08 remains.
        _bulge = 0.08f * flight + 0.3f * (1 - swing) * float.SinPi(3 * swing);
    }

    protected override void Draw(Painter painter, Vector2 size)
    {
        var canvas = painter.Canvas;
        canvas.DrawRect(Post / 2, Post / 2, size.X - Post, size.Y - Post, painter.Fill(Palette.Ink.WithAlpha(56)));
        var cord = painter.Stroke(Palette.Chalk.WithAlpha(210), 5, SKStrokeCap.Round);
        for (var row = 0; row <= Rows; row++)
            for (var column = 0; column <= Columns; column++)
            {
                // The last row draws nothing, so no cord runs along the open bottom; the last
                // column draws only its downward cords.
                if (column < Columns && row < Rows)
                    canvas.DrawLine(Knot(column, row, size), Knot(column + 1, row, size), cord);
                if (row < Rows)
                    canvas.DrawLine(Knot(column, row, size), Knot(column, row + 1, size), cord);
            }
        var white = painter.Fill(Palette.Chalk);
        canvas.DrawRoundRect(0, 0, size.X, Post, 10, 10, white);
        canvas.DrawRoundRect(0, 0, Post, size.Y, 10, 10, white);
        canvas.DrawRoundRect(size.X - Post, 0, Post, size.Y, 10, 10, white);
    }

    /// <summary>Knots are drawn towards the ball, the more the further they are from the frame.</summary>
    SKPoint Knot(int column, int row, Vector2 size)
    {
        var part = new Vector2((float)column / Columns, (float)row / Rows);
        var knot = new Vector2(Post / 2) + part * (size - new Vector2(Post));
        knot += (Hit - knot) * _bulge * 2 * float.SinPi(part.X) * float.SinPi(part.Y);
        return new SKPoint(knot.X, knot.Y);
    }
}
