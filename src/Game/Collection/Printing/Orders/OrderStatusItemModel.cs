using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>An order in one line.</summary>
public sealed record OrderStatusItemModel(string OrderId, DateTime OrderDate, OrderState State)
{
    public OrderStatusItemModel(OrderStatus order) : this(order.OrderID ?? "", order.CreatedAt, order.State) { }

    public Action? OnOrderPressed { get; init; }
}

public sealed class OrderStatusItemContainerModel : BaseLargeCapacityContainerModel<OrderStatusItemModel>;
