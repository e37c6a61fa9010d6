/*
 * Takes orders for printed cards through their whole course: an estimate yields a token, the token
 * allows an order, a web page approves or declines it, and a confirmation completes it. Order
 * performs the gRPC calls up to the created order, Answer plays the browser, and Confirm finishes.
 * xUnit makes a new instance for each test case, so InitializeAsync gives each its own backend and
 * player. Expiry is reached by moving the backend's clock, not by waiting.
 */
using System.Net;
using Fieldmark.Backend.Players;
using Games.Corvane.TesselMobilePresentation.Inventory.V1;
using Games.Corvane.TesselMobilePresentation.Printing.V1;
using Xunit;
using static Games.Corvane.TesselMobilePresentation.Printing.V1.WatchOrderResponse.Types;

namespace Fieldmark.Backend.Tests;

public sealed class PrintingTests : IAsyncLifetime
{
    /// <summary>
    /// Follows redirects by default, which Answer and the test of going back rely on.
    /// </summary>
    readonly HttpClient _browser = new();
    TestBackend _backend = null!;
    TestClient _client = null!;
    string _cardId = "";

    CardPrintingService.CardPrintingServiceClient Shop => new(_client.Calls);

    /// <summary>
    /// The player ends up with thirty printable copies, "copy 0" to "copy 29", and one named
    /// "plain" that can't be printed. They share the card of the player's first own copy, so no
    /// fixed card id is needed.
    /// </summary>
    public async ValueTask InitializeAsync()
    {
        _backend = await TestBackend.Start();
        _client = await _backend.NewPlayer();
        _cardId = (await _backend.StateOf(_client)).Cards[0].CardId;
        await _backend.Change(_client, player => player with
        {
            Cards = player.Cards.AddRange(Copies(30).Select(id => new OwnedCard(id, _cardId, true))).Add(new("plain", _cardId, false)),
        });
    }

    public async ValueTask DisposeAsync()
    {
        _browser.Dispose();
        _client.Dispose();
        await _backend.DisposeAsync();
    }

    [Fact]
    public async Task An_order_that_is_approved_and_confirmed_prints_each_copy_once()
    {
        // The first message gives the count before the order, the next one the count after it.
        using var counts = new Watching<WatchGlobalCardCountResponse>(
            new InventoryService.InventoryServiceClient(_client.Calls).WatchGlobalCardCount(new() { CardId = _cardId }));
        var printed = (await counts.Next()).Printed;
        // The baskets overlap in "copy 0" to "copy 5". Both orders can be created and approved, as
        // an order does not reserve its copies; the confirmation uses them up.
        var (first, second) = (await Order(Copies(6)), await Order(Copies(7)));
        Assert.Equal(("$7.50", "$1.50", "$10.90"), (first.ItemCostExTax, first.Tax, first.AmountPayable));

        var page = await _browser.GetStringAsync(PageOf(first));
        Assert.Contains("nothing is charged, printed or sent", page);
        Assert.Contains("$10.90", page);
        await Refused.With("order_not_approved", () => Confirm(first));
        await Answer(first, "approve");
        // The first answer stands: declining afterwards still shows the approved page.
        Assert.Contains("Approved", await Answer(first, "decline"));
        await Answer(second, "approve");
        await Confirm(first);
        // Confirming again must succeed without printing again: the count below rises by 6, not
        // 12, and 30 − 6 = 24 copies stay printable.
        await Confirm(first);
        // Refused although approved, because the first order has already used six of its seven
        // copies.
        await Refused.With("card_not_printable", () => Confirm(second));

        // The new count is expected only once the backend's clock has moved on.
        _backend.Time.Advance(TimeSpan.FromSeconds(5));
        Assert.Equal(printed + 6, (await counts.Next()).Printed);
        // What follows is read after a restart, so it shows that used copies and the completed
        // order were kept. The client is made anew for the port now in use.
        await _backend.StartAgain();
        Assert.Equal(24, (await _backend.StateOf(_client)).Cards.Count(copy => copy.Printable && copy.Id.StartsWith("copy")));
        using var later = _client.On(_backend.Running.GrpcPort);
        var shop = new CardPrintingService.CardPrintingServiceClient(later.Calls);
        using var history = new Watching<WatchOrderResponse>(shop.WatchOrderHistory(new()));
        var kept = await history.Next();
        Assert.Equal((first.OrderId, first.CreatedAt), (kept.OrderId, kept.CreatedAt));
        Assert.Equal((State.Completed, "$10.90"), (kept.State, kept.AmountPayable));
    }

