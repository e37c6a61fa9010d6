/*
 * Draws the market's two tabs, choosing title and icon by the tab's type.
 */
using Fieldmark.Client.Ui.Tabs;

namespace Fieldmark.Game.Trading.Page;

/// <summary>"Buy" or "Sell".</summary>
public sealed class TradingTabViewModel : TabViewModel<TradingTabModel>
{
    public TradingTabViewModel() : base(Axis.Horizontal) => (Title.Style, IconSize) = (Letters.Bold(46), 52);

    protected override void ShowTitle(TradingTabModel model)
    {
        // Here and below the choice is between Buy and everything else, so a further TradingTab
        // value would look like Sell.
        Title.LocText = model.Type == TradingTab.Buy ? "trading.tabs.buy" : "trading.tabs.sell";
        IconName = model.Type == TradingTab.Buy ? "handbag" : "tag";
    }
}

public sealed class TradingTabContainerViewModel : TabContainerViewModel<TradingTabViewModel, TradingTabContainerModel, TradingTabModel>;
