using System.Reactive;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Errors;
using Newtonsoft.Json;

namespace Fieldmark.Client.Platform.Checkout;

/// <summary>Opens the provider's page in the player's browser. Where that lies is only known from the configuration.</summary>
public sealed class WebCheckout : IPayPalService, IDisposable
{
    /// <summary>The provider's sites: one on which players really pay, and one on which they only pretend to.</summary>
    sealed record Sites
    {
        [JsonProperty("production")]
        public string? Production { get; init; }

        [JsonProperty("sandbox")]
        public string? Sandbox { get; init; }
    }

    Sites _sites = new();
    IDisposable? _following;
    Runtime _runtime = null!;
    Environment _environment = Environment.Production;

    void Initialise(IConfigService config, Runtime runtime)
    {
        _runtime = runtime;
        // They may be told later: the local backend has a site of its own, on a port that changes.
        _following = config.GetConfig<Sites>("/checkout").Subscribe(sites => _sites = sites);
    }

    public bool IsSandbox => _environment == Environment.Sandbox;

    public void Initialise(Environment environment, string? clientID) => _environment = Enum.IsDefined(environment)
        ? environment
        : throw new ArgumentOutOfRangeException(nameof(environment));

    public IObservable<Unit> BeginCheckout(string orderID)
    {
        var site = (IsSandbox ? _sites.Sandbox : _sites.Production)?.TrimEnd('/');
        var page = $"{site}/checkoutnow?token={Uri.EscapeDataString(orderID)}&redirect_uri=about:blank&euat=1";
        return !string.IsNullOrEmpty(site) && _runtime.Device.OpenUrl(page)
            ? Observable.Empty<Unit>()
            : Observable.Throw<Unit>(new ClientException("browser_not_opened", "The checkout page could not be opened."));
    }

    public void Dispose() => _following?.Dispose();
}
