/*
 * Turns the state of the trading, season, card and wallet services into the model of the market's
 * page, and runs the search for others' orders. CreateModel is the way in: for another tab it
 * closes the help popups, ends the search and forgets its results; for the trading tab it picks a
 * season if none is set, starts a search when the buy side needs one, and returns the stream built
 * by Models. StopSearching clears _searching, so that a later visit to the buy side can start
 * again.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Client.Ui.Seasons;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.BuyCard;
using Fieldmark.Game.Trading.CreateSale;
using Fieldmark.Game.Trading.Pieces;
using Fieldmark.Game.Trading.SellCard;
using Grpc.Core;

namespace Fieldmark.Game.Trading.Page;

/// <summary>Feeds the market's page while its tab is chosen, and keeps the search open from the first look at the offers on.</summary>
public sealed class TradingScreenLocationLoader : BaseScreenLocationLoader<TradingScreenViewModel, TradingScreenModel?>
{
    ITradingService _trading = null!;
    ICardDataService _cards = null!;
    IFrontendService _frontend = null!;
    ISeasonsService _seasons = null!;
    /// <summary>
    /// Null when no search is wanted. CreateModel starts one only then, so two visits in a row
    /// don't open two.
    /// </summary>
    CancellationTokenSource? _searching;
    bool _hasBeenFilled;

    public required SceneObject Welcome { get; init; }

    public required SceneObject BuyingHelp { get; init; }

    public required SceneObject SellingHelp { get; init; }

    void Initialise(ITradingService trading, ICardDataService cards, IFrontendService frontend, ISeasonsService seasons) =>
        (_trading, _cards, _frontend, _seasons) = (trading, cards, frontend, seasons);

    protected override async Task<IObservable<TradingScreenModel?>?> CreateModel(Parameters? parameters)
    {
        // Missing parameters count as another tab.
        if (parameters == null || !parameters.TryGetParam<FrontendTab>("FrontendTab", out var page) || page != FrontendTab.Trading)
        {
            Welcome.Active = BuyingHelp.Active = SellingHelp.Active = false;
            StopSearching();
            _trading.ForgetSearch();
            // The page stays as it is while it slides away.
            var nothing = Observable.Return<TradingScreenModel?>(null);
            // The null comes out first either way. FirstLook follows only as long as the page has
            // never been filled, so later departures don't fill it again.
            return _hasBeenFilled ? nothing : nothing.Concat(FirstLook());
        }
        _hasBeenFilled = true;
        // Takes the first value as it is, so a null season fails the page at once, whereas
        // FirstLook skips nulls and waits for a season.
        ChooseAtFirst(await _seasons.ActiveOrPreviousSeason.FirstAsync() ?? throw new InvalidDataClientException("activeSeason", this));

        var tab = parameters.GetParam<TradingTab>("TradingTab");
        // The sell tab neither starts nor stops a search, so one begun on the buy tab runs on
        // while the player switches between the two.
        if (tab == TradingTab.Buy && _searching == null)
            Search((_searching = new()).Token);
        return Models(tab);
    }

    /// <summary>
    /// The search has a token of its own and doesn't end with the model's stream, so it must be
    /// stopped here as well.
    /// </summary>
    protected override void OnDestroy()
    {
        base.OnDestroy();
        StopSearching();
        _trading.ForgetSearch();
    }

    /// <summary>Much runs for the first time when the page is filled. So that happens as soon as it is woken, which is before any visit.</summary>
    IObservable<TradingScreenModel?> FirstLook() =>
        Observable.FromAsync(stop => Runtime.Frames.Until(() => ViewModel.IsLive, stop).AsTask(), Runtime.MainThread)
            .SelectMany(_ => _seasons.ActiveOrPreviousSeason.OfType<Season>().Take(1))
            .Do(ChooseAtFirst)
            .SelectMany(_ => Models(TradingTab.Buy).Take(1))
            .Do(_ => _hasBeenFilled = true);

    /// <summary>
    /// Nothing comes out until orders, top bar, season picker and drawer have each given a value.
    /// After that a change in one of them leads to a whole new model. The tab is fixed for the life
    /// of the stream; choosing the other one goes through navigation and CreateModel, which builds
    /// another stream.
    /// </summary>
    IObservable<TradingScreenModel> Models(TradingTab tab)
    {
        var orders = tab == TradingTab.Buy ? _trading.OnFilteredBuyOffersChanged : _trading.OnFilteredActiveSellOrdersChanged;
        var topBar = _frontend.OnWalletChanged.CombineLatest(_seasons.ActiveOrPreviousSeason, TopBarModel.OfSeason);
        var seasonPicker = _seasons.AllActiveAndPreviousSeasons.CombineLatest(_trading.OnFilterChanged, _seasons.IsInfoPopupAvailable,
            (seasons, filter, hasInfo) =>
                CardCollectionSeasonPickerModel.Among(seasons ?? [], filter.Season ?? 0, Choose, hasInfo ? OpenInfo : null));
        // Needed on the buy tab too, since CombineLatest waits for it; there the drawer is only
        // marked as not shown.
        var drawer = _trading.OnTransferListChanged.CombineLatest(_cards.OnCardDataUpdated, (list, cards) => DrawerOf(list, cards, tab));

        // Orders that aren't known yet become a null list, which the grid shows as loading, while
        // a known but empty list brings up its notice.
        return orders.CombineLatest(topBar, seasonPicker, drawer).ThrottleFrame(Runtime).Select(now =>
            new TradingScreenModel(tab, now.First.IsKnown ? [.. now.First.Cards.Select(order => TileOf(order, tab))] : null)
            {
                TopBarModel = now.Second,
                TabContainerModel = new() { Models = [TabOf(TradingTab.Buy, tab), TabOf(TradingTab.Sell, tab)] },
                CardCollectionSeasonPickerModel = now.Third,
                CardCollectionFilterModel = new(now.First.FilterParameters)
                {
                    IsFilterOn = now.First.FilterParameters.IsSetUnlike(CardFilterParameters.TradingDefault),
                    OnFilterButtonPressed = () => OpenDialog(TradingFilterLocationLoader.Route),
                    OnParametersChanged = _trading.SetFilterParameters,
                },
                TradingSellDrawerModel = now.Fourth,
                OnBuyingHelpPressed = () => BuyingHelp.Active = true,
            });
    }

    /// <summary>
    /// The tab already shown gets no action, so pressing it pushes no further navigation state.
    /// </summary>
    TradingTabModel TabOf(TradingTab type, TradingTab shown) => new(type)
    {
        Selected = type == shown,
        OnTabClicked = type == shown
            ? null
            : () => NavigationService.PushState("/frontend", new() { { "FrontendTab", FrontendTab.Trading }, { "TradingTab", type } }),
    };

    /// <summary>
    /// The tab decides which dialog a press opens and whether time left is given, so a tile must be
    /// built for the side it appears on.
    /// </summary>
    TradingCardModel TileOf(TradingCardData order, TradingTab tab) => new(order.CardData, TradingCardMode.TradeListing, order.IsPrintable)
    {
        InstantBuyPrice = new Price(order.Price, order.CurrencyId),
        TimeRemainingModel = tab == TradingTab.Buy ? new(null, order.ExpiresAt, useNetworkTime: true, formatTime: true) : null,
        OnCardPressed = () => OpenDialog(tab == TradingTab.Buy ? BuyCardScene.UrlOf(order) : SellCardScene.UrlOf(order)),
    };

    /// <summary>
    /// Entries without card data are left out, which also keeps the lookup below from throwing.
    /// They turn up once their card data arrives, because that stream leads to a new drawer model.
    /// </summary>
    TradingSellDrawerModel DrawerOf(TransferList list, IReadOnlyDictionary<string, CardData> cards, TradingTab tab)
    {
        var tiles = list.Entries.Where(entry => cards.ContainsKey(entry.CardId)).Select(entry =>
        {
            // A tile may stand for several copies, and the first instance id is the one put up for
            // sale. The entry must hold at least one id when the tile is pressed.
            void Sell() => OpenDialog(CreateSaleScene.Route, new() { { "CardInstanceId", entry.CardInstanceIds[0] } });

            return new TradingCardModel(cards[entry.CardId], TradingCardMode.TransferList, entry.Printable, entry.CardInstanceIds.Count)
            {
                OnCardPressed = Sell,
                OnSellPressed = Sell,
            };
        });
        return new(new() { Models = [.. tiles] }, () => SellingHelp.Active = true) { Show = tab == TradingTab.Sell };
    }

    /// <summary>
    /// Leaves a season alone that is already in the filter, which the trading service holds and not
    /// this page.
    /// </summary>
    void ChooseAtFirst(Season season)
    {
        if (_trading.CardFilterParameters.Season == null)
            Choose(season);
    }

    /// <summary>
    /// Replaces the season only, so the search term, sorting and other choices survive.
    /// </summary>
    void Choose(Season season) => _trading.SetFilterParameters(_trading.CardFilterParameters with { Season = season.SeasonNumber });

    void OpenInfo(Season season) => OpenDialog(season.InfoUrl);

    /// <summary>What the backend refuses is told, and asked for again when the player comes back.</summary>
    async void Search(CancellationToken stop)
    {
        // An async void method has no caller to catch for it, so failures must end in the handlers
        // here. Their order matters: a search that was told to stop must not reach the ones that
        // call StopSearching, because _searching may belong to a newer search by then.
        try
        {
            // The frame that fills the page has enough to do while it slides in.
            await Runtime.Frames.Next(stop);
            await _trading.StartWatchingSearchSellOrders(stop);
        }
        catch (Exception) when (stop.IsCancellationRequested)
        {
            // The player looks at something else.
        }
        catch (RequestException failure) when (failure.ResponseStatus == StatusCode.Cancelled)
        {
            // The call was cancelled though this side didn't ask for it. That goes unreported, and
            // the next visit to the buy side may start another.
            StopSearching();
        }
        catch (Exception failure)
        {
            StopSearching();
            _ = ErrorService.ReportException(failure);
        }
    }

    void StopSearching()
    {
        // Cancelled before the field is cleared, or nothing would be left to stop the search with.
        // Without a search this does nothing, so it can be called repeatedly.
        _searching?.Cancel();
        _searching = null;
    }
}
