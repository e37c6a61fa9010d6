using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>An offer of several things, as wide as the page.</summary>
public sealed record LargeStoreItemModel(
    string Name, string BannerText, StoreItemAmountContainerModel StoreItemAmountContainerModel, StoreBuyButtonModel StoreBuyButtonModel)
{
    public LargeStoreItemModel(StoreItemData item, Action? onBuyPressed)
        : this(item.Name, item.BannerText, new(item.Rewards), new(item, onBuyPressed)) =>
        FirstPack = item.Rewards.FirstOrDefault(reward => reward.AssetType == AssetType.Pack)?.AssetId;

    /// <summary>Gives the tile its colour.</summary>
    public string? FirstPack { get; }
}
