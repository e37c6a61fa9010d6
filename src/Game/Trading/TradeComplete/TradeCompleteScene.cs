/*
 * Builds the dialog that tells of a sale, with a loader that goes back on an error, and offers the
 * same view with sample data as a test scene.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.TradeComplete;

/// <summary>The dialog that opens by itself when one of the player's cards has been sold.</summary>
static class TradeCompleteScene
{
    /// <summary>
    /// The route carries no id: TradingService passes the command's id and the sale as parameters
    /// when it pushes it.
    /// </summary>
    public const string Name = "TradingTradeComplete", Route = "/frontend/trade-complete";

    public static SceneObject Build() =>
        new TradingTradeCompleteLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name).And(new DialogFade());

    [TestScene("market-sold")]
    static SceneObject Try() => MarketExamples.Scene(new TradingTradeCompleteViewModel
    {
        Model = new(
            MarketExamples.Wallet, MarketExamples.Copy, new() { Name = "Pia.V", Line = new("trading.sold.buyer", "Ama Quillard") },
            MarketExamples.Gold(45), MarketExamples.Gold(6), MarketExamples.Gold(39)),
    });
}
