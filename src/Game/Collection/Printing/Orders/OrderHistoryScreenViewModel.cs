using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>All orders, the newest first.</summary>
public sealed record OrderHistoryScreenModel(OrderStatusItemContainerModel OrderStatusItemContainerModel);

/// <summary>The list of the player's orders.</summary>
public sealed class OrderHistoryScreenViewModel : ModelView<OrderHistoryScreenModel>
{
    readonly Label _noOrders = Text("orders.none", Letters.Condensed(44, Palette.Quiet), TextAlign.Centre);

    readonly OrderStatusItemContainerViewModel _orders = new()
    {
        Template = static () => new(),
        PrefabSize = OrderStatusItemViewModel.Height,
        Spacing = 12,
    };

    public OrderHistoryScreenViewModel()
    {
        var popup = Popup("print.orders", _orders.And(new Mask { Radius = 24 }).Tall(600).Children(_noOrders.Fill(80)));
        popup.CloseButton.And(new NavigationButton());
        this.Children(popup);
    }

    // The server says nothing to a player without orders, so only a silence tells that there are none.
    protected override void Awake()
    {
        var fade = _noOrders.Object.With(new Layer { Alpha = 0 });
        _ = new Glide(this, shown => fade.Alpha = shown).To(1, 0.25f, delay: 0.4f);
    }

    protected override void Show(OrderHistoryScreenModel model)
    {
        _orders.Model = model.OrderStatusItemContainerModel;
        _noOrders.Object.Active = model.OrderStatusItemContainerModel.Models.Count == 0;
    }
}
