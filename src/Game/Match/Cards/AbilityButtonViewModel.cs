using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The button that activates an ability, with its price.</summary>
public sealed class AbilityButtonViewModel : ModelView<AbilityButtonModel>
{
    readonly Button _button;

    public AbilityButtonViewModel(float textSize = 38)
    {
        _button = Button("ability.used", textSize: textSize, icon: "lightning");
        _button.Clicked += () => Model?.Activate?.Invoke();
        this.Tall(92).Children(_button);
    }

    protected override void Show(AbilityButtonModel model)
    {
        _button.Label().LocText = new(model.Used ? "ability.used" : "ability.activate", model.Cost);
        _button.Interactable = model.CanActivate;
    }
}

/// <summary>The buttons of a card's abilities.</summary>
public sealed class AbilityButtonContainerViewModel
    : BaseContainerViewModel<AbilityButtonViewModel, AbilityButtonContainerModel, AbilityButtonModel>;
