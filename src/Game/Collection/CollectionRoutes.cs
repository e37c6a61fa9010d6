/*
 * Keeps the dialog addresses in one place for registering and opening alike; Order ends in a slash
 * because CollectionModule appends the ":OrderId" parameter to it.
 */
namespace Fieldmark.Game.Collection;

/// <summary>The addresses of the dialogs around the cards page.</summary>
static class CollectionRoutes
{
    public const string
        Filter = "/frontend/cards/filter",
        ViewCard = "/frontend/cards/view",
        ReleaseCard = "/frontend/cards/release",
        TransferCard = "/frontend/cards/transfer",
        Basket = "/frontend/express-basket",
        OrderHistory = "/frontend/order-history",
        Order = "/frontend/order/",
        OrderComplete = "/frontend/cards/print/order-complete";
}
