using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.BuyCard;

/// <summary>What other copies went for; not known before the player has asked.</summary>
public sealed record TradingBuyCardDrawerModel(TradingCardContainerModel? PriceHistoryCardContainerModel, Action OnPriceHistoryPressed)
    : CardCollectionDrawerModel;
