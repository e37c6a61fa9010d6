/*
 * Lays out the market's page and passes each new model on to its parts. The constructor places the
 * shared bars at the top, the buy and sell sides in the same space below, and the drawer last.
 * Show then makes one side active and fills only that side's grid, while the bars and the drawer
 * get their models on either tab.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Seasons;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Trading.Page;

/// <summary>The market's page. Each side has a grid of its own, so that a look at the other one doesn't lose the player's place.</summary>
public sealed class TradingScreenViewModel : ModelView<TradingScreenModel>
{
    const float TabBarHeight = Stage.Height - FrontendPage.Height;

    readonly TopBarViewModel _topBar = new();
    readonly TradingTabContainerViewModel _tabs = new();
    readonly CardCollectionSeasonPickerViewModel _seasonPicker = new();
    readonly CardCollectionFilterViewModel _searchBar = new();
    readonly Button _buyingHelp = IconButton("info", iconSize: 44).Named("Buying help");
    readonly OrderGrid _offers = new("handbag"), _ownOrders = new("tag");
    readonly TradingSellDrawerViewModel _sellDrawer = new();

    public TradingScreenViewModel()
    {
        // Ties the foot of the sell grid to the drawer, with the tab bar's height as the least
        // offset.
        var clearOfDrawer = new SetRectTransformOffsetToOtherSideLength { Other = _sellDrawer, MinOffset = TabBarHeight };
        // Both sides start hidden, since only the first model tells which one to show.
        BuySide = new SceneObject("Buy", _buyingHelp.At(400, 44, 84, 84), _offers.Fill(new Insets(0, 488, 0, TabBarHeight))).Hidden();
        SellSide = new SceneObject("Sell",
            Text("trading.onSale", Letters.Dela(46)).At(32, 494, 1016, 70),
            _ownOrders.Fill(new Insets(0, 572, 0, TabBarHeight)).And(clearOfDrawer)).Hidden();
        this.Children(Frames.Page(
            Text("trading.title", Letters.Dela(76)).At(32, 36, 360, 100),
            _topBar.At(500, 46, 548, 80),
            _tabs.At(32, 152, 1016, 104),
            _seasonPicker.At(32, 276, 1016, 84),
            _searchBar.At(32, 380, 1016, 88),
            BuySide,
            SellSide,
            _sellDrawer));
    }

    /// <summary>Active on its own tab only, and so is whatever is put on it.</summary>
    public SceneObject BuySide { get; }

    /// <inheritdoc cref="BuySide"/>
    public SceneObject SellSide { get; }

    /// <summary>
    /// Looks the model up at each click, so the handler needn't be renewed with the model and does
    /// nothing before there is one.
    /// </summary>
    protected override void Awake() => _buyingHelp.Clicked += () => Model?.OnBuyingHelpPressed?.Invoke();

    protected override void Show(TradingScreenModel model)
    {
        _topBar.Model = model.TopBarModel;
        _tabs.Model = model.TabContainerModel;
        _seasonPicker.Model = model.CardCollectionSeasonPickerModel;
        _searchBar.Model = model.CardCollectionFilterModel;
        // Not awaited, so the rest of the page is filled without waiting for the drawer.
        _sellDrawer.TransitionToModel(model.TradingSellDrawerModel).RunOn();

        var isBuying = model.Mode == TradingTab.Buy;
        (BuySide.Active, SellSide.Active) = (isBuying, !isBuying);
        // Narrowing is checked before the side: a filtered list that comes up empty names the
        // filter as the reason on both tabs.
        var whyEmpty = model.IsNarrowed ? "trading.empty.filter" : isBuying ? "trading.empty.buy" : "trading.empty.sell";
        (isBuying ? _offers : _ownOrders).Show(model.CardList, model.Filter, whyEmpty);
    }
}
