namespace Fieldmark.Client.Ui.Cards;

/// <summary>
/// The shadow of a card that is held at an angle: a few sheets below it, each larger than the last. Of a blur, or of mere lines around the
/// card, the processor would draw a new picture whenever it turns.
/// </summary>
/// <param name="radius">Of the card's corners.</param>
/// <param name="drop">How far it falls below the card.</param>
/// <param name="sheets">More of them make it wider and softer.</param>
public sealed class CardShadow(float radius, float drop, int sheets) : Graphic
{
    const float Step = 5, Darkness = 0.42f;

    protected override SKRect GetBounds() => SKRect.Inflate(Object.Rect, 2 * drop + sheets * Step, 2 * drop + sheets * Step);

    protected override void Draw(Painter painter, Vector2 size)
    {
        var shade = Palette.Shadow.WithAlpha((byte)(255 * Darkness / sheets));
        for (var sheet = 0; sheet < sheets; sheet++)
        {
            var reach = drop + sheet * Step + 2;
            var place = new SKRect(-reach, drop - reach, size.X + reach, size.Y + drop + reach);
            painter.Canvas.DrawRoundRect(place, radius + reach, radius + reach, painter.Fill(shade));
        }
    }
}
