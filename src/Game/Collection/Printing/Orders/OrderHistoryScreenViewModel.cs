using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>All orders, the newest first.</summary>
public sealed record OrderHistoryScreenModel(OrderStatusItemContainerModel OrderStatusItemContainerModel);

/// <summary>The list of the player's orders.</summary>
public sealed class OrderHistoryScreenViewModel : ModelView<OrderHistoryScreenModel>
{
    /// <summary>The list is as high as its orders, within these limits. Without any there is room for the sentence that says so.</summary>
    const float LeastHeight = 260, MostHeight = 1010, Spacing = 12;

    readonly Label _noOrders = Text("orders.none", Letters.Condensed(44, Palette.Quiet), TextAlign.Centre);

    readonly OrderStatusItemContainerViewModel _orders = new()
    {
        Template = static () => new(),
        PrefabSize = OrderStatusItemViewModel.Height,
        Spacing = Spacing,
    };

    public OrderHistoryScreenViewModel() => this.Children(
        Popup("print.orders", _orders.And(new Mask { Radius = 24 }).Tall(LeastHeight).Children(_noOrders.Fill(40))).Closable());

    // The server says nothing to a player without orders, so only a silence tells that there are none.
    protected override void Awake()
    {
        var fade = _noOrders.Object.With(new Layer { Alpha = 0 });
        new Glide(this, shown => fade.Alpha = shown).To(1, 0.25f, delay: 0.4f).RunOn();
    }

    protected override void Show(OrderHistoryScreenModel model)
    {
        var count = model.OrderStatusItemContainerModel.Models.Count;
        _orders.Model = model.OrderStatusItemContainerModel;
        _orders.Tall(count == 0 ? LeastHeight : Math.Min(count * (OrderStatusItemViewModel.Height + Spacing) - Spacing, MostHeight));
        _noOrders.Object.Active = count == 0;
    }
}
