/*
 * Draws a deck's card as a button with a mark on its corner. The card's face follows an observable
 * and may change under the same model, while the boost is read once, when the model is set.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>A card of a deck, with its boost if it has one.</summary>
public sealed class DeckSelectionCardViewModel : ModelView<DeckSelectionCardModel>
{
    readonly FullCardViewModel _card = new() { IsSmall = true };
    readonly CardBoostIndicatorViewModel _cardBoostIndicator = new();

    public DeckSelectionCardViewModel()
    {
        var button = this.Children(_card, _cardBoostIndicator.Centred(56, 56, 1, 0, -24, 24).Hidden())
            .And(new ButtonAudio { AudioEventOnClick = AudioIds.EVENTS.UI_DECK_CARD_SELECT }).And(new PressLook()).With(new Button());
        // Reads Model at the press, so one handler serves later models too.
        button.Clicked += () => Model?.OnPressed?.Invoke();
    }

    protected override void Show(DeckSelectionCardModel model)
    {
        Follow(model.FullCardModel, _card.ShowIfOther);
        _cardBoostIndicator.Object.Active = model.CardBoostIndicatorModel != null;
        _cardBoostIndicator.Model = model.CardBoostIndicatorModel;
    }
}
