using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Trading.CreateSale;

/// <summary>What a price means for the seller. The backend reckons alike: in single precision, halves to the even coin.</summary>
public readonly record struct SaleTerms(int Price, int MinimumPrice, int Fee)
{
    public int Profit => Price - Fee;

    public bool MinimumPriceReached => Price >= MinimumPrice;

    /// <param name="chosen">None until the player has typed a price; it is the lowest one then.</param>
    public static SaleTerms Of(CardReleaseTierPricing pricing, CardTier tier, int? chosen)
    {
        const int PriceWithoutMinimum = 100;
        var worth = pricing.Tiers[tier];
        var minimum = Share(pricing.MinimumPriceRatio, worth);
        var price = chosen ?? (minimum > 0 ? minimum : PriceWithoutMinimum);
        var fee = Math.Max(Share(pricing.MinimumTransactionTaxRatio, worth), Share(pricing.TransactionTaxRatio, Math.Max(minimum, price)));
        return new(price, minimum, fee);
    }

    static int Share(float ratio, int amount) => (int)MathF.Round(ratio * amount);
}
