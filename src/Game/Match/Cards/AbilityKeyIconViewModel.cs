/*
 * Builds the round key once in the constructor; a new model then just recolours the icon and sends
 * the ring's glide to 1 or 0. A click reads Model at that moment, so it reaches the ability shown
 * now.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Cards;

/// <summary>An ability to choose in the card detail. The chosen one is bright and has a ring.</summary>
public sealed class AbilityKeyIconViewModel : ModelView<AbilityKeyIconModel>
{
    const float Size = 124;

    readonly AbilityIconViewModel _abilityIcon = new(Size) { AbilityIconTriggeredAudioEvent = null };
    readonly Glide _selected;

    public AbilityKeyIconViewModel()
    {
        // The ring reaches 16 beyond the icon, 156 across. Scaled to 0.7 it is about 109, less
        // than the icon's 124, so unselected it hides behind the icon.
        var ring = new Box { Colour = Palette.Ink, Radius = Size, Edge = 8, EdgeColour = Palette.Lamp }.Fill(-16);
        _selected = new Glide(this, selected => ring.Scaled(float.Lerp(0.7f, 1, selected)), 1);
        var button = this.With(new Button());
        button.Clicked += () => Model?.OnSelected?.Invoke();
        this.Sized(Size, Size).And(new ButtonAudio()).And(new PressLook { Pressed = 0.9f }).Children(ring, _abilityIcon);
    }

    protected override void Show(AbilityKeyIconModel model)
    {
        _abilityIcon.Colours = model.Selected ? (Palette.Chalk, Palette.Ink) : (Palette.Panel, Palette.Chalk);
        _abilityIcon.Model = model.AbilityIconModel;
        _selected.To(model.Selected ? 1 : 0, 0.18f, Ease.Spring).RunOn();
    }
}
