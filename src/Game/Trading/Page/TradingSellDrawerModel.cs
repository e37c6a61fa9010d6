using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.Page;

/// <summary>The transfer list, from which copies are put up for sale.</summary>
public sealed record TradingSellDrawerModel(TradingCardLargeCapacityContainerModel TradingCardContainerModel, Action OnHelpPressed)
    : CardCollectionDrawerModel;