    [Fact]
    public async Task An_order_fails_when_it_is_declined_or_left_alone()
    {
        var (declined, forgotten) = (await Order(Copies(6)), await Order(Copies(6)));
        // Opening the page puts the order into the history, where its expiry is to be seen.
        await _browser.GetStringAsync(PageOf(forgotten));
        using var history = new Watching<WatchOrderResponse>(Shop.WatchOrderHistory(new()));
        await Answer(declined, "decline");
        // Messages that don't match the condition are skipped, so the order's earlier states don't
        // matter.
        Assert.Equal("payment_declined", (await history.Next(order => order.State == State.Failed)).FailureReason.ErrorCode);
        // One minute past the half hour is enough for an unanswered order to expire. A late
        // approval then changes nothing, and confirming is refused.
        _backend.Time.Advance(TimeSpan.FromMinutes(31));
        Assert.Equal("order_expired", (await history.Next(order => order.State == State.Failed)).FailureReason.ErrorCode);
        Assert.Contains("run out", await Answer(forgotten, "approve"));
        await Refused.With("order_expired", () => Confirm(forgotten));
    }

    [Fact]
    public async Task An_order_is_listed_once_its_page_has_been_opened()
    {
        // Both orders expire, but only the opened one may show up. Since the stream is read
        // message by message without a filter, an entry for the unseen order would break one of
        // the two comparisons.
        var (unseen, seen) = (await Order(Copies(6)), await Order(Copies(6)));
        using var history = new Watching<WatchOrderResponse>(Shop.WatchOrderHistory(new()));
        await _browser.GetStringAsync(PageOf(seen));
        Assert.Equal((seen.OrderId, State.Created), await Next());
        _backend.Time.Advance(TimeSpan.FromMinutes(31));
        Assert.Equal((seen.OrderId, State.Failed), await Next());
        await Refused.With("order_expired", () => Confirm(unseen));

        async Task<(string, State)> Next()
        {
            var order = await history.Next();
            return (order.OrderId, order.State);
        }
    }

    [Fact]
    public async Task A_browser_can_go_back_to_the_answered_page()
    {
        var order = await Order(Copies(6));
        using var answered = await _browser.PostAsync(PageOf(order), new FormUrlEncodedContent([new("answer", "approve")]));
        // RequestMessage is the last request after redirects. That it is a GET of the same page
        // means that reloading or going back does not send the answer again.
        Assert.Equal(
            (HttpMethod.Get, PageOf(order)), (answered.RequestMessage!.Method, answered.RequestMessage.RequestUri!.AbsoluteUri));
        Assert.Contains("Approved", await answered.Content.ReadAsStringAsync());
    }

    [Fact]
    public async Task The_page_opens_only_with_its_own_token()
    {
        var order = await Order(Copies(6));
        var estimate = await Shop.EstimateCostAsync(Estimate([]));
        // Besides empty, malformed and shortened values, this tries two tokens the same backend
        // accepts elsewhere. PageOf reads only PaypalOrderId, so a bare response is enough to
        // build the address.
        foreach (var token in (string[])["", "<script>", order.PaypalOrderId[..^2], _client.Token, estimate.VerificationToken])
            Assert.Equal(HttpStatusCode.NotFound, (await _browser.GetAsync(PageOf(new() { PaypalOrderId = token }))).StatusCode);
    }

    /// <summary>
    /// The language sent with the order decides, not the browser's: "de-AT" gives German text to an
    /// English browser, and "en" gives English text to a German one. This also holds for the page
    /// after expiry.
    /// </summary>
    [Theory]
    [InlineData("de-AT", "en", "Freigeben", "abgelaufen")]
    [InlineData("en", "de", "Approve", "run out")]
    public async Task The_page_speaks_the_language_of_the_game_to_the_end(string game, string browser, string button, string end)
    {
        var order = await Order(Copies(6), language: game);
        _browser.DefaultRequestHeaders.AcceptLanguage.ParseAdd(browser);
        Assert.Contains(button, await _browser.GetStringAsync(PageOf(order)));
        _backend.Time.Advance(TimeSpan.FromMinutes(31));
        Assert.Contains(end, await Answer(order, "approve"));
    }

