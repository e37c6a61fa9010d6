using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>Cases, countries and delivery, one below the other.</summary>
public sealed class ExpressBasketCheckoutViewModel : ModelView<ExpressBasketCheckoutModel>
{
    readonly Label _upgradeCostText = Plain("", Letters.Figures(48));
    readonly ToggleViewModel _upgrade, _useDeliveryAsBilling;
    readonly DropdownViewModel _deliveryCountries = new(isFilter: true), _billingCountries = new(isFilter: true);
    readonly Layer _billing = new();
    readonly DeliveryOptionContainerViewModel _deliveryOptions = new() { Template = static () => new() };

    public ExpressBasketCheckoutViewModel()
    {
        _upgradeCostText.Wrap = false;
        _upgrade = ListRow(
                Icon("magnet-straight", 48, Palette.Quiet), Text("basket.cases", Letters.Bold(38)).Grow(), _upgradeCostText,
                Switch().Named("Cases").Out(out var cases))
            .Tall(104).With(new ToggleViewModel { Toggle = cases });
        _useDeliveryAsBilling = new Row { Spacing = 22, Padding = new Insets(28, 0), Alignment = new Vector2(1, 0.5f) }.Tall(68)
            .Children(Text("basket.sameCountry", Letters.Condensed(36)), Switch().Named("Same country").Out(out var same))
            .With(new ToggleViewModel { Toggle = same });
        this.And(new Column { Spacing = 12 }).Children(
            _upgrade,
            new Row { Spacing = 24 }.Tall(138).Children(_deliveryCountries.Wide(496), _billingCountries.And(_billing).Wide(496)),
            _useDeliveryAsBilling,
            _deliveryOptions.And(new Column { Spacing = 12 }));
    }

    protected override void Show(ExpressBasketCheckoutModel model)
    {
        _upgrade.Object.Active = model.UpgradeToggleModel != null;
        _upgrade.Model = model.UpgradeToggleModel;
        _upgradeCostText.Text = model.UpgradeCost ?? "";
        _useDeliveryAsBilling.Model = model.UseDeliveryAsBillingToggleModel;
        _deliveryCountries.Model = model.DeliveryCountriesDropdownModel;
        _billingCountries.Model = model.BillingCountriesDropdownModel;
        (_billing.Interactable, _billing.Alpha) = (model.ShowBillingCountries, model.ShowBillingCountries ? 1 : 0.6f);
        _deliveryOptions.Model = model.DeliveryOptions;
    }
}
