/*
 * Reduces an order of the printing service to what its row needs: an id, a date, one of three
 * states and an optional action for a press.
 */
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.Ui.Lists;
using Order = Fieldmark.Client.PlayerState.Printing.OrderStatus;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>All that a player wants to know of an order's state.</summary>
public enum OrderStatus
{
    Processing = 0,
    Complete = 1,
    Failed = 2,
}

/// <summary>An order in one line.</summary>
public sealed record OrderStatusItemModel(string OrderId, DateTime OrderDate, OrderStatus OrderStatus)
{
    public OrderStatusItemModel(Order order) : this(order.OrderID ?? "", order.CreatedAt, OrderStateToOrderStatus(order.State)) { }

    public Action? OnOrderPressed { get; init; }

    /// <summary>
    /// Whatever is neither Completed nor Failed counts as under way, so an order in the state
    /// Created shows as Processing.
    /// </summary>
    public static OrderStatus OrderStateToOrderStatus(OrderState state) => state switch
    {
        OrderState.Completed => OrderStatus.Complete,
        OrderState.Failed => OrderStatus.Failed,
        _ => OrderStatus.Processing,
    };
}

public sealed class OrderStatusItemContainerModel : BaseLargeCapacityContainerModel<OrderStatusItemModel>;
