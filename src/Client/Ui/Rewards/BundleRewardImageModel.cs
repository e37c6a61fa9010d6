using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Rewards;

/// <summary>The picture of something that can be won or bought.</summary>
public sealed record BundleRewardImageModel(string? AssetId, AssetType AssetType)
{
    /// <summary>Money is shown as a pile: a single coin stands for a price.</summary>
    public BundleRewardImageModel(BundleRewardItem item)
        : this(item.AssetId, item.AssetType == AssetType.Currency ? AssetType.CurrencyLarge : item.AssetType)
    {
    }
}
