using static Fieldmark.Game.Match.Pitch.PitchLayout;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>The way that a pass would take: a row of dots with an arrow, and the ghost of the ball under the pointer.</summary>
sealed class PassLine : Graphic
{
    const float Step = 34, Dot = 10, Clearance = 62, Arrow = 40;

    static readonly SKPath ArrowHead = SKPath.ParseSvgPathData("M0 0 L-40 -28 L-40 28 Z");

    readonly SceneObject _ghost;
    Vector2 _way;

    public PassLine(BallPicture ballGhost)
    {
        _ghost = new Layer { Alpha = 0.75f }.Sized(BallPicture.Width, BallPicture.Width).Children(ballGhost);
        _ghost.Rotation = BallPicture.Upright();
        this.AtPoint(0, 0).Hidden().And(new DrawOrder { Order = CarriedOrder }).Children(_ghost);
    }

    /// <summary>Both points lie at the same height.</summary>
    /// <param name="hasReceiver">Letting go now would play the pass.</param>
    public void Show(Vector3 from, Vector3 to, bool hasReceiver)
    {
        _way = new Vector2(to.X - from.X, to.Y - from.Y);
        Colour = hasReceiver ? Palette.Chalk : Palette.Quiet;
        Object.LocalPosition = from;
        _ghost.LocalPosition = new Vector3(_way, 0);
        Object.Active = true;
        BoundsChanged();
    }

    protected override SKRect GetBounds() => SKRect.Inflate(new SKRect(0, 0, _way.X, _way.Y).Standardized, Arrow, Arrow);

    protected override void Draw(Painter painter, Vector2 size)
    {
        var tip = _way.Length() - Clearance;
        if (tip < Clearance + Arrow)
            return;
        var canvas = painter.Canvas;
        canvas.RotateRadians(MathF.Atan2(_way.Y, _way.X));
        canvas.Translate(tip, 0);
        // A dark rim keeps the line readable over cards of every colour.
        canvas.DrawPath(ArrowHead, painter.Stroke(Palette.Ink, 10));
        canvas.DrawPath(ArrowHead, painter.Fill(Colour));
        for (var x = -Arrow - Step * 0.7f; x > Clearance - tip; x -= Step)
        {
            canvas.DrawCircle(x, 0, Dot + 5, painter.Fill(Palette.Ink));
            canvas.DrawCircle(x, 0, Dot, painter.Fill(Colour));
        }
    }
}
