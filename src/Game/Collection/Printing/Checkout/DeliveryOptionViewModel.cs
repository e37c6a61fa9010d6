/*
 * Lets the player choose between ways of delivery, each a row with description and price. A row
 * keeps no choice of its own: Show draws what the model says is selected, and a press only calls
 * the model's OnPressed, so the mark moves when new models arrive. The container types tie the
 * rows to their list.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>One of the ways in which the order could travel.</summary>
public sealed record DeliveryOptionModel(ShippingOption Option, bool Selected, Action? OnPressed = null);

public sealed class DeliveryOptionContainerModel : BaseContainerModel<DeliveryOptionModel>;

/// <summary>A way to deliver, with its price. The chosen one is chalk, and can only be left for another.</summary>
public sealed class DeliveryOptionViewModel : ModelView<DeliveryOptionModel>
{
    readonly Button _button = new();
    readonly Box _ground = Panel(24);
    readonly SceneObject _dot = new Box { Colour = Palette.Lamp, Radius = 14 }.Centred(28, 28);
    readonly Label _description = Plain("", Letters.Bold(40)), _cost = Plain("", Letters.Figures(48), TextAlign.Right);

    public DeliveryOptionViewModel()
    {
        _description.Wrap = false;
        // Subscribed once and reads Model at the press, so a reused row acts for the model it
        // shows now. Without an OnPressed the press does nothing.
        _button.Clicked += () => Model?.OnPressed?.Invoke();
        this.And(_ground).And(_button).And(new ButtonAudio()).And(new PressLook { Pressed = 0.98f }).Tall(104).Children(
            new Box { Colour = Palette.Ink, Radius = 28 }.At(28, 24, 56, 56).Children(_dot),
            _description.Fill(new Insets(108, 0, 220, 0)),
            _cost.Fill(new Insets(30, 0)));
    }

    protected override void Show(DeliveryOptionModel model)
    {
        (_description.Text, _cost.Text) = (model.Option.Description, model.Option.Cost);
        // Ground and text swap chalk for dark colours together, so that the text stays readable on
        // either.
        _ground.Colour = model.Selected ? Palette.Chalk : Palette.Panel;
        _description.Colour = _cost.Colour = model.Selected ? Palette.Ink : Palette.Chalk;
        _dot.Active = model.Selected;
        _button.Interactable = !model.Selected;
    }
}

public sealed class DeliveryOptionContainerViewModel
    : BaseContainerViewModel<DeliveryOptionViewModel, DeliveryOptionContainerModel, DeliveryOptionModel>;
