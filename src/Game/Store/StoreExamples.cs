/*
 * Holds fixed offers and a scene builder for trying the store's screens. The two properties are
 * built once and shared by their users, while a purse is made anew for the amount asked.
 */
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Store;

/// <summary>Offers for the scenes that are tried without a backend.</summary>
static class StoreExamples
{
    /// <summary>
    /// The odds in each paragraph add up to 100: 62 + 20 + 9 + 5.5 + 3.5, and 47 + 26 + 27.
    /// </summary>
    public static StoreItemData Pack { get; } = new()
    {
        Name = "Season pack",
        Description = "5 cards",
        AdditionalText = "5 cards of this season. One of them is Tier 3 or better.\n\n"
            + "<b>4 cards, each with these odds</b>\nBase: 62%\nTier 2: 20%\nTier 3: 9%\nTier 4: 5.5%\nFieldmark Performers: 3.5%\n\n"
            + "<b>1 card with these odds</b>\nTier 3: 47%\nTier 4: 26%\nTier 5: 27%",
        IsCurrencyPurchase = true,
        CurrencyCost = new Dictionary<string, int> { ["GOLD"] = 1200 },
        CostString = "1200",
        Rewards = [new("PACK_SEASON", AssetType.Pack, 1)],
    };

    public static StoreItemData Bundle { get; } = new()
    {
        Name = "Welcome bundle",
        BannerText = "Only once",
        CostString = "$2.99",
        Rewards = [new("PACK_TEAM", AssetType.Pack, 3), new("GOLD", AssetType.Currency, 300)],
    };

    /// <summary>
    /// It sets no CurrencyCost, so PriceText falls back on CostString.
    /// </summary>
    public static StoreItemData Gold(int amount) =>
        new() { HideBackgound = true, CostString = "$4.99", Rewards = [new("GOLD", AssetType.Currency, amount)] };

    public static SceneObject OverPage(SceneObject popup) => new("Scene", Page(), new BlurBehind(), popup);
}
