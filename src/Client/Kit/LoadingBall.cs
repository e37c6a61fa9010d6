namespace Fieldmark.Client.Kit;

/// <summary>A ball that rolls on the spot while the player waits.</summary>
public sealed class LoadingBall : Component
{
    readonly SceneObject _leather;

    public LoadingBall(float radius = 75, Art.BallDesign? design = null)
    {
        var ball = design ?? Art.BallDesign.Match;
        // The leather is drawn anew at every angle, since a turned picture has rough edges. The light stays where it is.
        _leather = new CustomGraphic((painter, size) => Draw(painter.Canvas, size, ball.DrawLeather));
        this.Sized(2 * radius, 2 * radius)
            .Children(_leather, new BakedGraphic(static (canvas, size) => Draw(canvas, size, Art.BallDesign.DrawShade)));
    }

    /// <summary>Degrees in a second.</summary>
    public float Speed { get; init; } = 200;

    protected override void Update() => _leather.Angle += Speed * Runtime.Time.Delta;

    static void Draw(SKCanvas canvas, Vector2 size, Action<SKCanvas, float> draw)
    {
        canvas.Save();
        canvas.Translate(size.X / 2, size.Y / 2);
        draw(canvas, size.X / 2);
        canvas.Restore();
    }
}
