using Fieldmark.Client.PlayerState.Printing;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>An order on its way through the browser to the player's last word.</summary>
public sealed record ExpressBasketConfirmModel(OrderState State, ShippingOption? SelectedShippingOption)
{
    public Action? OnConfirmPressed { get; init; }

    public Action? OnCancelPressed { get; init; }
}
