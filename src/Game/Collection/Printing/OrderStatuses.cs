/*
 * Translates between the messages of the printing server and the client's OrderStatus. Priced lays
 * the answer to an estimate over the basket that was asked for, and Of builds a status from a
 * watched order. Both go through WithShipping and Accessories, so estimates and orders sort their
 * options and count their extras alike. ToEstimateRequest and ToOrderRequest go the other way: the
 * first asks for prices, the second sends back the token that came with them.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Printing;
using Games.Corvane.TesselMobilePresentation.Printing.V1;
using static Fieldmark.Client.PlayerState.Printing.CardPrintingAccessoryType;
using OfferedShipping = Games.Corvane.TesselMobilePresentation.Printing.V1.ShippingOption;
using ShippingOption = Fieldmark.Client.PlayerState.Printing.ShippingOption;

namespace Fieldmark.Game.Collection.Printing;

/// <summary>Reads the server's estimates and orders, and writes the requests for them.</summary>
static class OrderStatuses
{
    /// <summary>What was asked for, with the prices that the server has answered.</summary>
    public static OrderStatus Priced(this OrderStatus asked, EstimateCostResponse answer, bool hasSliderBoxes) => asked
        .WithShipping(answer.ShippingOptions, answer.SelectedShippingOption) with
    {
        VerificationToken = answer.VerificationToken,
        CurrencyCode = answer.CurrencyCode,
        Accessories = Accessories(
            answer.MagBoxes, answer.FieldmarkBoxes, answer.PennySleeves, answer.TopLoaders, hasSliderBoxes ? answer.SliderBoxes : null),
        CanUpgradeToMagneticCases = answer.CanUpgradeToMagCases,
        UpgradeCost = answer.MagCaseUpgradeCost,
        ItemTotal = answer.ItemCost,
        PayableTotal = answer.AmountPayable,
        ValidationErrors = [.. answer.ValidationErrors.Select(error => error.ErrorCode)],
        TrackingTotal = answer.TrackingCost,
    };

    /// <param name="owned">Tells the cards of an order that names only its copies.</param>
    public static OrderStatus Of(
        string orderId, WatchOrderResponse order, IReadOnlyDictionary<string, CardInstance> owned, bool hasSliderBoxes)
    {
        // A state number that the client's enum does not know is read as Estimate.
        var state = Enum.IsDefined((OrderState)order.State) ? (OrderState)order.State : OrderState.Estimate;
        // An order may name its copies with their cards, or only by instance ID. In the second
        // case the cards are looked up among the owned ones, and a copy not found there is left
        // out of CardIds though its ID stays in CardInstanceIDs: three IDs with one not owned
        // count as two cards.
        var namesCards = order.CardInstances.Count > 0;
        var cardIds = namesCards
            ? order.CardInstances.Select(copy => copy.CardId)
            : order.CardInstanceIds.Where(owned.ContainsKey).Select(id => owned[id].CardId);
        // An ended order shows slider boxes by what it holds: two are shown even if hasSliderBoxes
        // is false, and none even if it is true. Before that the flag decides.
        var showsSliderBoxes = state is OrderState.Completed or OrderState.Failed ? order.SliderBoxes > 0 : hasSliderBoxes;
        // Copies are counted by card, so the IDs a, b, a become a with 2 and b with 1. The PayPal
        // order ID is passed on only in the state Created, and a missing date becomes
        // DateTime.MinValue.
        return new OrderStatus
        {
            OrderID = orderId,
            CreatedAt = order.CreatedAt?.ToDateTime() ?? DateTime.MinValue,
            State = state,
            PayPalOrderID = state == OrderState.Created ? order.PaypalOrderId : null,
            CurrencyCode = order.CurrencyCode,
            CardInstanceIDs = namesCards ? [.. order.CardInstances.Select(copy => copy.InstanceId)] : order.CardInstanceIds,
            CardIds = new(cardIds.CountBy(id => id).ToDictionary(), StringComparer.Ordinal),
            Accessories = Accessories(
                order.MagBoxes, order.FieldmarkBoxes, order.PennySleeves, order.TopLoaders, showsSliderBoxes ? order.SliderBoxes : null),
            ItemTotal = order.ItemCostExTax,
            TaxTotal = order.Tax,
            PayableTotal = order.AmountPayable,
            ValidationErrors = [],
            FailureReason = order.FailureReason?.ErrorCode,
            TrackingTotal = order.TrackingCost,
        }.WithShipping(order.ShippingOptions, order.SelectedShippingOption);
    }

    /// <summary>
    /// The wanted option comes as a parameter and is not taken from the status. A missing option or
    /// country is sent as an empty string and not as null.
    /// </summary>
    public static EstimateCostRequest ToEstimateRequest(this OrderStatus asked, string? shippingOption) => new()
    {
        CurrencyCode = asked.CurrencyCode,
        CardInstanceIds = { asked.CardInstanceIDs },
        UpgradeToMagCases = asked.UpgradeToMagneticCases,
        ShippingDetails = new()
        {
            ShippingCountryCode = asked.ShippingCountry ?? "",
            BillingCountryCode = asked.BillingCountry ?? "",
            SelectedShippingOption = shippingOption ?? "",
        },
    };

    /// <summary>
    /// Takes the token and the choices from the same estimate, so it has to be one that Priced has
    /// filled.
    /// </summary>
    public static CreateOrderRequest ToOrderRequest(this OrderStatus estimate) => new()
    {
        VerificationToken = estimate.VerificationToken,
        CurrencyCode = estimate.CurrencyCode,
        CardInstanceIds = { estimate.CardInstanceIDs },
        UpgradeToMagCases = estimate.UpgradeToMagneticCases,
        ShippingDetails = new()
        {
            ShippingCountryCode = estimate.ShippingCountry ?? "",
            BillingCountryCode = estimate.BillingCountry ?? "",
            SelectedShippingOption = estimate.SelectedShippingOption?.Id ?? "",
        },
    };

    static OrderStatus WithShipping(this OrderStatus status, IEnumerable<OfferedShipping> offered, string selected)
    {
        // Sorted by ID, so the options keep their places on the screen whatever order the server
        // sends them in.
        var options = offered.Select(way => new ShippingOption(way.Id, way.Description, way.Cost))
            .OrderBy(way => way.Id, StringComparer.Ordinal).ToArray();
        // If no offered option has the selected ID, nothing is selected, and the checkout does not
        // become valid.
        return status with { ShippingOptions = options, SelectedShippingOption = Array.Find(options, way => way.Id == selected) };
    }

    /// <summary>
    /// Sorted by the enum's values, which gives the accessories a fixed order. The first four are
    /// entered even at zero, while a null for slider boxes leaves their entry out altogether.
    /// </summary>
    static SortedDictionary<CardPrintingAccessoryType, int> Accessories(int cases, int boxes, int sleeves, int loaders, int? sliderBoxes)
    {
        var accessories = new SortedDictionary<CardPrintingAccessoryType, int>
        {
            [MagneticCase] = cases,
            [FieldmarkBox] = boxes,
            [PennySleeve] = sleeves,
            [TopLoader] = loaders,
        };
        if (sliderBoxes is { } count)
            accessories[SliderBox] = count;
        return accessories;
    }
}
