namespace Fieldmark.Client.PlayerState;

/// <summary>The terms for printed cards, with prices as the player reads them.</summary>
/// <param name="ShippingCountries">Codes and names, by name.</param>
/// <param name="CardTierPrices">By the tier's name.</param>
public sealed record PrintingSummary(
    IReadOnlyList<KeyValuePair<string, string>> ShippingCountries, IReadOnlyDictionary<string, string> CardTierPrices,
    string MinimumOrderPrice, bool SliderBoxesDisabled)
{
    /// <summary>What one printed card of this tier costs; null when the server hasn't said.</summary>
    public string? PriceOf(CardTier tier) => CardTierPrices.GetValueOrDefault(tier.ToAPI());

    public static PrintingSummary From(Games.Corvane.TesselMobilePresentation.V1.PrintingSummary message) => new(
        [.. message.ShippingCountries.OrderBy(country => country.Value, StringComparer.CurrentCulture)],
        message.CardTierPrice.ToDictionary(),
        message.MinimumOrderPrice,
        message.SliderBoxesDisabled);
}
