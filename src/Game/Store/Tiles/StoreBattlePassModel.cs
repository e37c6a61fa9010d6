/*
 * Picks the season pass's texts, picture, first reward and price out of an offer.
 */
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The offer of the season pass.</summary>
public sealed record StoreBattlePassModel(
    string Name, string Description, string ImageAssetID, BundleRewardImageModel Reward, StoreBuyButtonModel StoreBuyButtonModel)
{
    /// <summary>
    /// Only the first reward is shown. An offer without rewards still gets an image model, one with
    /// no reward and the type Pass.
    /// </summary>
    public StoreBattlePassModel(StoreItemData item, Action? onBuyPressed) : this(
        item.Name,
        item.Description,
        item.ImageAssetID,
        item.Rewards is [var first, ..] ? new(first) : new(null, AssetType.Pass),
        new(item, onBuyPressed))
    {
    }
}
