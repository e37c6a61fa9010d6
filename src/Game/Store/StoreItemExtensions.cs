using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;

namespace Fieldmark.Game.Store;

/// <summary>What the screens of the store need to know of an offer.</summary>
static class StoreItemExtensions
{
    /// <summary>An offer for money is of no use while no store of the platform has a price for it.</summary>
    public static bool CanBePaid(this StoreItemData item) => item.IsCurrencyPurchase || item.LocalisedStorePrice != null;

    /// <summary>None for an offer that is paid with money.</summary>
    public static string? CurrencyId(this StoreItemData item) => item.CurrencyCost?.Keys.FirstOrDefault();

    public static string PriceText(this StoreItemData item) => item.CurrencyCost is { Count: > 0 } cost
        ? Currencies.Price(cost.First().Value, cost.First().Key)
        : item.CostString;

    /// <summary>An offer without a name is called after what it holds.</summary>
    public static LocTextData Title(this StoreItemData item) =>
        item is { Name: "", Rewards: [var first, ..] } ? RewardNames.Of(first) : AsWritten(item.Name);

    /// <summary>The backend's words, for a place that may also take one of the game's texts.</summary>
    public static LocTextData AsWritten(string words) => new("store.asWritten", words);

    public static StoreItemData? Find(this StoreItemData[]? items, string? id) => items?.FirstOrDefault(item => item.Id == id);
}
