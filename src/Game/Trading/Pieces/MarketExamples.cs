/*
 * Supplies a card, prices, times and a wallet for the market's test scenes. They share one card,
 * so Scene provides pictures for that one only.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Trading.Pieces;

/// <summary>What the market's test scenes show.</summary>
static class MarketExamples
{
    public static CardData Card => CardScenes.Quillard;

    public static TradedCopyModel Copy => new(Card, IsPrintable: true, null);

    public static TopBarModel Wallet => new(new Dictionary<string, int> { [CurrencyCodes.Gold] = 2460 }, CurrencyCodes.Gold);

    /// <summary>
    /// The second entry, at 61, is the printable one, and 1045 puts a four-digit price among
    /// two-digit ones.
    /// </summary>
    public static TradingCardContainerModel History => new()
    {
        Models = [.. new[] { 48, 61, 1045, 39, 52 }.Select((price, i) =>
            new TradingCardModel(Card, TradingCardMode.TradeListing, i == 1) { InstantBuyPrice = Gold(price) })],
    };

    /// <summary>
    /// Counted from the device's clock at each call, and so marked as not using network time.
    /// </summary>
    public static TimeRemainingModel TimeLeft(double hours) => new(null, DateTime.UtcNow.AddHours(hours), useNetworkTime: false, true);

    public static Price Gold(int amount) => new(amount, CurrencyCodes.Gold);

    /// <summary>The view on a page, with the picture that a backend would have sent.</summary>
    public static SceneObject Scene(SceneObject view) => Frames.Page(view).WithPicturesOf(Card);
}
