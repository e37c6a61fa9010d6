using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.BuyCard;

/// <summary>How far a purchase has come.</summary>
public enum PurchaseState
{
    Open,
    Buying,
    Bought,

    /// <summary>Sold to somebody else, taken back or expired.</summary>
    Gone,
}

/// <summary>Somebody else's offer.</summary>
/// <param name="Missing">What the player lacks of the price.</param>
public sealed record TradingBuyCardModel(TradedCopyModel Copy, Price InstantBuyPrice, int Missing, PurchaseState State)
{
    public required TopBarModel TopBarModel { get; init; }

    public required PlayerNameplateModel SellerPlayerNameplateModel { get; init; }

    public required TradingBuyCardDrawerModel TradingBuyCardDrawerModel { get; init; }

    public Action? OnInstantBuyPressed { get; init; }
}

/// <summary>What other copies went for; not known before the player has asked.</summary>
public sealed record TradingBuyCardDrawerModel(PriceHistoryModel? PriceHistoryModel, Action OnPriceHistoryPressed)
    : CardCollectionDrawerModel;
