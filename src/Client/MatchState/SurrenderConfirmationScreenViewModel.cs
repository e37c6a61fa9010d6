/*
 * Builds the hidden popup once, in the constructor; Show then only picks the sentence, and clicks
 * run the model's callbacks.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.MatchState;

/// <summary>Asks whether the player really gives up. Whoever shows it hides it again.</summary>
public sealed class SurrenderConfirmationScreenViewModel : ModelView<SurrenderConfirmationScreenModel>
{
    readonly Label _sentence;

    public SurrenderConfirmationScreenViewModel()
    {
        var popup = Question("prompts.surrender.title", "", "prompts.surrender.playOn", "prompts.surrender.giveUp",
            out var cancel, out var confirm, height: 530);
        // Show writes into the content's first label, so one put before it would take the text.
        _sentence = popup.Content.Object.FindAll<Label>().First();
        // Read at the click, so a callback set later still counts.
        confirm.Clicked += () => Model?.Confirm?.Invoke();
        cancel.Clicked += () => Model?.Cancel?.Invoke();
        popup.CloseButton.Clicked += cancel.Click;
        this.Hidden().Children(popup.Blurred());
    }

    /// <summary>
    /// The first match wins: a cup match that hasn't begun gets beforeKickOff, and the locked
    /// friendly has to precede the plain one.
    /// </summary>
    protected override void Show(SurrenderConfirmationScreenModel model) =>
        _sentence.LocText = new(
            model switch
            {
                { HasBegun: false } => "prompts.surrender.beforeKickOff",
                { Mode: GameMode.Competitive } => "prompts.surrender.cup",
                { Mode: GameMode.Friendly, IsCupLocked: true } => "prompts.surrender.beforeCup",
                { Mode: GameMode.Friendly } => "prompts.surrender.friendly",
                _ => "prompts.surrender.text",
            },
            model.OpponentName, model.MaxGoals);
}
