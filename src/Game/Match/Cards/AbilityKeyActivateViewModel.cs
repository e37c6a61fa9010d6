using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The panel of an ability that has to be activated: what it does, and a button with its price.</summary>
public sealed class AbilityKeyActivateViewModel : ModelView<AbilityKeyActivateModel>
{
    public AbilityKeyActivateViewModel()
    {
        Button.Clicked += () => Model?.Activate?.Invoke();
        this.Children(Description, Button.At(48, 388, 824, 132));
    }

    public AbilityKeyDescriptionViewModel Description { get; } = new();

    public Button Button { get; } = Controls.Button("ability.used", textSize: 54, icon: "lightning");

    protected override void Show(AbilityKeyActivateModel model)
    {
        Description.Status.Show(model.ActiveType);
        if (model.CurrentEnergy < model.Cost && !model.Used)
            Description.Status.ShowTooDear();
        Button.Label().LocText = new(model.Used ? "ability.used" : "ability.activate", model.Cost);
        Button.Interactable = model.CanActivate;
    }
}
