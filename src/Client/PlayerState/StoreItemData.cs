using System.Globalization;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState.Store;
using Games.Corvane.TesselMobilePresentation.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>An offer of the store.</summary>
public sealed record StoreItemData
{
    /// <summary>Offers of gold are nothing but their picture and price.</summary>
    const string GoldPlacement = "store.gold.";

    public string Id { get; init; } = "";

    /// <summary>Paid for in the game, not through the platform's store.</summary>
    public bool IsCurrencyPurchase { get; init; }

    public bool HideBackgound { get; init; }

    /// <summary>Product of the platform's store; empty for what is paid for in the game.</summary>
    public string StoreId { get; init; } = "";

    /// <summary>The price by currency; null for a product of the platform's store.</summary>
    public IReadOnlyDictionary<string, int>? CurrencyCost { get; init; }

    /// <summary>The platform's price; null as long as the platform's store has not told it.</summary>
    public string? LocalisedStorePrice { get; init; }

    public string Name { get; init; } = "";

    public string BannerText { get; init; } = "";

    public string Description { get; init; } = "";

    public string AdditionalText { get; init; } = "";

    public string ImageAssetID { get; init; } = "";

    public BundleRewardItem[] Rewards { get; init; } = [];

    public string PlacementId { get; init; } = "";

    public DateTime? ExpiryTime { get; init; }

    /// <summary>The price as the player reads it.</summary>
    public string CostString { get; init; } = "???";

    public bool IsFree => IsCurrencyPurchase && CurrencyCost is { Count: > 0 } && CurrencyCost.Values.Sum(amount => (long)amount) == 0;

    /// <summary>Where the offer stands among its neighbours; those without a place come last.</summary>
    public int PlacementOrder =>
        int.TryParse(
            PlacementId.AsSpan(PlacementId.LastIndexOf('.') + 1), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture,
            out var order) ? order : int.MaxValue;

    public static StoreItemData From(StoreItem message, IReadOnlyDictionary<string, PlatformProduct>? products, IGameLogger logger)
    {
        var cost = message.Cost ?? throw new FormatException($"\"{message.StoreItemId}\" has no price.");
        var currencyCost = cost.Currency?.Amounts.ToDictionary();
        var storePrice = products?.GetValueOrDefault(cost.ExternalStoreItemId)?.Price;
        var isGold = message.PlacementId.StartsWith(GoldPlacement, StringComparison.Ordinal);
        var costString = currencyCost == null
            ? storePrice
            : currencyCost.Select(price => Currencies.IdToCurrencyDefinitionMapping.GetPriceString(price.Value, price.Key))
                .FirstOrDefault();
        return new()
        {
            Id = message.StoreItemId,
            IsCurrencyPurchase = currencyCost != null,
            HideBackgound = isGold,
            StoreId = cost.ExternalStoreItemId,
            CurrencyCost = currencyCost,
            LocalisedStorePrice = storePrice,
            Name = isGold ? "" : message.DisplayName,
            BannerText = message.DisplayBannerText,
            Description = message.DisplayDescription,
            AdditionalText = message.DisplayAdditionalText,
            ImageAssetID = message.ImageId,
            Rewards = BundleRewardItem.From(message.BundleVisual, logger),
            PlacementId = message.PlacementId,
            ExpiryTime = message.Schedule?.EndTime?.ToDateTime(),
            CostString = string.IsNullOrEmpty(costString) ? "???" : costString,
        };
    }
}

/// <summary>A section of the store.</summary>
public sealed record StoreCategoriesData(string Id, string Title, string Subtitle, string Image, int Order, string ItemsStyle);

/// <summary>What is offered to a player who lacks a currency.</summary>
public sealed record CurrencyUpsellItemData(IReadOnlyList<CurrencyUpsellItem> Items);

/// <summary>An offer that helps a player who lacks up to this much.</summary>
public readonly record struct CurrencyUpsellItem(string StoreItemId, int MaxCurrency);
