using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.CreateSale;

/// <summary>A sale while its seller thinks about it.</summary>
/// <param name="PriceHistoryModel">None until the backend has answered.</param>
/// <param name="SellingEnabled">False while the order is on its way.</param>
public sealed record TradingCreateSaleModel(
    TopBarModel TopBarModel, TradedCopyModel Copy, SaleTerms Terms, TradingCardContainerModel? PriceHistoryModel, bool SellingEnabled)
{
    public required FormattedInputFieldModel InstantBuyPriceInputFieldModel { get; init; }

    /// <summary>Which of the times on offer is chosen at first.</summary>
    public int Duration { get; init; }

    public Action<int>? OnDurationChosen { get; init; }

    /// <summary>With the days that are chosen.</summary>
    public Action<int>? OnCreateOfferPressed { get; init; }

    public Action? OnHelpPressed { get; init; }
}
