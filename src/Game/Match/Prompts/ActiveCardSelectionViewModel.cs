using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Asks for cards on the pitch. It lies over the hand, which is of no use meanwhile, and leaves pitch and clock free.</summary>
public sealed class ActiveCardSelectionViewModel : ModelView<ActiveCardSelectionModel>
{
    readonly Label _promptText = Text("", Letters.Dela(60), TextAlign.Centre);
    readonly Label _hint = Text("", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre);
    readonly Fade _panel = new();

    public ActiveCardSelectionViewModel()
    {
        ConfirmButton = Button("common.confirm").At(190, 236, 636, 124);
        ConfirmButton.Clicked += () => Model?.ConfirmClicked?.Invoke();
        _promptText.Wrap = false;
        this.Children(_panel.And(new Box { Colour = Palette.Ground }).At(0, 1338, Stage.Width, 450).Blocking().Children(
            Panel(48).At(32, 26, 1016, 396).Children(
                _promptText.At(40, 44, 936, 80),
                _hint.At(40, 132, 936, 60),
                Icon("hand-pointing", 110, Palette.Line).At(453, 236, 110, 110),
                ConfirmButton)));
    }

    public Button ConfirmButton { get; }

    protected override void Show(ActiveCardSelectionModel model)
    {
        _panel.IsShown = model.Show;
        if (!model.Show)
            return;
        var number = Values(("NumCards", model.SelectionLimit));
        _promptText.LocText = new(model.SelectionOptional ? "prompts.pick.optional" : "prompts.pick.required", number);
        _hint.LocText = model.NumSelected > model.SelectionLimit ? "prompts.pick.tooMany"
            : model.AmongOpponents ? "prompts.pitch.opponents" : "prompts.pitch.any";
        ConfirmButton.Label().LocText = model.NumSelected > 0 ? "common.confirm" : "prompts.pitch.pass";
        ConfirmButton.Object.Active = model.ShowConfirmation;
    }
}
