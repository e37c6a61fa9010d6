/*
 * Puts a line for refusals and the activation button on top of the description panel. Show sets
 * the panel's status but not its model, which has to come from outside.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The panel of an ability that has to be activated: what it does, and a button with its price.</summary>
public sealed class AbilityKeyActivateViewModel : ModelView<AbilityKeyActivateModel>
{
    readonly Label _notNow = Text("", Letters.Condensed(36, Palette.Quiet), TextAlign.Centre);

    public AbilityKeyActivateViewModel() => this.Children(Description, _notNow.At(48, 334, 824, 46), Button.At(48, 388, 824, 132));

    public AbilityKeyDescriptionViewModel Description { get; } = new();

    public AbilityButtonViewModel Button { get; } = new();

    protected override void Show(AbilityKeyActivateModel model)
    {
        // Description's own Show writes this status too, so it has to run first, or the sign for a
        // price too high is overwritten.
        Description.Status.Show(model.ActiveType);
        // With energy 2 and cost 3 the price is the reason shown, and the refusal line stays
        // hidden.
        var isTooDear = model.CurrentEnergy < model.Cost && !model.Used;
        if (isTooDear)
            Description.Status.ShowTooDear();
        _notNow.Object.Active = model.Refusal != null && !model.Used && !isTooDear;
        if (model.Refusal is { } rule)
            _notNow.LocText = $"refused.{rule}";
        Button.Model = model.AbilityModel is { } ability ? new(ability) { Activate = () => model.Activate?.Invoke() } : null;
    }
}
