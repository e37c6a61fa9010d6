using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The button that activates an ability, with its price.</summary>
public sealed class AbilityButtonViewModel : ModelView<AbilityButtonModel>
{
    readonly Button _button;

    public AbilityButtonViewModel()
    {
        _button = Button("ability.used", textSize: 54, icon: "lightning");
        // The sign of energy stands behind the price.
        _button.Object.FindAll<Row>().First().Reversed = true;
        _button.Clicked += () => Model?.Activate?.Invoke();
        this.Tall(132).Children(_button);
    }

    protected override void Show(AbilityButtonModel model)
    {
        _button.Label().LocText = new(model.Used ? "ability.used" : "ability.activate", model.Cost);
        _button.Interactable = model.CanActivate;
    }
}
