using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Store.Tiles;

namespace Fieldmark.Game.Store.Preview;

/// <summary>The question before a purchase.</summary>
/// <param name="Balance">What the player has of the currency that it costs; none for money.</param>
/// <param name="TakesLong">The purchase is still under way after a while. The player is told that he needn't wait for it.</param>
public sealed record PurchasePreviewPopupModel(
    StoreItemData Item, StoreBuyButtonModel StoreBuyButtonModel, CurrencyItemModel? Balance, bool TakesLong = false);
