using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>The player's money, at the right edge unless something else stands there.</summary>
public sealed class TopBarViewModel : ModelView<TopBarModel>
{
    readonly CurrencyItemContainerViewModel _currencyContainer = new() { Template = static () => new CurrencyItemViewModel() };

    public TopBarViewModel(bool atLeft = false) =>
        this.Tall(80).Children(_currencyContainer.And(new Row { Spacing = 12, Alignment = new Vector2(atLeft ? 0 : 1, 0.5f) }));

    protected override void Show(TopBarModel model) => _currencyContainer.Model = model.CurrencyItemContainerModel;
}
