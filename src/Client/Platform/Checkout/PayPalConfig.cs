using Newtonsoft.Json;

namespace Fieldmark.Client.Platform.Checkout;

/// <summary>How players of one backend pay, as the configuration says it beside the backend's address.</summary>
public sealed record PayPalConfig
{
    [JsonProperty("useSandboxPaypal")]
    public bool UseSandbox { get; init; }

    /// <summary>The site on which players really pay.</summary>
    [JsonProperty("checkoutUrl")]
    public string? CheckoutUrl { get; init; }

    /// <summary>The site on which they only pretend to. The local backend has one of its own.</summary>
    [JsonProperty("sandboxCheckoutUrl")]
    public string? SandboxCheckoutUrl { get; init; }
}
