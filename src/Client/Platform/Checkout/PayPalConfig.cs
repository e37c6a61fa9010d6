using Newtonsoft.Json;

namespace Fieldmark.Client.Platform.Checkout;

/// <summary>How players of one backend pay, as the configuration says it beside the backend's address.</summary>
public sealed record PayPalConfig
{
    [JsonProperty("useSandboxPaypal")]
    public bool UseSandbox { get; init; }

    /// <summary>What the provider calls the shop.</summary>
    [JsonProperty("paypalClientID")]
    public string? ClientID { get; init; }

    [JsonIgnore]
    public Environment Environment => UseSandbox ? Environment.Sandbox : Environment.Production;
}
