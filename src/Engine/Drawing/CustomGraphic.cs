namespace Fieldmark.Engine.Drawing;

/// <summary>Draws whatever a method draws, for pictures that are needed in one place only.</summary>
public sealed class CustomGraphic(Action<Painter, Vector2> draw) : Graphic
{
    /// <summary>How far the method draws beyond the object.</summary>
    public float Margin { get; init; }

    protected internal override SKRect GetBounds() => SKRect.Inflate(Object.Rect, Margin, Margin);

    protected internal override void Draw(Painter painter, Vector2 size) => draw(painter, size);
}
