using System.Reactive;
using System.Reactive.Linq;
using Fieldmark.Engine;

namespace Fieldmark.Client.Platform.Checkout;

/// <summary>Opens the provider's page in the player's browser.</summary>
public sealed class WebCheckout(Runtime runtime) : IPayPalService
{
    string? _baseAddress;

    public void Initialise(PayPalEnvironment environment, string? clientID) => _baseAddress = environment switch
    {
        PayPalEnvironment.Sandbox => "https://www.sandbox.paypal.com",
        PayPalEnvironment.Production => "https://www.paypal.com",
        _ => throw new ArgumentOutOfRangeException(nameof(environment)),
    };

    public IObservable<Unit> BeginCheckout(string orderID)
    {
        if (_baseAddress == null)
            return Observable.Throw<Unit>(new InvalidOperationException("It isn't known yet where players pay."));
        runtime.Device.OpenUrl($"{_baseAddress}/checkoutnow?token={Uri.EscapeDataString(orderID)}&redirect_uri=about:blank&euat=1");
        return Observable.Empty<Unit>();
    }
}
