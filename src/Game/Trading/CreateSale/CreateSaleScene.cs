/*
 * Registers the popup's name and route and builds it with its loader. The test scenes fill the
 * view by hand, with one price above the minimum and one below it.
 */
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.CreateSale;

/// <summary>The popup in which a copy of the transfer list is put up for sale.</summary>
static class CreateSaleScene
{
    public const string Name = "TradingCreateSale", Route = "/frontend/trading/create-sale";

    public static SceneObject Build() =>
        new TradingCreateSaleLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    /// <summary>
    /// A price of 45 with a fee of 6 leaves a profit of 39.
    /// </summary>
    [TestScene("market-create-sale")]
    static SceneObject Try() => Try(new SaleTerms(45, 24, 6), MarketExamples.History);

    /// <summary>
    /// 4 is below the minimum of 24, so the minimum is shown in place of fee and profit. The
    /// history is empty here, not null as it is while loading.
    /// </summary>
    [TestScene("market-create-sale-too-low")]
    static SceneObject TryTooLow() => Try(new SaleTerms(4, 24, 6), new() { Models = [] });

    static SceneObject Try(SaleTerms terms, TradingCardContainerModel history) => MarketExamples.Scene(
        new TradingCreateSaleViewModel
        {
            Model = new(MarketExamples.Wallet, MarketExamples.Copy, terms, history, SellingEnabled: true)
            {
                InstantBuyPriceInputFieldModel = new($"{terms.Price}"),
            },
        });
}
