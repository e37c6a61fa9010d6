using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Hud;

/// <summary>A quiet line above the hand. It stands there at the start of many turns, so it must not alarm.</summary>
public sealed class HandFullWarningViewModel : Component, IAnimatedViewModel<HandFullWarningModel?>
{
    readonly Label _text = Text("", Letters.Condensed(30, Palette.Quiet));
    readonly Glide _shown;

    public HandFullWarningViewModel()
    {
        var line = new Layer().At(40, 1342, 344, 40).Hidden()
            .Children(Icon("cards", 32, Palette.Lamp).At(0, 4, 32, 32), _text.At(42, 0, 302, 40));
        _shown = new Glide(this, shown => (line.Alpha, line.Object.Active) = (shown, shown > 0));
        this.Children(line);
    }

    public HandFullWarningModel? Model { set => Show(value, 0); }

    public Task TransitionToModel(HandFullWarningModel? newModel)
    {
        Show(newModel, 0.25f);
        return Task.CompletedTask;
    }

    void Show(HandFullWarningModel? model, float seconds)
    {
        if (model == null)
            return;
        _text.LocText = new("hud.handFull", model.MaxHandSize);
        if (model.Show != _shown.Target > 0)
            _ = _shown.To(model.Show ? 1 : 0, seconds);
    }
}
