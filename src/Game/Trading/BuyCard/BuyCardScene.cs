/*
 * Registers the dialog's name and route, builds it with its loader, and offers test scenes that
 * need no loader. The id that UrlOf puts into the route is read back by
 * TradingBuyCardLocationLoader under the name SaleId, so the two must agree.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.BuyCard;

/// <summary>The dialog of somebody else's offer.</summary>
static class BuyCardScene
{
    public const string Name = "TradingBuyCard", Route = "/frontend/trading/buy/:SaleId";

    /// <summary>
    /// The id is escaped because it becomes one segment of the path, which a slash in it would
    /// split.
    /// </summary>
    public static string UrlOf(TradingCardData order) => Route.Replace(":SaleId", Uri.EscapeDataString(order.SellOrderId));

    public static SceneObject Build() =>
        new TradingBuyCardLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name).And(new DialogFade());

    [TestScene("market-buy-card")]
    static SceneObject Try() => Try(missing: 0, PurchaseState.Open);

    [TestScene("market-buy-card-too-dear")]
    static SceneObject TryTooDear() => Try(missing: 15_540, PurchaseState.Open);

    [TestScene("market-buy-card-gone")]
    static SceneObject TryGone() => Try(missing: 0, PurchaseState.Gone);

    /// <summary>
    /// The price is built from what is missing: 15,540 missing makes it 18,000. The drawer stands
    /// open only where nothing is missing.
    /// </summary>
    static SceneObject Try(int missing, PurchaseState state) => MarketExamples.Scene(new TradingBuyCardViewModel
    {
        Model = new(MarketExamples.Copy, MarketExamples.Gold(2460 + missing), missing, state)
        {
            TopBarModel = MarketExamples.Wallet,
            SellerPlayerNameplateModel = new() { Name = "Osric_77", Line = "trading.buy.seller", CompetitionActive = true },
            TradingBuyCardDrawerModel = new(MarketExamples.History, static () => { }) { Show = missing == 0 },
        },
    });
}
