/*
 * Quotes, creates, confirms and reports orders for printed cards. An estimate stores nothing: it
 * returns a token that ties the player to the fingerprint of the quote, and creating an order
 * needs that token and a quote with the same fingerprint. Confirming is a separate later step on
 * the stored order. The two watching calls share one loop, which reports an order when it reaches
 * a state not yet sent in that call.
 */
using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.Printed;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Printing.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Takes orders for printed cards through every step of a real shop. No money moves, and nothing is printed.</summary>
sealed class PrintingCalls(GameWorld world, PlayerStore players, PlayerClock clock, Tokens tokens, Follow follow)
    : CardPrintingService.CardPrintingServiceBase
{
    public override Task<EstimateCostResponse> EstimateCost(EstimateCostRequest request, ServerCallContext call)
    {
        // Without shipping details the quote is made from a message whose fields have their
        // default values, so nothing below meets a null.
        var to = request.ShippingDetails ?? new();
        var wish = new Wish(
            request.CurrencyCode, request.CardInstanceIds, request.UpgradeToMagCases,
            to.ShippingCountryCode, to.BillingCountryCode, to.SelectedShippingOption);
        // Made from the state at this moment. CreateOrder makes its own quote, so cards or prices
        // that change in between show up as another fingerprint.
        var quote = Quote.For(wish, call.State(), world);
        var packaging = Packaging.Of(quote);
        var estimate = new EstimateCostResponse
        {
            CurrencyCode = quote.Currency,
            ItemCost = Money(quote.ItemPrice, quote, call),
            VerificationToken = tokens.Estimate(call.Player().Id, quote.Fingerprint),
            MagBoxes = packaging.Cases,
            PennySleeves = packaging.Sleeves,
            TopLoaders = packaging.TopLoaders,
            SliderBoxes = packaging.SliderBoxes,
            FieldmarkBoxes = packaging.Boxes,
            CanUpgradeToMagCases = quote.CanHaveCases,
            MagCaseUpgradeCost = Money(quote.Copies.Count * Printing.MagneticCase, quote, call),
            TrackingCost = quote.Total,
            SelectedShippingOption = quote.Delivery,
            ShippingOptions = { Options(quote, call) },
            AmountPayable = Money(quote.Total, quote, call),
        };
        // An order that is too small still gets its full estimate, with the error added, so the
        // client can show the amounts alongside the reason.
        if (quote.ItemPrice < Printing.MinimumOrder)
            estimate.ValidationErrors.Add(new EstimateCostResponse.Types.ValidationError { ErrorCode = ErrorCodes.OrderTooSmall });
        return Task.FromResult(estimate);
    }

    public override Task<CreateOrderResponse> CreateOrder(CreateOrderRequest request, ServerCallContext call) =>
        players.Act(call, player =>
        {
            var to = request.ShippingDetails ?? new();
            // Must take the same fields as the wish in EstimateCost: a difference between the two
            // could change the fingerprint and get valid estimates refused.
            var wish = new Wish(
                request.CurrencyCode, request.CardInstanceIds, request.UpgradeToMagCases,
                to.ShippingCountryCode, to.BillingCountryCode, to.SelectedShippingOption);
            // Quoted again from the player inside this change, not from the client's figures; the
            // token only proves which quote was seen.
            var quote = Quote.For(wish, player, world);
            var seen = tokens.Read(request.VerificationToken, TokenUse.Estimate);
            // A token that can't be read gives null, which differs from the player's id, so the
            // later parts run only when there is something to read. Another player's token, a
            // changed quote and an expired token all get the same code, and the client has to ask
            // for a new estimate.
            if (seen?.Player != player.Id || seen.Item != quote.Fingerprint || tokens.IsExpired(seen))
                throw new Refusal(ErrorCodes.EstimateOutdated);
            var (state, order) = player.Order(quote, clock.Now, call.Language());
            return (state, new CreateOrderResponse { OrderId = order.Id });
        });

    public override Task<Empty> ConfirmOrder(ConfirmOrderRequest request, ServerCallContext call) =>
        players.Act(call, player => player.Confirm(request.OrderId));

    /// <summary>
    /// The order is looked up anew in every state that arrives, so the loop sees its current
    /// version.
    /// </summary>
    public override Task WatchOrder(WatchOrderRequest request, IServerStreamWriter<WatchOrderResponse> responses, ServerCallContext call) =>
        Watch(player => [player.PrintOrder(request.OrderId)], responses, call);

    /// <summary>
    /// Orders marked as unseen stay out of the history, though WatchOrder doesn't filter them.
    /// </summary>
    public override Task WatchOrderHistory(Empty request, IServerStreamWriter<WatchOrderResponse> responses, ServerCallContext call) =>
        Watch(player => player.PrintOrders.Where(order => !order.IsUnseen), responses, call);

    /// <summary>
    /// Remembers each pair of order id and state for the length of the call. An order that goes
    /// from Created to another state is written twice, but a change that leaves the state alone
    /// isn't written, nor is a return to a state already sent.
    /// </summary>
    Task Watch(Func<PlayerState, IEnumerable<PrintOrder>> orders, IServerStreamWriter<WatchOrderResponse> responses, ServerCallContext call)
    {
        var sent = new HashSet<(string, PrintOrderState)>();
        return follow.Player(call, async player =>
        {
            // The filter runs lazily: a pair is added to the set just before its order is written,
            // not for the whole list at once.
            foreach (var order in orders(player).Where(order => sent.Add((order.Id, order.State))))
                await responses.WriteAsync(MessageOf(order, call));
        });
    }

    /// <summary>
    /// Builds the message from the quote stored with the order, so the amounts are those of the
    /// order and not of a new quote. The state is cast by number, so both enums must keep matching
    /// values. The checkout token is given only in the Created state; otherwise the field is an
    /// empty text, because a Protobuf string can't be null. FailureReason is a message and may be.
    /// </summary>
    WatchOrderResponse MessageOf(PrintOrder order, ServerCallContext call)
    {
        var quote = order.Quote;
        var packaging = Packaging.Of(quote);
        return new()
        {
            OrderId = order.Id,
            State = (WatchOrderResponse.Types.State)order.State,
            PaypalOrderId = order.State == PrintOrderState.Created ? tokens.Checkout(call.Player().Id, order.Id, order.ExpiresAt) : "",
            CurrencyCode = quote.Currency,
            ItemCostExTax = Money(quote.ItemPrice - quote.Tax, quote, call),
            Tax = Money(quote.Tax, quote, call),
            AmountPayable = Money(quote.Total, quote, call),
            MagBoxes = packaging.Cases,
            PennySleeves = packaging.Sleeves,
            TopLoaders = packaging.TopLoaders,
            SliderBoxes = packaging.SliderBoxes,
            FieldmarkBoxes = packaging.Boxes,
            CardInstanceIds = { quote.Copies.Select(copy => copy.Id) },
            CardInstances = { quote.Copies.Select(copy => new PrintingCardInstance { InstanceId = copy.Id, CardId = copy.CardId }) },
            SelectedShippingOption = quote.Delivery,
            ShippingOptions = { Options(quote, call) },
            CreatedAt = Timestamp.FromDateTimeOffset(order.CreatedAt),
            TrackingCost = quote.Total,
            FailureReason = order.Failure is null ? null : new() { ErrorCode = order.Failure },
        };
    }

    /// <summary>
    /// The chosen delivery shows the postage held by the quote, and the others what the quote works
    /// out for them.
    /// </summary>
    static IEnumerable<ShippingOption> Options(Quote quote, ServerCallContext call) =>
        quote.Deliveries.Select(delivery => new ShippingOption
        {
            Id = delivery.Id,
            Cost = Money(delivery.Id == quote.Delivery ? quote.Postage : quote.PostageOf(delivery), quote, call),
            Description = delivery.Description.In(call.Language()),
        });

    /// <summary>
    /// Amounts are whole hundredths of the currency, so 499 stands for 4.99; the language of the
    /// call decides how the text is written.
    /// </summary>
    static string Money(int hundredths, Quote quote, ServerCallContext call) => Printing.Text(hundredths, quote.Currency, call.Language());
}
