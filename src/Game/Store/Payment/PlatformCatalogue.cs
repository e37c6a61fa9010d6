using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Game.Store.Payment;

/// <summary>What the platform's store sells.</summary>
/// <param name="CurrencyCode">What the prices are in; none without products.</param>
public sealed record PlatformCatalogue(IReadOnlyList<PlatformProduct> Products, string? CurrencyCode);
