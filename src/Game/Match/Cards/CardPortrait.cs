namespace Fieldmark.Game.Match.Cards;

/// <summary>The footballer of a card in play, drawn once for each card.</summary>
public sealed class CardPortrait : Component
{
    readonly BakedGraphic _picture;
    ActiveCardModel? _card;

    /// <param name="reach">How far the drawing goes beyond the card.</param>
    public CardPortrait(Action<SKCanvas, ActiveCardModel> draw, float reach = 0)
    {
        _picture = new BakedGraphic((canvas, _) => draw(canvas, _card!))
        {
            Margin = reach, IsSharp = true, IsIntricate = true, Enabled = false,
        };
        this.And(_picture);
    }

    public void Show(ActiveCardModel card)
    {
        if (card.Facts != _card?.Facts || card.IsPlayer != _card.IsPlayer || card.Attacks != _card.Attacks)
            _picture.Renew();
        _card = card;
        _picture.Enabled = true;
    }
}
