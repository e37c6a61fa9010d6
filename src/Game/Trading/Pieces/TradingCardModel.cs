/*
 * Carries what a market tile shows, and groups such tiles for the lists. The optional members
 * decide what TradingCardViewModel displays: a null price or time hides its part. Tiles lie either
 * in one flat list or in rows, where each row is a container of its own.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Widgets;
using Games.Corvane.TesselMobilePresentation.Trading.V1;

namespace Fieldmark.Game.Trading.Pieces;

/// <summary>A card in one of the market's lists.</summary>
public sealed record TradingCardModel(CardData Card, TradingCardMode Mode, bool IsPrintable, int CopyCount = 1)
{
    public Price? InstantBuyPrice { get; init; }

    public TimeRemainingModel? TimeRemainingModel { get; init; }

    /// <summary>
    /// Null makes the card unpressable, as the tile's card button is then not interactable.
    /// </summary>
    public Action? OnCardPressed { get; init; }

    public Action? OnSellPressed { get; init; }
}

public sealed class TradingCardContainerModel : BaseContainerModel<TradingCardModel>
{
    /// <summary>What copies of a card went for lately, the latest first.</summary>
    public static TradingCardContainerModel OfSales(CardData card, GetSellOrderCreationViewModelResponse sales) => new()
    {
        Models = [.. sales.RecentlySold.Select(sale => new TradingCardModel(card, TradingCardMode.TradeListing, sale.Printable)
        {
            InstantBuyPrice = new(sale.BoughtAtPrice, sale.CurrencyId),
        })],
    };
}

public sealed class TradingCardLargeCapacityContainerModel : BaseLargeCapacityContainerModel<TradingCardModel>;

/// <summary>Any number of tiles, row by row.</summary>
public sealed class TradingCardRowContainerModel : BaseLargeCapacityContainerModel<TradingCardContainerModel>
{
    /// <summary>
    /// Seven tiles with three per row give rows of 3, 3 and 1. Chunk throws when numPerRow is below
    /// 1.
    /// </summary>
    public TradingCardRowContainerModel(IEnumerable<TradingCardModel> cardModels, int numPerRow) =>
        Models = [.. cardModels.Chunk(numPerRow).Select(static row => new TradingCardContainerModel { Models = row })];
}
