namespace Fieldmark.Backend.World;

/// <summary>What cards are worth, and the market's rules in numbers.</summary>
public static class Economy
{
    /// <summary>Gold that a new player has.</summary>
    public const int StartingGold = 240;

    /// <summary>Gold for a watched clip; the client prints this number on the tile.</summary>
    public const int AdGold = 12;

    public static readonly TimeSpan FreePackEvery = TimeSpan.FromHours(20);
    public static readonly TimeSpan AdEvery = TimeSpan.FromHours(4);

    /// <summary>How many cards one bulk release takes.</summary>
    public const int ReleaseBatch = 25;

    /// <summary>The lowest price of a sale, as a multiple of what releasing the card pays.</summary>
    public const float MinimumPriceRatio = 2;

    public const float SaleTaxRatio = 0.1f;

    /// <summary>The lowest tax on a sale, as a multiple of what releasing the card pays.</summary>
    public const float MinimumSaleTaxRatio = 0.5f;

    /// <summary>Gold for releasing one copy.</summary>
    public static int ReleaseGold(CardTier tier) => tier switch
    {
        CardTier.Base => 1,
        CardTier.Tier2 => 2,
        CardTier.Tier3 => 4,
        CardTier.Tier4 => 7,
        CardTier.Tier5 => 12,
        CardTier.Tier6 => 20,
        CardTier.Tier7 => 35,
        CardTier.Tier8 => 60,
        CardTier.Tier9 => 110,
        CardTier.Collector => 70,
        CardTier.FieldmarkPerformers => 60,
        _ => 100,
    };

    /// <summary>What the first copy of a card adds to a collection; further copies add nothing.</summary>
    public static int CollectionPoints(Card card)
    {
        var points = card.Tier switch
        {
            CardTier.Collector => 40,
            CardTier.FieldmarkPerformers => 30,
            CardTier.Exclusive => 60,
            _ => (ReadOnlySpan<int>)[1, 2, 3, 5, 8, 13, 21, 34, 55] is var byTier ? byTier[(int)card.Tier - 1] : 0,
        };
        return card.Variant?.Type == CardVariant.Parallel ? 2 * points : points;
    }

    /// <summary>A collection rises one level every 50 points.</summary>
    public static int CollectionLevel(int points) => 1 + points / 50;
}
