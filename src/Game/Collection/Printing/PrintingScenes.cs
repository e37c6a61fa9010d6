/*
 * Builds test scenes for the steps of a print order: basket, confirmation, terms, order list,
 * order details and result. Each scene fills a view model with sample values by hand, where the
 * game would use a loader, and passes it to Over. Contents gives the basket and the confirmation
 * the same cards, accessories and prices, and Order is the sample that the list and the details
 * share.
 */
using System.Reactive.Linq;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Collection.Printing.Checkout;
using Fieldmark.Game.Collection.Printing.Orders;
using static Fieldmark.Client.PlayerState.Printing.CardPrintingAccessoryType;
using static Fieldmark.Game.Collection.CardExamples;

namespace Fieldmark.Game.Collection.Printing;

/// <summary>The way from a basket to an order, to look at and to press.</summary>
static class PrintingScenes
{
    static readonly ShippingOption Letter = new("letter", "Letter, 8 to 12 days", "€1.90");
    static readonly ShippingOption Parcel = new("parcel", "Parcel, 3 to 5 days, tracked", "€6.40");
    /// <summary>
    /// The enum is written with its namespace because Fieldmark.Client.PlayerState.Printing, which
    /// is imported too, has an OrderStatus of its own. There is no action here; the list scene adds
    /// one.
    /// </summary>
    static readonly OrderStatusItemModel Order = new("FM-20418", new DateTime(2026, 9, 24), Orders.OrderStatus.Processing);

    [TestScene("print-basket")]
    static SceneObject Basket() => Over(new ExpressBasketScreenViewModel
    {
        Model = Contents(CardCollectionCardMode.Remove, null, new("basket.minimum", "€9.00")) with
        {
            ExpressBasketCheckoutModel = new()
            {
                UpgradeToggleModel = new() { Cost = "€12.00" },
                UseDeliveryAsBillingToggleModel = new(),
                DeliveryCountriesDropdownModel = new("Send to", ["", "Portugal"], 1),
                BillingCountriesDropdownModel = new("Bill to", ["", "Portugal"], 1),
                DeliveryOptionsToggleContainerModel = new([Way(Letter, isChosen: true), Way(Parcel, isChosen: false)]),
            },
        },
    });

    /// <summary>
    /// Sets the confirm model where the basket scene sets the checkout model, shows the cards in
    /// View mode and has an amount of tax.
    /// </summary>
    [TestScene("print-confirm")]
    static SceneObject Confirm() => Over(new ExpressBasketScreenViewModel
    {
        Model = Contents(CardCollectionCardMode.View, "€4.41", "errors.card_not_printable.description") with
        {
            ExpressBasketConfirmModel = new(OrderState.Created, Letter),
        },
    });

    [TestScene("print-terms")]
    static SceneObject Terms() => Over(new CardPrintingOrderTermsConditionsPopupViewModel { Model = new(() => { }) });

    [TestScene("print-orders")]
    static SceneObject History()
    {
        // The values come in the order of their numbers and are then reversed, so the rows read
        // Failed, Complete, Processing. The empty action makes the rows pressable.
        var orders = Enum.GetValues<Orders.OrderStatus>().Select(status => Order with { OrderStatus = status, OnOrderPressed = () => { } });
        return Over(new OrderHistoryScreenViewModel { Model = new(new() { Models = [.. orders.Reverse()] }) });
    }

    /// <summary>
    /// The copies add up to the count that is passed beside them: 2 + 1 + 22 = 25.
    /// </summary>
    [TestScene("print-order")]
    static SceneObject Details() => Over(new OrderDetailsPopupViewModel
    {
        Model = new(Order, new() { Models = [new("Ama Quillard", 2), new("Tobi Marrash", 1), new("Dario Venn", 22)] }, 25, "€128.35"),
    });

    [TestScene("print-result")]
    static SceneObject Result() => Over(new OrderCompletedPopupViewModel { Model = new(Success: true, IsTest: true) });

    /// <summary>
    /// Observable.Return sends its value once and completes, so the model never changes the choice
    /// by itself.
    /// </summary>
    static ToggleModel Way(ShippingOption option, bool isChosen) =>
        new() { Label = option.Description, Cost = option.Cost, Value = Observable.Return(isChosen) };

    /// <summary>
    /// The copies run 1, 2, 1, 2, 1, which makes 7, as many as the sleeves. The prices add up as
    /// well: 26.45 and 1.90, the cost of Letter, give 28.35. A tax is passed on without changing
    /// that sum, so adjust these numbers together.
    /// </summary>
    static ExpressBasketScreenModel Contents(CardCollectionCardMode mode, string? tax, LocTextData problem) => new(
        new([.. Enumerable.Range(0, 5).Select(i => new CardCollectionCardModel(Card, mode, 1 + i % 2))]),
        new() { Models = [new(PennySleeve, 7), new(FieldmarkBox, 1)] },
        new(7, false, "€26.45", tax, "€1.90", "€28.35") { Problem = problem, IsTest = true });
}
