using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>What the player chooses before he orders.</summary>
public sealed record ExpressBasketCheckoutModel
{
    /// <summary>None when the server offers no cases for this basket.</summary>
    public ToggleModel? UpgradeToggleModel { get; init; }

    public required ToggleModel UseDeliveryAsBillingToggleModel { get; init; }

    public required DropdownModel DeliveryCountriesDropdownModel { get; init; }

    public required DropdownModel BillingCountriesDropdownModel { get; init; }

    public bool ShowBillingCountries { get; init; }

    public required ToggleContainerModel DeliveryOptionsToggleContainerModel { get; init; }

    /// <summary>Priced, large enough, and with somewhere to go.</summary>
    public bool IsValid { get; init; }

    public Action? OnCheckoutPressed { get; init; }
}
