/*
 * Maps asset types to picture formats by equal name, and the backend's bundle item types to asset
 * types through a switch.
 */
using Fieldmark.Art;
using Type = Games.Corvane.TesselMobilePresentation.V1.BundleVisualItem.Types.Type;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Which assets show what the backend names, and in which shape.</summary>
public static class AssetTypeExtensions
{
    /// <summary>
    /// GetNames orders by value, so an index equals the enum's number only while the values run
    /// from 0 without gaps: Ball = 2 finds its format at Formats[2]. A type without a format of the
    /// same name leaves null here, on which GetFormat throws.
    /// </summary>
    static readonly PictureFormat?[] Formats =
        [.. Enum.GetNames<AssetType>().Select(static name => LivePictures.Formats.FirstOrDefault(format => $"{format.Kind}" == name))];

    /// <summary>How large the pictures of a type are.</summary>
    public static PictureFormat GetFormat(this AssetType type) =>
        Formats[(int)type] ?? throw new ArgumentOutOfRangeException(nameof(type), type, "There are no pictures of this type.");

    public static AssetType Parse(this Type itemType, IGameLogger logger)
    {
        switch (itemType)
        {
            case Type.Avatar: return AssetType.Avatar;
            case Type.Ball: return AssetType.Ball;
            case Type.Banner: return AssetType.Banner;
            case Type.CardBack: return AssetType.CardBack;
            case Type.Card: return AssetType.Character;
            case Type.Pack: return AssetType.Pack;
            case Type.Currency: return AssetType.Currency;
            case Type.StoreItem: return AssetType.StoreItem;
            case Type.Pass: return AssetType.PassLarge;
            case Type.BundleVisual: return AssetType.BundleVisual;
            // An unknown type is logged and passes as a store item, so callers get no exception.
            default:
                logger.ErrorFormat("Unhandled BundleVisualItem.Type: {0}", itemType);
                return AssetType.StoreItem;
        }
    }
}
