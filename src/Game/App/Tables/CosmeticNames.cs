using Fieldmark.Game.LiveAssets;

namespace Fieldmark.Game.App.Tables;

/// <summary>What the kinds of cosmetics are called, by what their pictures show.</summary>
public static class CosmeticNames
{
    public static BaseMapping<AssetType, LocalizedString> AssetTypeToLocalizedStringMapping { get; } = new(AssetType.StoreItem, default,
        new(AssetType.Avatar, "cosmetics.avatar"),
        new(AssetType.Banner, "cosmetics.banner"),
        new(AssetType.Ball, "cosmetics.ball"),
        new(AssetType.CardBack, "cosmetics.cardBack"));
}
