namespace Fieldmark.Client.Platform.Checkout;

/// <summary>Makes the checkout that this platform uses.</summary>
public static class PayPalFactory
{
    public static IPayPalService CreateDefault() => new WebCheckout();
}
