/*
 * Shows the chosen way of delivery and, below it, an icon with two texts for the state of the
 * order. It has no buttons: the screen around it holds them and reads the callbacks of the same
 * model.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Printing;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>How the order travels, and what it is waiting for.</summary>
public sealed class ExpressBasketConfirmViewModel : ModelView<ExpressBasketConfirmModel>
{
    readonly Label _shippingText = Plain("", Letters.Bold(38));
    readonly Label _stateTitle = Text("", Letters.Dela(52), TextAlign.Centre);
    readonly Label _stateText = Text("", Letters.Condensed(40, Palette.Quiet), TextAlign.Centre);
    readonly Shape _stateIcon = Icon("globe", 140);

    /// <summary>
    /// The parts of the state are placed by hand: the title ends at 236 + 70 = 306, the text at 316
    /// + 140 = 456 of 460. The text is 800 wide with 108 on either side, which makes the 1016 of
    /// the title.
    /// </summary>
    public ExpressBasketConfirmViewModel()
    {
        _stateText.VerticalAlign = 0;
        this.And(new Column { Spacing = 12 }).Children(
            ListRow(Icon("truck", 48, Palette.Quiet), _shippingText.Grow()).Tall(104),
            new SceneObject("State",
                _stateIcon.Centred(140, 140, 0.5f, 0, 0, 140),
                _stateTitle.At(0, 236, 1016, 70),
                _stateText.At(108, 316, 800, 140)).Tall(460));
    }

    protected override void Show(ExpressBasketConfirmModel model)
    {
        // A state other than Approved or Confirmed is shown as created. The topic becomes part of
        // the text keys, so Approved reads basket.approved.title and basket.approved.text, and a
        // new topic needs both.
        var (topic, icon, colour) = model.State switch
        {
            OrderState.Approved => ("approved", "check-circle", Palette.Go),
            OrderState.Confirmed => ("confirmed", "hourglass-simple-medium", Palette.Lamp),
            _ => ("created", "globe", Palette.Lamp),
        };
        _shippingText.Text = model.SelectedShippingOption?.Description ?? "";
        (_stateIcon.Path, _stateIcon.Colour) = (Art.Icons.Path(icon), colour);
        (_stateTitle.LocText, _stateText.LocText) = ($"basket.{topic}.title", $"basket.{topic}.text");
    }
}
