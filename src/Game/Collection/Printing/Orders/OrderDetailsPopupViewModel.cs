/*
 * Shows an order's state, its cards, the number of copies and the amount, with a button for
 * support. The constructor stacks the parts in a closable popup, and Show fills them anew for each
 * model and fits the list to its number of lines.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>One order with its cards.</summary>
public sealed record OrderDetailsPopupModel(
    OrderStatusItemModel OrderStatusItemModel, OrderCardInfoContainerModel OrderCardInfoContainerModel, int TotalCount, string OrderValue)
{
    public Action? OnSupportPressed { get; init; }
}

/// <summary>What was ordered, for how much, and the way to the help desk.</summary>
public sealed class OrderDetailsPopupViewModel : ModelView<OrderDetailsPopupModel>
{
    /// <summary>Half a line shows that the list goes on.</summary>
    const float MostLines = 8.5f;

    readonly OrderStatusItemViewModel _status = new();
    readonly OrderCardInfoContainerViewModel _cards = new() { Template = static () => new(), PrefabSize = OrderCardInfoViewModel.Height };
    readonly Label _totalCountText = Text("", Letters.Dela(46)), _orderValueText = Plain("", Letters.Dela(64), TextAlign.Right);
    readonly Button _supportButton = Button("orders.ask", ButtonLook.RaisedOnPanel, 42, "lifebuoy");

    public OrderDetailsPopupViewModel()
    {
        this.Children(Popup("orders.title",
            _status,
            _cards.And(new Mask()),
            new SceneObject("Total", _totalCountText, _orderValueText).Tall(150),
            _supportButton.Tall(124)).Closable());
    }

    /// <summary>
    /// Connected once; the model is read at the click, so the callback belongs to the order as last
    /// shown.
    /// </summary>
    protected override void Awake() => _supportButton.Clicked += () => Model?.OnSupportPressed?.Invoke();

    protected override void Show(OrderDetailsPopupModel model)
    {
        _status.Model = model.OrderStatusItemModel;
        // The list grows with its lines up to 8.5 and scrolls beyond that: 3 cards give 3 × 76 =
        // 228, and 20 cards give 8.5 × 76 = 646.
        _cards.Tall(Math.Min(MostLines, model.OrderCardInfoContainerModel.Models.Count) * OrderCardInfoViewModel.Height);
        _cards.Model = model.OrderCardInfoContainerModel;
        _totalCountText.LocText = new("print.count", model.TotalCount);
        _orderValueText.Text = model.OrderValue;
    }
}
