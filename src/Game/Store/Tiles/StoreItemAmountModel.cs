using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>One of the things in an offer: its picture, and how much of it there is.</summary>
/// <param name="Amount">None where there is just the one thing.</param>
public sealed record StoreItemAmountModel(BundleRewardImageModel Image, LocTextData? Amount)
{
    /// <summary>Beside others it says what it is, too.</summary>
    public StoreItemAmountModel(BundleRewardItem reward) : this(new(reward), RewardNames.Of(reward))
    {
    }

    /// <summary>The offer as a whole. It is shown by what it holds first, unless it has a picture of its own.</summary>
    public static StoreItemAmountModel? Of(StoreItemData item)
    {
        if (item.Rewards is not [var first, ..])
            return null;

        var hasPicture = item.ImageAssetID.Length > 0 && first.AssetType == AssetType.Currency;
        var image = hasPicture ? new(item.ImageAssetID, AssetType.StoreItem) : new BundleRewardImageModel(first);
        if (item is { Description.Length: > 0, Rewards.Length: 1 } && first.AssetType != AssetType.PassLarge)
            return new(image, StoreItemExtensions.AsWritten(item.Description));

        return new(image, first.Count > 1 ? StoreItemExtensions.AsWritten(Counts.InThousands(first.Count)) : default(LocTextData?));
    }
}

/// <summary>All that is in a bundle.</summary>
public sealed class StoreItemAmountContainerModel : BaseContainerModel<StoreItemAmountModel>
{
    public StoreItemAmountContainerModel() => Models = [];

    public StoreItemAmountContainerModel(IEnumerable<BundleRewardItem> rewards) =>
        Models = [.. rewards.Select(reward => new StoreItemAmountModel(reward))];
}
