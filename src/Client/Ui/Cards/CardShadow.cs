namespace Fieldmark.Client.Ui.Cards;

/// <summary>The shadow of a card that is held at an angle. Only its rim is ever seen, and a few lines cost far less than a blur.</summary>
/// <param name="radius">Of the card's corners.</param>
/// <param name="drop">How far it falls below the card.</param>
/// <param name="lines">More of them make it wider and softer.</param>
public sealed class CardShadow(float radius, float drop, int lines) : Graphic
{
    const float Step = 5, Darkness = 0.42f;

    protected override SKRect GetBounds() => SKRect.Inflate(Object.Rect, 2 * drop + lines * Step, 2 * drop + lines * Step);

    protected override void Draw(Painter painter, Vector2 size)
    {
        var shade = Palette.Shadow.WithAlpha((byte)(255 * Darkness / lines));
        for (var line = 0; line < lines; line++)
            painter.Canvas.DrawRoundRect(0, drop, size.X, size.Y, radius, radius, painter.Stroke(shade, 2 * (drop + line * Step) + 4));
    }
}