    [Fact]
    public async Task An_empty_basket_has_a_price_but_is_too_small()
    {
        // Both baskets are empty but differ in currency and shipping country, so their tokens must
        // differ too. An estimate reports the problem in its answer instead of being refused.
        var (one, other) = (await Shop.EstimateCostAsync(new() { CurrencyCode = "EUR" }), await Shop.EstimateCostAsync(Estimate([])));
        Assert.Equal(("€0.00", "letter"), (one.AmountPayable, one.SelectedShippingOption));
        Assert.Equal("must_meet_minimum_order_price", Assert.Single(one.ValidationErrors).ErrorCode);
        Assert.NotEqual(one.VerificationToken, other.VerificationToken);
    }

    /// <summary>
    /// Each row breaks one rule. Five copies are one too few, as six are accepted elsewhere; 26 are
    /// refused for their number, since the player owns thirty. The last three rows begin with six
    /// valid copies, so only the added one can be the cause.
    /// </summary>
    public static TheoryData<string, string[], bool> Refusals => new()
    {
        { "must_meet_minimum_order_price", Copies(5), false },
        { "mag_case_upgrade_not_available", Copies(11), true },
        { "request_invalid", Copies(26), false },
        { "request_invalid", [.. Copies(6), "copy 0"], false },
        { "card_not_printable", [.. Copies(6), "plain"], false },
        { "card_not_printable", [.. Copies(6), "somebody else's"], false },
    };

    [Theory]
    [MemberData(nameof(Refusals))]
    public Task A_basket_that_can_not_be_ordered_says_why(string code, string[] copies, bool wantsCases) =>
        Refused.With(code, () => Order(copies, wantsCases));

    /// <summary>
    /// "copy 7" is owned, printable and not yet in the basket of "copy 0" to "copy 5", so the only
    /// thing wrong is that the estimate did not include it.
    /// </summary>
    [Fact]
    public Task Only_what_was_estimated_can_be_ordered() =>
        Refused.With("estimate_outdated", () => Order(Copies(6), change: order => order.CardInstanceIds.Add("copy 7")));

    static string[] Copies(int count) => [.. Enumerable.Range(0, count).Select(index => $"copy {index}")];

    static EstimateCostRequest Estimate(string[] copies, bool wantsCases = false) => new()
    {
        CurrencyCode = "USD",
        CardInstanceIds = { copies },
        UpgradeToMagCases = wantsCases,
        ShippingDetails = new() { ShippingCountryCode = "PT" },
    };

    /// <summary>
    /// Estimates first, then orders the same basket with the token received. The result is the
    /// first message of the order's own stream, which carries the amounts and the page's token.
    /// </summary>
    async Task<WatchOrderResponse> Order(
        string[] copies, bool wantsCases = false, Action<CreateOrderRequest>? change = null, string language = "en")
    {
        var estimate = await Shop.EstimateCostAsync(Estimate(copies, wantsCases));
        var request = new CreateOrderRequest
        {
            VerificationToken = estimate.VerificationToken,
            CurrencyCode = "USD",
            CardInstanceIds = { copies },
            UpgradeToMagCases = wantsCases,
            ShippingDetails = new() { ShippingCountryCode = "PT", SelectedShippingOption = estimate.SelectedShippingOption },
        };
        // Runs after the token is filled in, so a change makes the request differ from its
        // estimate.
        change?.Invoke(request);
        var created = await Shop.CreateOrderAsync(request, new Grpc.Core.Metadata { { "accept-language", language } });
        using var watching = new Watching<WatchOrderResponse>(Shop.WatchOrder(new() { OrderId = created.OrderId }));
        return await watching.Next();
    }

    async Task Confirm(WatchOrderResponse order) => await Shop.ConfirmOrderAsync(new() { OrderId = order.OrderId });

    /// <summary>
    /// The token is escaped because tests also pass text such as "&lt;script&gt;". The port is read
    /// at each call.
    /// </summary>
    string PageOf(WatchOrderResponse order) =>
        $"http://127.0.0.1:{_backend.Running.FilePort}/checkoutnow?token={Uri.EscapeDataString(order.PaypalOrderId)}";

    /// <summary>
    /// Returns the text of the page reached after any redirect. The status is not checked, so a
    /// page saying that time has run out comes back like any other.
    /// </summary>
    async Task<string> Answer(WatchOrderResponse order, string answer)
    {
        using var answered = await _browser.PostAsync(PageOf(order), new FormUrlEncodedContent([new("answer", answer)]));
        return await answered.Content.ReadAsStringAsync();
    }
}
