/*
 * Shows one offered card and reports presses on it. A press does not change the edge or the tick:
 * they follow Selected when a model is next shown.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>An offered card, with an edge and a tick while it is picked.</summary>
public sealed class SelectionCardViewModel : ModelView<SelectionCardModel>
{
    readonly FullCardViewModel _card = new();
    /// <summary>
    /// Reaches 11 beyond the card on all sides, 268 by 366 around 246 by 344, and comes before the
    /// card among the children, so it shows as a rim.
    /// </summary>
    readonly SceneObject _edge = new Box { Colour = Palette.Lamp, Radius = 26 }.Fill(new Insets(-11));
    readonly SceneObject _tick = new Box { Colour = Palette.Lamp, Radius = 48, Edge = 8, EdgeColour = Palette.Ink }.Centred(96, 96, 0.5f, 1)
        .Children(Icon("check-fat", 48, Palette.Ink).Centred(48, 48));

    /// <param name="touched">Hears of every press, before the model does.</param>
    public SelectionCardViewModel(Action<SelectionCardModel> touched)
    {
        var button = this.Sized(246, 344).Children(_edge, _card, _tick)
            .And(new ButtonAudio { AudioEventOnClick = AudioIds.EVENTS.UI_CARD_SELECT }).And(new PressLook()).With(new Button());
        button.Clicked += () =>
        {
            // The model is taken once, so both calls below concern the same card even if the first
            // leads to another model being set.
            if (Model is not { } model)
                return;
            touched(model);
            model.OnPressed?.Invoke();
        };
    }

    protected override void Show(SelectionCardModel model)
    {
        _card.Model = model.FullCardModel;
        _edge.Active = _tick.Active = model.Selected;
    }
}
