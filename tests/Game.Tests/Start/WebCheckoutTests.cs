using Fieldmark.Client.Platform.Checkout;
using Fieldmark.Engine;
using Xunit;

namespace Fieldmark.Game.Tests.Start;

public class WebCheckoutTests
{
    [Theory]
    [InlineData(PayPalEnvironment.Sandbox, "5O190127TN", "https://www.sandbox.paypal.com/checkoutnow?token=5O190127TN&redirect_uri=about:blank&euat=1")]
    [InlineData(PayPalEnvironment.Production, "a b&token=c#", "https://www.paypal.com/checkoutnow?token=a%20b%26token%3Dc%23&redirect_uri=about:blank&euat=1")]
    public void An_order_opens_its_own_page_and_nothing_else(PayPalEnvironment environment, string order, string page)
    {
        using var runtime = new Runtime();
        var checkout = new WebCheckout(runtime);
        checkout.Initialise(environment, null);
        checkout.BeginCheckout(order);
        Assert.Equal(page, runtime.Device.OpenedUrl?.AbsoluteUri);
    }
}
