/*
 * Describes one card tile with its price, time left and press actions, and groups tiles for lists,
 * either flat or cut into rows for a grid.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.Page;

/// <summary>A card in one of the market's lists.</summary>
public sealed record TradingCardModel(CardData Card, TradingCardMode Mode, bool IsPrintable, int CopyCount = 1)
{
    public Price? InstantBuyPrice { get; init; }

    public TimeRemainingModel? TimeRemainingModel { get; init; }

    public Action? OnCardPressed { get; init; }

    public Action? OnSellPressed { get; init; }
}

public sealed class TradingCardContainerModel : BaseContainerModel<TradingCardModel>;

public sealed class TradingCardLargeCapacityContainerModel : BaseLargeCapacityContainerModel<TradingCardModel>;

/// <summary>Any number of tiles, row by row.</summary>
public sealed class TradingCardRowContainerModel : BaseLargeCapacityContainerModel<TradingCardContainerModel>
{
    /// <summary>
    /// Chunk leaves a shorter last row: 8 cards at 3 a row give rows of 3, 3 and 2. No cards give
    /// no rows, and a numPerRow below 1 makes it throw.
    /// </summary>
    public TradingCardRowContainerModel(IEnumerable<TradingCardModel> cardModels, int numPerRow) =>
        Models = [.. cardModels.Chunk(numPerRow).Select(static row => new TradingCardContainerModel { Models = row })];
}
