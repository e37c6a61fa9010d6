namespace Fieldmark.Client.Kit;

/// <summary>The dark ground on which the text of posters and full screens stands: its upper edge is gently curved.</summary>
public sealed class Hill : Graphic
{
    /// <summary>How far the middle rises above the sides.</summary>
    const float Rise = 55;

    SKPath? _path;
    Vector2 _size;

    public Hill() => Colour = Palette.Ink;

    protected override void Draw(Painter painter, Vector2 size)
    {
        if (_path == null || _size != size)
        {
            _path?.Dispose();
            using var path = new SKPathBuilder();
            path.MoveTo(0, 0);
            path.QuadTo(size.X / 2, -2 * Rise, size.X, 0);
            path.LineTo(size.X, size.Y);
            path.LineTo(0, size.Y);
            path.Close();
            (_path, _size) = (path.Detach(), size);
        }
        painter.Canvas.DrawPath(_path, painter.Fill(Colour));
    }

    protected override SKRect GetBounds() => new(0, -Rise, Object.Width, Object.Height);

    protected override void OnDestroy() => _path?.Dispose();
}
