/*
 * Drives one banner with a single glide, whose value is its scale and, above zero, its visibility;
 * the setter jumps to the end state, while the transition grows the banner from nothing.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>The banner over a card that the player didn't have yet.</summary>
public sealed class NewCardGachaScreenViewModel : Component, IAnimatedViewModel<NewCardGachaScreenModel>
{
    readonly Glide _shown;

    public NewCardGachaScreenViewModel()
    {
        var banner = new Box { Colour = Palette.Lamp, Radius = 46 }.Hidden().Children(
            Text("rewards.opening.newCard", Letters.Dela(46, Palette.Ink), TextAlign.Centre));
        _shown = new Glide(this, shown => banner.Scaled(shown).Object.Active = shown > 0);
        this.Children(banner);
    }

    public NewCardGachaScreenModel Model
    {
        set => _shown.Set(value.IsNewCard ? 1 : 0);
    }

    public Task TransitionToModel(NewCardGachaScreenModel newModel)
    {
        // Set back first, so that a banner still up from another card goes away, even if this one
        // isn't new.
        _shown.Set(0);
        if (!newModel.IsNewCard)
            return Task.CompletedTask;

        this.PostSound(AudioIds.EVENTS.UI_BANNERSLIDE_IN);
        return _shown.To(1, 0.25f, Ease.Spring, delay: 0.1f);
    }
}
