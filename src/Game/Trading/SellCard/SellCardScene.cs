/*
 * Opens one of the player's own orders as a dialog: UrlOf makes the address, and Build makes the
 * scene, whose loader reads the id from the parameters and goes back on an error.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.SellCard;

/// <summary>The dialog of one of the player's own orders.</summary>
static class SellCardScene
{
    public const string Name = "TradingSellCard", Route = "/frontend/trading/sell/:SaleId";

    /// <summary>
    /// Escaping keeps an id within its segment: a/b becomes a%2Fb.
    /// </summary>
    public static string UrlOf(TradingCardData order) => Route.Replace(":SaleId", Uri.EscapeDataString(order.SellOrderId));

    public static SceneObject Build() =>
        new TradingSellCardLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name).And(new DialogFade());

    [TestScene("market-own-order")]
    static SceneObject Try() => MarketExamples.Scene(new TradingSellCardViewModel
    {
        Model = new(
            MarketExamples.Wallet, MarketExamples.Copy, MarketExamples.TimeLeft(70), MarketExamples.Gold(2400), MarketExamples.Gold(120),
            Missing: 0, static () => { }),
    });
}
