using Games.Corvane.TesselMobilePresentation.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>What cards bring when they are released, and the market's taxes that follow from it.</summary>
/// <param name="BulkReleaseBatchNum">How many cards are released at once at most.</param>
/// <param name="MinimumPriceRatio">The lowest price on the market, as a multiple of what releasing the card brings.</param>
/// <param name="MinimumTransactionTaxRatio">The lowest tax, measured the same way.</param>
public sealed record CardReleaseTierPricing(
    IReadOnlyDictionary<CardTier, int> Tiers, int BulkReleaseBatchNum, float TransactionTaxRatio, float MinimumPriceRatio,
    float MinimumTransactionTaxRatio)
{
    public static CardReleaseTierPricing From(WatchResponse.Types.CardReleasePricing message)
    {
        var tiers = new Dictionary<CardTier, int>();
        foreach (var tier in message.Tiers)
            tiers[CardTierExtensions.FromAPI(tier.Tier)] = tier.CoinsAwarded;
        return new(
            tiers, message.BulkReleaseBatchNum, message.TransactionTaxRatio, message.MinimumPriceRatio, message.MinimumTransactionTaxRatio);
    }
}
