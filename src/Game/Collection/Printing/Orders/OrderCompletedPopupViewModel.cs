/*
 * Shows whether an order succeeded, with title, text, icon and colour chosen together in Show. The
 * constructor builds the popup once around these empty parts, and its OK button carries the
 * navigation.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>How an order has ended.</summary>
/// <param name="IsTest">Nothing is charged, printed or sent.</param>
public sealed record OrderCompletedPopupModel(bool Success, bool IsTest);

/// <summary>Tells how an order has ended.</summary>
public sealed class OrderCompletedPopupViewModel : ModelView<OrderCompletedPopupModel>
{
    readonly Label _title = Text("", Letters.Dela(60)), _description = Text("", Letters.Condensed(44, Palette.Quiet));
    readonly Shape _icon = Icon("package", 120, Palette.Ink);
    readonly Box _disc = new() { Radius = 100 };

    public OrderCompletedPopupViewModel()
    {
        // The disc takes up the first 200 of the width, and the text starts at 236, which leaves a
        // gap of 36.
        var popup = new Popup(_title, 560,
            new SceneObject("Result",
                _disc.Centred(200, 200, 0, 0.5f, 100, -8).Children(_icon.Centred(120, 120)),
                _description.Fill(new Insets(236, 0, 0, 16))).Grow(),
            Button("common.ok").And(new NavigationButton()).Tall(116));
        // With the corner button hidden, OK is the one button left in the popup.
        popup.CloseButton.Hidden();
        this.Children(popup);
    }

    protected override void Show(OrderCompletedPopupModel model)
    {
        _title.LocText = model.Success ? "orders.successTitle" : "orders.failureTitle";
        // Failure is checked first, so a failed test order reads orders.failure, and only a
        // success tells test from real.
        _description.LocText = !model.Success ? "orders.failure" : model.IsTest ? "orders.testSuccess" : "orders.success";
        _disc.Colour = model.Success ? Palette.Go : Palette.Error;
        _icon.Path = Art.Icons.Path(model.Success ? "package" : "warning");
    }
}
