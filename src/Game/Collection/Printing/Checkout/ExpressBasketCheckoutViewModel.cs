/*
 * Lays out the choices of an estimated basket and fills them from the model. The constructor
 * builds the rows once: the switch for cases, the two country dropdowns, the same-country switch
 * and the list of delivery options. Show then hands each part of the model to the view of its row,
 * so a change by the player goes out through the callbacks in those parts. IsValid and
 * OnCheckoutPressed are not read here, because the screen around it holds the checkout button.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>Cases, countries and delivery, one below the other.</summary>
public sealed class ExpressBasketCheckoutViewModel : ModelView<ExpressBasketCheckoutModel>
{
    readonly ToggleViewModel _upgrade, _useDeliveryAsBilling;
    readonly DropdownViewModel _deliveryCountries = new(isFilter: true), _billingCountries = new(isFilter: true);
    /// <summary>
    /// Dims and blocks the billing dropdown while it keeps its place beside the delivery one.
    /// </summary>
    readonly Layer _billing = new();
    readonly ToggleContainerViewModel _deliveryOptions;

    public ExpressBasketCheckoutViewModel()
    {
        var upgradeCost = Plain("", Letters.Figures(48));
        upgradeCost.Wrap = false;
        _upgrade = ListRow(
                Icon("magnet-straight", 48, Palette.Quiet), Text("basket.cases", Letters.Bold(38)).Grow(), upgradeCost,
                Switch().Named("Cases").Out(out var cases))
            .Tall(104).With(new ToggleViewModel { Toggle = cases, CostText = upgradeCost });
        _useDeliveryAsBilling = new Row { Spacing = 22, Padding = new Insets(28, 0), Alignment = new Vector2(1, 0.5f) }.Tall(68)
            .Children(Text("basket.sameCountry", Letters.Condensed(36)), Switch().Named("Same country").Out(out var same))
            .With(new ToggleViewModel { Toggle = same });
        // The template runs for one option at a time but captures this one group, so that choosing
        // an option releases the one before.
        var ways = new ToggleGroup();
        _deliveryOptions = new() { Template = () => DeliveryOption(ways) };
        this.And(new Column { Spacing = 12 }).Children(
            _upgrade,
            new Row { Spacing = 24 }.Tall(138).Children(_deliveryCountries.Wide(496), _billingCountries.And(_billing).Wide(496)),
            _useDeliveryAsBilling,
            _deliveryOptions.And(new Column { Spacing = 12 }));
    }

    protected override void Show(ExpressBasketCheckoutModel model)
    {
        // Null means no offer: the row is switched off, and does not stay behind without a price.
        _upgrade.Object.Active = model.UpgradeToggleModel != null;
        _upgrade.Model = model.UpgradeToggleModel;
        _useDeliveryAsBilling.Model = model.UseDeliveryAsBillingToggleModel;
        _deliveryCountries.Model = model.DeliveryCountriesDropdownModel;
        _billingCountries.Model = model.BillingCountriesDropdownModel;
        (_billing.Interactable, _billing.Alpha) = (model.ShowBillingCountries, model.ShowBillingCountries ? 1 : 0.6f);
        _deliveryOptions.Model = model.DeliveryOptionsToggleContainerModel;
    }

    /// <summary>A way to deliver, with its price. The chosen one is chalk, and can only be left for another.</summary>
    static ToggleViewModel DeliveryOption(ToggleGroup ways)
    {
        var (description, cost) = (Plain("", Letters.Bold(40)), Plain("", Letters.Figures(48), TextAlign.Right));
        var (ground, toggle) = (Panel(24), new Toggle { Group = ways });
        SceneObject dot = new Box { Colour = Palette.Lamp, Radius = 14 }.Centred(28, 28).Hidden();
        description.Wrap = false;
        // Dot and text colours change here, while the ground gets its two colours through the
        // ToggleViewModel below. The two must agree, or chalk text would stand on chalk.
        toggle.Shown += isChosen =>
        {
            dot.Active = isChosen;
            description.Colour = cost.Colour = isChosen ? Palette.Ink : Palette.Chalk;
        };
        // The circle is 56 high in a row of 104, so 24 above it centres it. It ends at 28 + 56 =
        // 84, the description starts at 108 and leaves 220 on the right for the cost.
        return toggle.And(ground).And(new ButtonAudio()).And(new PressLook { Pressed = 0.98f }).Tall(104)
            .Children(
                new Box { Colour = Palette.Ink, Radius = 28 }.At(28, 24, 56, 56).Children(dot),
                description.Fill(new Insets(108, 0, 220, 0)),
                cost.Fill(new Insets(30, 0)))
            .With(new ToggleViewModel
            {
                Toggle = toggle, LabelText = description, CostText = cost,
                Coloured = ground, UnselectedColour = Palette.Panel, SelectedColour = Palette.Chalk,
            });
    }
}
