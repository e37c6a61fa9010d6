/*
 * Puts the hand limit into one line of text and fades its layer in and out. Setting Model snaps to
 * the new state, TransitionToModel takes 0.25 seconds, and both set the text first.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Hud;

/// <summary>A quiet line above the hand. It stands there at the start of many turns, so it must not alarm.</summary>
public sealed class HandFullWarningViewModel : Component, IAnimatedViewModel<HandFullWarningModel?>
{
    readonly Label _text = Text("", Letters.Condensed(30, Palette.Quiet));
    readonly TweenCanvasAlpha _shown = new() { End = 1, Curve = new() { Time = 0.25f } };

    public HandFullWarningViewModel() => this.Children(new Layer { Alpha = 0 }.And(_shown).At(40, 1342, 344, 40)
        .Children(Icon("cards", 32, Palette.Lamp).At(0, 4, 32, 32), _text.At(42, 0, 302, 40)));

    public HandFullWarningModel? Model
    {
        set
        {
            // Null keeps the line as it stands.
            if (value == null)
                return;
            Layout(value);
            _shown.Snap(value.Show);
        }
    }

    public Task TransitionToModel(HandFullWarningModel? newModel)
    {
        if (newModel != null)
        {
            Layout(newModel);
            // Not awaited, so the match does not wait for the fade.
            _shown.SetState(newModel.Show).RunOn();
        }
        return Task.CompletedTask;
    }

    void Layout(HandFullWarningModel model) => _text.LocText = new("hud.handFull", model.MaxHandSize);
}
