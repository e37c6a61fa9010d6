/*
 * Carries everything the dialog shows at one moment from the loader to the view, which gets a
 * whole new record for each change.
 */
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.BuyCard;

/// <summary>Somebody else's offer.</summary>
/// <param name="Missing">What the player lacks of the price.</param>
public sealed record TradingBuyCardModel(TradedCopyModel Copy, Price InstantBuyPrice, int Missing, PurchaseState State)
{
    public required TopBarModel TopBarModel { get; init; }

    public required PlayerNameplateModel SellerPlayerNameplateModel { get; init; }

    public required TradingBuyCardDrawerModel TradingBuyCardDrawerModel { get; init; }

    /// <summary>
    /// Null where there is nothing to start, as in the test scenes.
    /// </summary>
    public Action? OnInstantBuyPressed { get; init; }
}
