namespace Fieldmark.Engine.Drawing;

/// <summary>
/// Draws what will soon be seen below what is seen now, so that the driver has its programs and pictures by then. Its place is behind
/// something that covers the stage.
/// </summary>
public sealed class DrawnAhead : Graphic
{
    /// <summary>Turned a little about both axes, as cards are that fly in.</summary>
    static readonly Matrix4x4 Tilt = Matrix4x4.CreateRotationY(0.2f) * Matrix4x4.CreateRotationX(0.1f)
        * Perspective.FromEye(new Vector2(Stage.Width / 2, Stage.Height / 2), 2000);

    public SceneObject? Subject { get; set; }

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        if (Subject is not { IsActiveInScene: true } subject)
            return;
        var (canvas, matrix) = (painter.Canvas, painter.Matrix);
        // Things come into view as they are, fading or turning, and the driver has other programs for each.
        var way = Runtime.Time.Frame % 3;
        var saved = canvas.SaveCount;
        if (way == 1)
            painter.SaveLayer(Object.Rect, 0.5f);
        painter.DrawAlone(subject, canvas, way == 2 ? Tilt * matrix : matrix);
        canvas.RestoreToCount(saved);
    }
}
