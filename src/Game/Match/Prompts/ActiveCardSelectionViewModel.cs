/*
 * Draws the strip that asks for cards on the pitch and passes clicks on to whoever owns the model.
 * The constructor lays out the parts once, and Show fills them from the model it is given. Whether
 * the count will do is decided beforehand, in the model's ShowConfirmation; here it merely
 * switches the button.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Game.Match.Hud;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Asks for cards on the pitch. It stands where the hand was, which is of no use meanwhile.</summary>
public sealed class ActiveCardSelectionViewModel : ModelView<ActiveCardSelectionModel>
{
    const float Top = 1622;

    readonly Label _promptText = Text("", Letters.Dela(46));
    readonly Label _hint = Text("", Letters.Condensed(38, Palette.Quiet));
    readonly TimeRing _timer = new();
    readonly Fade _panel = new();

    public ActiveCardSelectionViewModel()
    {
        ConfirmButton = Button("common.confirm").At(752, 32, 304, 112);
        // Model is looked up at the moment of the click, so a later model's callback is the one
        // that runs, and a click without a model or callback does nothing.
        ConfirmButton.Clicked += () => Model?.ConfirmClicked?.Invoke();
        SurrenderButton.Clicked += () => Model?.SurrenderClicked?.Invoke();
        (_promptText.Wrap, _hint.Wrap) = (false, false);
        this.Children(_panel.At(0, Top, Stage.Width, 1788 - Top).Blocking().Children(
            _timer.At(30, 38, 100, 100), _promptText.At(158, 30, 450, 62), _hint.At(158, 94, 450, 48),
            SurrenderButton.At(632, 32, 104, 112), ConfirmButton));
    }

    public Button ConfirmButton { get; }

    public Button SurrenderButton { get; } = IconButton("flag-pennant");

    protected override void Show(ActiveCardSelectionModel model)
    {
        // Comes before the early return so that the strip can fade out. Its texts stay as they
        // were meanwhile; a hidden model's limit of 0 would otherwise show during the fade.
        _panel.IsShown = model.Show;
        if (!model.Show)
            return;
        var numbers = Values(("NumCards", model.SelectionLimit), ("Picked", model.NumSelected));
        _timer.Model = model.InputTimeModel;
        _promptText.LocText = new(model.SelectionOptional ? "prompts.pick.optional" : "prompts.pick.required", numbers);
        // With a limit of 2, a third picked card brings up tooMany; two or fewer keep the hint
        // about whose cards may be picked.
        _hint.LocText = model.NumSelected > model.SelectionLimit
            ? "prompts.pitch.tooMany"
            : new LocTextData(model.AmongOpponents ? "prompts.pitch.opponents" : "prompts.pitch.any", numbers);
        ConfirmButton.Label().LocText = model.NumSelected > 0 ? "common.confirm" : "prompts.pitch.pass";
        ConfirmButton.Object.Active = model.ShowConfirmation;
        SurrenderButton.Object.Active = model.CanSurrender;
    }
}
