using Fieldmark.Client.Ui;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Trading.Pieces;
using static Fieldmark.Client.Ui.Configured.ConfigurablePopup;

namespace Fieldmark.Game.Trading.Page;

/// <summary>The fourth page of the home screen: the market, and what explains it.</summary>
static class TradingPage
{
    public static SceneObject Build()
    {
        var view = new TradingScreenViewModel();
        var welcome = Explanation("welcome", "trading", view);
        var buying = Explanation("buying", "trading-buy", view.BuySide);
        var selling = Explanation("selling", "trading-sell", view.SellSide);
        return new SceneObject("Trading", view, welcome, buying, selling).And(
            new TradingScreenLocationLoader { ViewModel = view, Welcome = welcome, BuyingHelp = buying, SellingHelp = selling });
    }

    /// <summary>A popup that opens by itself when a new player first sees what it explains.</summary>
    static GenericInfoPopupViewModel Explanation(string topic, string lesson, SceneObject explained)
    {
        var popup = new GenericInfoPopupViewModel($"trading.help.{topic}.title", $"trading.help.{topic}.text", "common.ok");
        explained.And(new ConfigurablePopup($"/frontend/popups/{lesson}") { OnlyOnTab = FrontendTabFlags.Trading, PopupObject = popup });
        return popup.And(new OverPages()).Hidden();
    }

    [TestScene("market-buy")]
    static SceneObject TryBuying() => Try(TradingTab.Buy, 8);

    [TestScene("market-sell")]
    static SceneObject TrySelling() => Try(TradingTab.Sell, 3);

    [TestScene("market-sell-empty")]
    static SceneObject TryWithNothing() => Try(TradingTab.Sell, 0);

    static SceneObject Try(TradingTab tab, int count)
    {
        var orders = Enumerable.Range(0, count).Select(i => new TradingCardModel(MarketExamples.Card, TradingCardMode.TradeListing, i % 3 == 0)
        {
            InstantBuyPrice = MarketExamples.Gold(2 + 60 * i * i * i),
            TimeRemainingModel = tab == TradingTab.Buy ? MarketExamples.TimeLeft(0.9 + 3 * i * i) : null,
        });
        var setAside = Enumerable.Range(0, 2 * count)
            .Select(i => new TradingCardModel(MarketExamples.Card, TradingCardMode.TransferList, i == 1, CopyCount: 1 + i % 3 * 6));
        return MarketExamples.Scene(new TradingScreenViewModel
        {
            Model = new(tab, [.. orders])
            {
                TopBarModel = MarketExamples.Wallet,
                TabContainerModel = new() { Models = [.. Enum.GetValues<TradingTab>().Select(type => new TradingTabModel(type) { Selected = type == tab })] },
                CardCollectionSeasonPickerModel = new(new SeasonButtonModel("Season 3"), HasPreviousSeason: true, HasNextSeason: false),
                CardCollectionFilterModel = new(),
                TradingSellDrawerModel = new(new() { Models = [.. setAside] }, static () => { }) { Show = tab == TradingTab.Sell },
            },
        });
    }
}
