using Fieldmark.Client.Ui.Panels;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.TradeComplete;

/// <summary>A sale, as its seller hears of it.</summary>
public sealed record TradingTradeCompleteModel(
    TopBarModel TopBarModel, TradedCopyModel Copy, PlayerNameplateModel BuyerPlayerNameplateModel,
    Price SellPrice, Price TransactionFee, Price GainAmount);
