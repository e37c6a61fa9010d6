/*
 * Builds a hidden question popup once and routes its buttons to whichever model is set when they
 * are clicked, while Show writes the opponent's name into the sentence.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Asks whether the player really gives up. Whoever shows it hides it again.</summary>
public sealed class SurrenderConfirmationScreenViewModel : ModelView<SurrenderConfirmationScreenModel>
{
    readonly Label _sentence;

    public SurrenderConfirmationScreenViewModel()
    {
        var popup = Question("prompts.surrender.title", "", "prompts.surrender.playOn", "prompts.surrender.giveUp",
            out var cancel, out var confirm);
        // The question is built with an empty text, so its first label is kept for Show to fill.
        _sentence = popup.Content.Object.FindAll<Label>().First();
        confirm.Clicked += () => Model?.Confirm?.Invoke();
        cancel.Clicked += () => Model?.Cancel?.Invoke();
        // Closing goes through the cancel button, so it ends in the model's Cancel too.
        popup.CloseButton.Clicked += cancel.Click;
        this.Hidden().Children(popup.Blurred());
    }

    protected override void Show(SurrenderConfirmationScreenModel model) =>
        _sentence.LocText = new("prompts.surrender.text", model.OpponentName);
}
