using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>An order's id and date, and whether it is under way, complete or has failed.</summary>
public sealed class OrderStatusItemViewModel : ModelView<OrderStatusItemModel>
{
    public const float Height = 124;

    readonly Button _button = new();
    readonly Shape _icon = Icon("check-circle", 56), _caret = Icon("caret-right", 36, Palette.Line);
    readonly Label _orderIdText = Plain("", Letters.Bold(40)), _dateText = Text("", Letters.Condensed(32, Palette.Quiet));
    readonly Label _statusText = Text("", Letters.Figures(46));

    public OrderStatusItemViewModel()
    {
        _orderIdText.Wrap = _statusText.Wrap = false;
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
        var (status, icon, colour) = model.State switch
        {
            OrderState.Completed => ("orders.complete", "check-circle", Palette.Go),
            OrderState.Failed => ("orders.failed", "x-circle", Palette.Error),
            _ => ("orders.processing", "hourglass-simple-medium", Palette.Lamp),
        };
        _orderIdText.Text = model.OrderId;
        _dateText.LocText = new("orders.date", model.OrderDate);
        (_statusText.LocText, _icon.Path) = (status, Art.Icons.Path(icon));
        _statusText.Colour = _icon.Colour = colour;
        _button.Interactable = _caret.Object.Active = model.OnOrderPressed != null;
    }
}

public sealed class OrderStatusItemContainerViewModel
    : BaseLargeCapacityContainerViewModel<OrderStatusItemViewModel, OrderStatusItemContainerModel, OrderStatusItemModel>;
