using System.Reactive;
using System.Reactive.Linq;
using Fieldmark.Client.Errors;

namespace Fieldmark.Client.Platform.Checkout;

/// <summary>Opens the checkout page that the cluster names in the player's browser. No site is known without the configuration.</summary>
public sealed class WebCheckout(Runtime runtime) : IPayPalService
{
    string? _baseAddress;

    public bool IsSandbox { get; private set; }

    public void Initialise(PayPalConfig config)
    {
        IsSandbox = config.UseSandbox;
        _baseAddress = (config.UseSandbox ? config.SandboxCheckoutUrl : config.CheckoutUrl)?.TrimEnd('/');
    }

    public IObservable<Unit> BeginCheckout(string orderID)
    {
        var page = $"{_baseAddress}/checkoutnow?token={Uri.EscapeDataString(orderID)}&redirect_uri=about:blank&euat=1";
        return !string.IsNullOrEmpty(_baseAddress) && runtime.Device.OpenUrl(page)
            ? Observable.Empty<Unit>()
            : Observable.Throw<Unit>(new ClientException("browser_not_opened", "The checkout page could not be opened."));
    }
}
