namespace Fieldmark.Game.Ui.Kit;

/// <summary>A ball that rolls on the spot while the player waits.</summary>
public sealed class LoadingBall : Component
{
    public LoadingBall(float radius = 75, Art.BallDesign? design = null) =>
        this.Sized(2 * radius, 2 * radius).And(new BakedGraphic((canvas, size) =>
        {
            canvas.Translate(size.X / 2, size.Y / 2);
            (design ?? Art.BallDesign.Match).Draw(canvas, size.X / 2);
        }));

    /// <summary>Degrees in a second.</summary>
    public float Speed { get; init; } = 200;

    protected override void Update() => Object.Angle += Speed * Runtime.Time.Delta;
}
