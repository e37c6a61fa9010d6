namespace Fieldmark.Engine.Drawing;

/// <summary>
/// Draws what will soon be seen below what is seen now, so that the driver has its programs and pictures by then. Its place is behind
/// something that covers the stage. It draws a strip in each frame, since the whole would take as long as it spares later, and stands
/// still while it is switched off.
/// </summary>
public sealed class DrawnAhead : Graphic
{
    const int Ways = 4;

    /// <summary>Turned a little about both axes, as cards are that fly in.</summary>
    static readonly Matrix4x4 Tilt = Matrix4x4.CreateRotationY(0.2f) * Matrix4x4.CreateRotationX(0.1f)
        * Perspective.FromEye(new Vector2(Stage.Width / 2, Stage.Height / 2), 2000);

    int _frame;

    /// <summary>Into how many frames each picture is divided. Where nothing moves, one is enough.</summary>
    public int Strips { get; init; } = 12;

    public SceneObject? Subject
    {
        get;
        set => (field, _frame) = (value, 0);
    }

    /// <summary>Whether all of the subject has been drawn in every way.</summary>
    public bool IsDone => _frame >= Strips * Ways;

    protected override void Update()
    {
        if (Subject != null)
            _frame++;
    }

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        if (Subject is not { IsActiveInScene: true } subject || IsDone)
            return;
        if (painter.Trace is { } trace)
        {
            trace.Differs();
            return;
        }
        var (canvas, matrix) = (painter.Canvas, painter.Matrix);
        var (way, strip) = Math.DivRem(_frame, Strips);
        var saved = canvas.Save();
        // Things come into view as they are, fading or turning, and the driver has other programs for each. What keeps a picture of
        // itself does so when it is drawn for the second time.
        if (way == 2)
            painter.SaveLayer(Object.Rect, 0.5f);
        canvas.ClipRect(SKRect.Create(0, strip * size.Y / Strips, size.X, size.Y / Strips));
        painter.DrawAlone(subject, canvas, way == 3 ? Tilt * matrix : matrix);
        canvas.RestoreToCount(saved);
    }
}
