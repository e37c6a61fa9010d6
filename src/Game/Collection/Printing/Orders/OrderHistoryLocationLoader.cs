/*
 * Turns each order history that the printing service sends into a new screen model, so the list
 * follows the orders as they change. Initialise has to hand over the service before CreateModel
 * uses it. ItemOf makes the row for one order, with a press that opens that order's dialog.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState.Printing;
using Order = Fieldmark.Client.PlayerState.Printing.OrderStatus;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>Follows the player's orders, and leads to each.</summary>
public sealed class OrderHistoryLocationLoader : BaseScreenLocationLoader<OrderHistoryScreenViewModel, OrderHistoryScreenModel>
{
    ICardPrintingService _printing = null!;

    public static SceneObject Build() => new OrderHistoryLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene("Orders");

    void Initialise(ICardPrintingService printing) => _printing = printing;

    protected override Task<IObservable<OrderHistoryScreenModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(_printing.WatchOrderHistory().Select(orders => new OrderHistoryScreenModel(new() { Models = [.. orders.Select(ItemOf)] })));

    /// <summary>
    /// The initialiser runs after the constructor and replaces the date taken from the order with
    /// its local time. The id is escaped because it becomes part of a route.
    /// </summary>
    OrderStatusItemModel ItemOf(Order order) => new(order)
    {
        OrderDate = Runtime.TimeProvider.ToLocalTime(order.CreatedAt),
        OnOrderPressed = () => OpenDialog(CollectionRoutes.Order + Uri.EscapeDataString(order.OrderID!)),
    };
}
