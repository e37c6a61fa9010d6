/*
 * Describes one owned cosmetic for its tile, with the press handed in as an action. PictureOf is
 * shared with the tabs, which look up their titles by its result.
 */
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Customisation;

/// <summary>A cosmetic that the player owns.</summary>
public sealed record CustomisationItemModel(string Id, CosmeticType Type, bool Equipped, bool New, Action OnItemClicked)
{
    /// <summary>
    /// Avatar is the fallback, so Invalid or a kind not listed here gives an avatar too.
    /// </summary>
    public static AssetType PictureOf(CosmeticType type) => type switch
    {
        CosmeticType.Ball => AssetType.Ball,
        CosmeticType.Banner => AssetType.Banner,
        CosmeticType.CardBack => AssetType.CardBack,
        _ => AssetType.Avatar,
    };
}

/// <summary>The cosmetics of one kind.</summary>
public sealed class CustomisationItemContainerModel : BaseContainerModel<CustomisationItemModel>;
