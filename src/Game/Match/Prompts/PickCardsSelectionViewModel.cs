/*
 * Lets the player choose among offered cards, with a close-up of one of them above the row. Show
 * passes the cards to the container, whose card views call Touch on a press before the model's own
 * OnPressed runs. Touch changes the close-up alone; what is picked comes back with the next model,
 * through Selected. _touched carries the close-up's card from one model to the next while the
 * prompt is open.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Match.Hud;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Offers cards over the blurred match. The one touched last stands above them, large enough to be read.</summary>
public sealed class PickCardsSelectionViewModel : ModelView<PickCardsSelectionModel>
{
    readonly Label _promptText = Text("", Letters.Dela(76), TextAlign.Centre);
    readonly Label _hint = Text("", Letters.Condensed(44), TextAlign.Centre);
    readonly FullCardViewModel _closeUp = new();
    readonly SelectionCardContainerViewModel _selectionCards;
    readonly TimeRing _timer = new();
    readonly Fade _panel = new();
    /// <summary>
    /// The card in the close-up, remembered by reference because a new game state brings new card
    /// models.
    /// </summary>
    CardReference? _touched;

    public PickCardsSelectionViewModel()
    {
        _selectionCards = new SelectionCardContainerViewModel(Touch);
        ConfirmButton = Button("common.confirm", textSize: 56).At(190, 1640, 700, 132);
        ConfirmButton.Label().SmallestScale = 0.55f;
        ConfirmButton.Clicked += () => Model?.ConfirmClicked?.Invoke();
        (_promptText.Wrap, _promptText.SmallestScale) = (false, 0.6f);
        this.Children(_panel.And(new BlurBehind { Brightness = 0.34f }).Blocking().Children(
            _timer.At(32, 72, 100, 100),
            _promptText.At(150, 72, 780, 96),
            Text("prompts.cards.rule", Letters.Condensed(40, Palette.Quiet), TextAlign.Centre).At(40, 174, 1000, 52),
            _closeUp.At(230, 262, 620, 866),
            _selectionCards.At(0, 1190, Stage.Width, 400),
            _hint.At(90, 1640, 900, 132),
            ConfirmButton));
    }

    public Button ConfirmButton { get; }

    protected override void Show(PickCardsSelectionModel model)
    {
        _panel.IsShown = model.Show;
        if (!model.Show)
        {
            // Forgotten on hiding, so the next prompt opens with its first card instead of looking
            // for one from the last.
            _touched = null;
            return;
        }
        var offered = model.SelectionCardContainerModel.Models!;
        var picked = offered.Where(card => card.Selected).ToArray();
        var number = Values(("NumCards", model.Num));
        _promptText.LocText = new(model.Optional ? "prompts.pick.optional" : "prompts.pick.required", number);
        _timer.Model = model.InputTimeModel;
        // Without a deadline there is no time to count, and the ring is taken away altogether.
        _timer.Object.Active = model.InputTimeModel?.Deadline != null;
        _selectionCards.Model = model.SelectionCardContainerModel;
        // Finds the touched card again among the new models, or falls back to the first. With no
        // cards offered, the close-up keeps what it had.
        if (offered.Count > 0)
            Touch(offered.FirstOrDefault(card => card.CardReference == _touched) ?? offered[0]);

        // The hint and the button share one place, so just one of them is active. If two cards are
        // required, one picked shows how to go on, two bring the button, and three show tooMany.
        _hint.LocText = picked.Length > model.Num ? "prompts.pick.tooMany" : "prompts.cards.how";
        (ConfirmButton.Object.Active, _hint.Object.Active) = (model.ShowConfirmation, !model.ShowConfirmation);
        ConfirmButton.SetLook(picked.Length > 0 ? ButtonLook.Main : ButtonLook.Raised);
        // The label for no cards is seen only where the model allows zero, as with an optional
        // request.
        ConfirmButton.Label().LocText = picked switch
        {
            [] => "prompts.cards.takeNone",
            [var only] => new LocTextData("prompts.cards.takeOne", only.FullCardModel.DetailsModel.SecondName),
            _ => new LocTextData("prompts.cards.takeSeveral", picked.Length),
        };
    }

    void Touch(SelectionCardModel card) => (_touched, _closeUp.Model) = (card.CardReference, card.FullCardModel);
}
