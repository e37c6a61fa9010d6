/*
 * Builds the market page together with its three help popups, and a few test scenes that fill the
 * page with made-up orders. Build creates the view and the popups, ties each popup to the part of
 * the view it explains, and hands them all to one location loader, which feeds the view and can
 * open or close the popups later. The test scenes set the view's model directly, so the loader
 * plays no part in them.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Trading.Pieces;
using static Fieldmark.Client.Ui.Configured.ConfigurablePopup;
using static Fieldmark.Client.Ui.Panels.GenericInfoPopupViewModel;

namespace Fieldmark.Game.Trading.Page;

/// <summary>The fourth page of the home screen: the market, and what explains it.</summary>
static class TradingPage
{
    public static SceneObject Build()
    {
        var view = new TradingScreenViewModel();
        var welcome = Lesson("trading.help.welcome", "TradingScreenPopup", null, "handbag", "tag");
        var buying = Lesson("trading.help.buying", "BuyScreenPopup", "buying", "magnifying-glass", "clock-countdown", "printer");
        var selling = Lesson("trading.help.selling", "SellScreenPopup", "selling", "swap", "coins", "arrow-u-up-left");
        Explain(view, "trading", welcome);
        Explain(view.BuySide, "trading-buy", buying, after: "trading");
        Explain(view.SellSide, "trading-sell", selling);
        return new TradingScreenLocationLoader { ViewModel = view, Welcome = welcome, BuyingHelp = buying, SellingHelp = selling }
            .AsScene("Trading", welcome, buying, selling);
    }

    /// <summary>Lets a popup open by itself when a new player first sees what it explains.</summary>
    static void Explain(SceneObject subject, string config, SceneObject popup, string? after = null)
    {
        popup.And(new OverPages());
        // The argument after sets two things together: the path of the popup that goes first, and
        // OnNextVisit. With "trading" the path becomes /frontend/popups/trading; without it both
        // stay off.
        subject.And(new ConfigurablePopup($"/frontend/popups/{config}")
        {
            OnlyOnTab = FrontendTabFlags.Trading,
            PopupObject = popup,
            After = after == null ? null : $"/frontend/popups/{after}",
            OnNextVisit = after != null,
        });
    }

    [TestScene("market-buy")]
    static SceneObject TryBuying() => Try(TradingTab.Buy, 8);

    [TestScene("market-sell")]
    static SceneObject TrySelling() => Try(TradingTab.Sell, 3);

    [TestScene("market-sell-empty")]
    static SceneObject TryWithNothing() => Try(TradingTab.Sell, 0);

    static SceneObject Try(TradingTab tab, int count)
    {
        var card = MarketExamples.Card;
        var tabs = Enum.GetValues<TradingTab>().Select(type => new TradingTabModel(type) { Selected = type == tab });
        // Powers of i spread the values: the first three prices are 2, 402 and 3202, and the
        // eighth is 137202. On the buy tab the time left runs from 0.9 hours to 147.9 at the
        // eighth.
        var orders = Enumerable.Range(0, count).Select(i => new TradingCardModel(card, TradingCardMode.TradeListing, i % 3 == 0)
        {
            InstantBuyPrice = MarketExamples.Gold(2 + 400 * i * i * i),
            TimeRemainingModel = tab == TradingTab.Buy ? MarketExamples.TimeLeft(0.9 + 3 * i * i) : null,
        });
        // Twice as many tiles as orders, with copy counts that cycle through 1, 7 and 13. A count
        // of zero leaves both lists empty.
        var setAside = Enumerable.Range(0, 2 * count)
            .Select(i => new TradingCardModel(card, TradingCardMode.TransferList, i == 1, CopyCount: 1 + i % 3 * 6));
        return MarketExamples.Scene(new TradingScreenViewModel
        {
            Model = new(tab, [.. orders])
            {
                TopBarModel = MarketExamples.Wallet,
                TabContainerModel = new() { Models = [.. tabs] },
                CardCollectionSeasonPickerModel = new(new SeasonButtonModel("Season 3"), HasPreviousSeason: true, HasNextSeason: false),
                CardCollectionFilterModel = new(),
                TradingSellDrawerModel = new(new() { Models = [.. setAside] }, static () => { }) { Show = tab == TradingTab.Sell },
            },
        });
    }
}
