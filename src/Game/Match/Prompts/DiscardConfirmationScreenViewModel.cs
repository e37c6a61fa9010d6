/*
 * Wires a two-button popup to the model's Confirm and Cancel, and writes the card's name into its
 * title whenever a model is shown. It starts hidden, and neither answer closes it.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Asks whether a card is really to go. Whoever shows it hides it again.</summary>
public sealed class DiscardConfirmationScreenViewModel : ModelView<DiscardConfirmationScreenModel>
{
    readonly Popup _popup;

    public DiscardConfirmationScreenViewModel()
    {
        _popup = Question("", "prompts.discardQuestion.text", "prompts.discardQuestion.keep", "prompts.discardQuestion.discard",
            out var cancel, out var confirm);
        confirm.Clicked += () => Model?.Confirm?.Invoke();
        cancel.Clicked += () => Model?.Cancel?.Invoke();
        // Closing goes through the cancel button's own click, so both ways out end in
        // Model.Cancel.
        _popup.CloseButton.Clicked += cancel.Click;
        this.Hidden().Children(_popup.Blurred());
    }

    protected override void Show(DiscardConfirmationScreenModel model) =>
        _popup.Title.LocText = new("prompts.discardQuestion.title", model.CardName);
}
