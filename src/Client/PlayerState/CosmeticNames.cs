using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Client.PlayerState;

/// <summary>What the kinds of cosmetics are called, by what their pictures show.</summary>
public static class CosmeticNames
{
    public static BaseMapping<AssetType, LocalizedString> AssetTypeToLocalizedStringMapping { get; } = new(AssetType.StoreItem, default,
        new(AssetType.Avatar, "cosmetics.avatar"),
        new(AssetType.Banner, "cosmetics.banner"),
        new(AssetType.Ball, "cosmetics.ball"),
        new(AssetType.CardBack, "cosmetics.cardBack"));
}
