/*
 * Draws one order as a row with an icon, its id, its date and its state. The constructor builds
 * the layout, and Show fills it anew for each model. Text, icon and colour of a state come from
 * the table Statuses, so the three can't drift apart. The container type at the end ties these
 * rows to their models for the list.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>Row: how orders of this status are marked.</summary>
public sealed record OrderStatusMapping(OrderStatus OrderStatus, LocalizedString LocString, string Icon, SKColor Colour);

/// <summary>An order's id and date, and whether it is under way, complete or has failed.</summary>
public sealed class OrderStatusItemViewModel : ModelView<OrderStatusItemModel>
{
    /// <summary>
    /// The screen reckons the height of its list with this too: seven rows with gaps of 12 take 7 ×
    /// 136 − 12 = 940, while eight would take 1076 and are held at its limit of 1010.
    /// </summary>
    public const float Height = 124;

    /// <summary>
    /// Needs a row for each value of OrderStatus: Show uses what it finds without a check for null.
    /// </summary>
    static readonly OrderStatusMapping[] Statuses =
    [
        new(OrderStatus.Processing, "orders.processing", "hourglass-simple-medium", Palette.Lamp),
        new(OrderStatus.Complete, "orders.complete", "check-circle", Palette.Go),
        new(OrderStatus.Failed, "orders.failed", "x-circle", Palette.Error),
    ];

    readonly Button _button = new();
    readonly Shape _icon = Icon("check-circle", 56), _caret = Icon("caret-right", 36, Palette.Line);
    readonly Label _orderIdText = Plain("", Letters.Bold(40)), _dateText = Text("", Letters.Condensed(32, Palette.Quiet));
    readonly Label _statusText = Text("", Letters.Figures(46));

    public OrderStatusItemViewModel()
    {
        _orderIdText.Wrap = _statusText.Wrap = false;
        // Looks up the model at the press, so a row that was given another model opens that one's
        // order.
        _button.Clicked += () => Model?.OnOrderPressed?.Invoke();
        this.And(new Box { Colour = Palette.Ink, Radius = 24 }).And(_button).And(new ButtonAudio()).And(new PressLook { Pressed = 0.98f })
            .Tall(Height).Children(
                _icon.At(28, 34, 56, 56),
                _orderIdText.At(110, 16, 400, 50),
                _dateText.At(110, 68, 400, 40),
                new Row { Spacing = 20, Alignment = new Vector2(1, 0.5f) }.Fill(new Insets(510, 0, 28, 0)).Children(_statusText, _caret));
    }

    protected override void Show(OrderStatusItemModel model)
    {
        var row = Array.Find(Statuses, row => row.OrderStatus == model.OrderStatus)!;
        _orderIdText.Text = model.OrderId;
        _dateText.LocText = new("orders.date", model.OrderDate);
        (_statusText.LocText, _icon.Path) = (row.LocString, Art.Icons.Path(row.Icon));
        _statusText.Colour = _icon.Colour = row.Colour;
        // A row without an action can't be pressed, and hides its caret to show it.
        _button.Interactable = _caret.Object.Active = model.OnOrderPressed != null;
    }
}

public sealed class OrderStatusItemContainerViewModel
    : BaseLargeCapacityContainerViewModel<OrderStatusItemViewModel, OrderStatusItemContainerModel, OrderStatusItemModel>;
