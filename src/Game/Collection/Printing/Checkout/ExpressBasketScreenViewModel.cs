/*
 * Builds the basket screen: a scrolling column of cards, accessories and choices or state, over a
 * fixed foot with the totals and buttons. The constructor makes the views for both the estimate
 * and the order, and Show switches between them by which of the two inner models is set. Awake
 * connects the buttons once, and their handlers look up the callback in the current model. The
 * loader sets exactly one of the inner models, and the layout relies on that, since the buttons of
 * both share one place.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>The print basket. Cards and sum stay where they are; what lies between them changes when the basket becomes an order.</summary>
public sealed class ExpressBasketScreenViewModel : ModelView<ExpressBasketScreenModel>
{
    /// <summary>So that a fifth card peeps in, and shows that the row goes on.</summary>
    const float CardWidth = 214;

    /// <summary>
    /// The scrolling part fills what lies between Top and Foot, so a taller totals view makes it
    /// shorter by as much.
    /// </summary>
    const float Top = 144, Foot = Stage.Height - BasketTotalsViewModel.Height;
    /// <summary>
    /// Measured from the top of the totals view, whose children the buttons are, and not from the
    /// stage.
    /// </summary>
    const float ButtonTop = BasketTotalsViewModel.ButtonTop;

    readonly ExpressBasketCheckoutViewModel _checkout = new();
    readonly ExpressBasketConfirmViewModel _confirm = new();
    readonly BasketTotalsViewModel _totals = new();
    readonly AccessoryItemContainerViewModel _accessories = new() { Template = static () => new() };
    readonly Button _checkoutButton = Button("basket.checkOut", textSize: 56), _confirmButton = Button("basket.pay", textSize: 56);
    readonly Button _cancelButton = Button("common.cancel", ButtonLook.Raised);

    readonly LargeCapacityCardCollectionCardContainerViewModel _cards = new()
    {
        Template = static () => new CardCollectionCardViewModel(CardWidth),
        DirectionType = LargeCapacityContainerDirectionType.Horizontal,
        PrefabSize = CardWidth,
        Padding = 10,
        MinPoolSize = 6,
    };

    public ExpressBasketScreenViewModel()
    {
        // The list reaches 10 beyond the column on both sides, as much as its own Padding.
        var cards = new SceneObject("Cards", _cards.Fill(new Insets(-10, 0))).Tall(CardCollectionCardViewModel.HeightOf(CardWidth) + 12);
        var content = new Column { Spacing = 12, Padding = new Insets(32, 24) }.Children(
            cards, _accessories.And(new Row { Spacing = 12 }).Tall(96), _checkout, _confirm);
        // Checkout spans 40 to 1040. Cancel covers 40 to 400 and pay 424 to 1040 in the same
        // strip, so the two sets must never be active together.
        this.Blocking().Children(Dialog("print.drawer", out var back,
            Scrolling(content).At(0, Top, Stage.Width, Foot - Top),
            _totals.At(0, Foot, Stage.Width, BasketTotalsViewModel.Height).Children(
                _checkoutButton.At(40, ButtonTop, 1000, 132),
                _cancelButton.At(40, ButtonTop, 360, 132),
                _confirmButton.At(424, ButtonTop, 616, 132))));
        back.And(new NavigationButton());
    }

    protected override void Awake()
    {
        // The model is read at the moment of the click, so a handler follows each new model
        // without being connected again. Without a model or callback the click does nothing.
        _checkoutButton.Clicked += () => Model?.ExpressBasketCheckoutModel?.OnCheckoutPressed?.Invoke();
        _confirmButton.Clicked += () => Model?.ExpressBasketConfirmModel?.OnConfirmPressed?.Invoke();
        _cancelButton.Clicked += () => Model?.ExpressBasketConfirmModel?.OnCancelPressed?.Invoke();
    }

    protected override void Show(ExpressBasketScreenModel model)
    {
        var (checkout, confirm) = (model.ExpressBasketCheckoutModel, model.ExpressBasketConfirmModel);
        _cards.Model = model.CardCollectionCardContainerModel;
        _accessories.Model = model.AccessoryItemContainerModel;
        _totals.Model = model.Totals;
        (_checkout.Model, _confirm.Model) = (checkout, confirm);
        // View and button go on and off together; an order hides the whole checkout half, an
        // estimate the confirm half.
        _checkout.Object.Active = _checkoutButton.Object.Active = checkout != null;
        _confirm.Object.Active = _confirmButton.Object.Active = _cancelButton.Object.Active = confirm != null;
        _checkoutButton.Interactable = checkout?.IsValid == true;
        // Paying waits for Approved. Cancelling is possible up to Confirmed, after which neither
        // button answers.
        _confirmButton.Interactable = confirm?.State == OrderState.Approved;
        _cancelButton.Interactable = confirm?.State != OrderState.Confirmed;
    }
}
