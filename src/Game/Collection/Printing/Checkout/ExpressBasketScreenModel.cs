using Fieldmark.Client.Ui.Collection;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>The basket: with its choices while it is an estimate, or fixed once it is an order.</summary>
public sealed record ExpressBasketScreenModel(
    LargeCapacityCardCollectionCardContainerModel CardCollectionCardContainerModel,
    AccessoryItemContainerModel AccessoryItemContainerModel,
    BasketTotalsModel Totals)
{
    public ExpressBasketCheckoutModel? ExpressBasketCheckoutModel { get; init; }

    public ExpressBasketConfirmModel? ExpressBasketConfirmModel { get; init; }
}
