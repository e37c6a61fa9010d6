using Fieldmark.Client.Errors;
using Fieldmark.Client.Platform.Checkout;
using Fieldmark.Engine;
using Xunit;

namespace Fieldmark.Game.Tests.Start;

public class WebCheckoutTests
{
    [Theory]
    [InlineData(true, "5O190127TN", "http://127.0.0.1:5381/checkoutnow?token=5O190127TN&redirect_uri=about:blank&euat=1")]
    [InlineData(false, "a b&token=c#", "https://pay.example/checkoutnow?token=a%20b%26token%3Dc%23&redirect_uri=about:blank&euat=1")]
    public void An_order_opens_its_own_page_and_nothing_else(bool isSandbox, string order, string page)
    {
        using var runtime = new Runtime();
        var checkout = new WebCheckout(runtime);
        var config = new PayPalConfig { CheckoutUrl = "https://pay.example", SandboxCheckoutUrl = "http://127.0.0.1:5381/" };
        checkout.Initialise(config with { UseSandbox = isSandbox });
        checkout.BeginCheckout(order);
        Assert.Equal(page, runtime.Device.OpenedUrl?.AbsoluteUri);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("file:///etc")]
    public void Without_a_web_address_nothing_is_opened(string? address)
    {
        using var runtime = new Runtime();
        var checkout = new WebCheckout(runtime);
        checkout.Initialise(new() { UseSandbox = true, CheckoutUrl = "https://pay.example", SandboxCheckoutUrl = address });
        Exception? failure = null;
        checkout.BeginCheckout("order").Subscribe(_ => { }, e => failure = e);
        Assert.Equal("browser_not_opened", Assert.IsType<ClientException>(failure).ErrorCode);
        Assert.Null(runtime.Device.OpenedUrl);
    }
}
