using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>An offer among others of its kind.</summary>
/// <param name="Name">None for what its picture says all about.</param>
public sealed record SmallStoreItemModel(LocTextData? Name, StoreItemAmountModel? ItemAmount, StoreBuyButtonModel StoreBuyButtonModel)
{
    public SmallStoreItemModel(StoreItemData item, Action? onBuyPressed, Action? onInfoPressed)
        : this(item.Name.Length > 0 ? item.Title() : default(LocTextData?), StoreItemAmountModel.Of(item), new(item, onBuyPressed))
    {
        (BannerText, HideBackgound) = (item.BannerText, item.HideBackgound);
        OnInfoPressed = item.AdditionalText.Length > 0 ? onInfoPressed : null;
    }

    public string BannerText { get; init; } = "";

    /// <summary>There are no rings behind the picture.</summary>
    public bool HideBackgound { get; init; }

    /// <summary>None when there is no more to say about it.</summary>
    public Action? OnInfoPressed { get; init; }
}
