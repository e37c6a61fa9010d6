namespace Fieldmark.Engine.Drawing;

/// <summary>
/// Draws what will soon be seen below what is seen now, so that the driver has its programs and pictures by then. Its place is behind
/// something that covers the stage.
/// </summary>
public sealed class DrawnAhead : Graphic
{
    public SceneObject? Subject { get; set; }

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        if (Subject is { IsActiveInScene: true })
            painter.DrawAlone(Subject, painter.Canvas, painter.Matrix);
    }
}
