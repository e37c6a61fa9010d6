/*
 * Checks how the checkout service turns an environment and an order number into the web page that
 * the device opens. The tests give the game its addresses as JSON configuration, call Initialise
 * before BeginCheckout, and then read the URL that the test device recorded. A missing or non-web
 * address must end in an error for the subscriber, with no page opened.
 */
using Fieldmark.Client.Errors;
using Fieldmark.Client.Platform.Checkout;
using Xunit;
using Environment = Fieldmark.Client.Platform.Checkout.Environment;

namespace Fieldmark.Game.Tests.Start;

public class WebCheckoutTests
{
    [Theory]
    [InlineData(Environment.Sandbox, "5O190127TN", "http://127.0.0.1:5381/checkoutnow?token=5O190127TN&redirect_uri=about:blank&euat=1")]
    [InlineData(
        Environment.Production,
        "a b&token=c#",
        "https://pay.example/checkoutnow?token=a%20b%26token%3Dc%23&redirect_uri=about:blank&euat=1")]
    public void An_order_opens_its_own_page_and_nothing_else(Environment environment, string order, string page)
    {
        // The sandbox address ends in a slash and the production one doesn't, yet both expected
        // pages have a single slash before checkoutnow.
        using var game =
            new TestGame(configuration: """{"checkout": {"production": "https://pay.example", "sandbox": "http://127.0.0.1:5381/"}}""");
        var checkout = game.Get<IPayPalService>();
        checkout.Initialise(environment, "shop");
        checkout.BeginCheckout(order);
        Assert.Equal(page, game.Runtime.Device.OpenedUrl?.AbsoluteUri);
    }

    [Theory]
    [InlineData("null")]
    [InlineData("\"file:///etc\"")]
    public void Without_a_web_address_nothing_is_opened(string address)
    {
        // With three dollar signs only {{{address}}} is filled in and single braces stay JSON, so
        // "null" arrives as a JSON null.
        using var game = new TestGame(configuration: $$$"""{"checkout": {"production": {{{address}}}, "sandbox": "https://pay.example"}}""");
        var checkout = game.Get<IPayPalService>();
        checkout.Initialise(Environment.Production, "shop");
        Exception? failure = null;
        checkout.BeginCheckout("order").Subscribe(_ => { }, e => failure = e);
        Assert.Equal("browser_not_opened", Assert.IsType<ClientException>(failure).ErrorCode);
        Assert.Null(game.Runtime.Device.OpenedUrl);
        Assert.Throws<ArgumentOutOfRangeException>("environment", () => checkout.Initialise((Environment)2, "shop"));
    }
}
