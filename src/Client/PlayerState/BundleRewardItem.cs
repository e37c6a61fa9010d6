using Fieldmark.Client.LiveAssets;
using Games.Corvane.TesselMobilePresentation.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>One of the things that an offer or a reward holds, as it is shown.</summary>
public sealed record BundleRewardItem(string AssetId, AssetType AssetType, int Count)
{
    public BundleRewardItem(BundleVisualItem item, IGameLogger logger) : this(item.Id, item.Type.Parse(logger), item.Count)
    {
    }

    public static BundleRewardItem[] From(BundleVisual? visual, IGameLogger logger) =>
        [.. visual?.Items.Select(item => new BundleRewardItem(item, logger)) ?? []];
}
