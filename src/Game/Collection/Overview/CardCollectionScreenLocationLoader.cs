/*
 * Drives the cards page from the address to the finished model. Initialise combines the services'
 * streams into five partial states; CreateModel applies what the address asks for, enters the tab
 * through Enter and returns Models, which joins the states and turns them into a screen model in
 * ModelOf. The shown season, the present tab and the chosen deck are shared between these steps,
 * so a change to the season goes through ShowSeason and a change of tab through Enter, which keep
 * filter and release estimate in step.
 */
using System.Reactive.Linq;
using System.Runtime.CompilerServices;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Client.Ui.Seasons;
using static Fieldmark.Game.Collection.Overview.CardsPageState;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>
/// Makes the cards page anew whenever something changes that it shows, at most once a frame. The address chooses the tab
/// ("CardCollectionTab"), and may ask for a season ("seasonId") and a deck ("DeckId").
/// </summary>
public sealed class CardCollectionScreenLocationLoader(CardsPagePopups popups)
    : BaseScreenLocationLoader<CardCollectionScreenViewModel, CardCollectionScreenModel?>
{
    /// <summary>
    /// Null until a season has been shown for the first time; from then on it keeps a season, also
    /// while the player is on other pages.
    /// </summary>
    readonly ReactiveProperty<Season?> _season = new(null);

    /// <summary>Entries of the history whose season and deck were shown. Coming back to one leaves the player's own choice alone.</summary>
    readonly ConditionalWeakTable<Parameters, Parameters> _visited = [];

    ICardCollectionService _collection = null!;
    ICardReleasingService _releasing = null!;
    ISeasonsService _seasons = null!;
    IObservable<SeasonState> _seasonStates = null!;
    IObservable<CardState> _cardStates = null!;
    IObservable<DeckState> _deckStates = null!;
    IObservable<PrintingState> _printingStates = null!;
    IObservable<ReleaseState> _releaseStates = null!;
    CardGrid _grid = null!;
    DrawerModels _drawers = null!;
    DeckEdits _deckEdits = null!;
    /// <summary>
    /// The tab last entered, or null away from the page. Enter compares against it to tell a real
    /// change from a repeated visit.
    /// </summary>
    CardCollectionTab? _tab;

    /// <summary>The latest list that had cards in it. Each deck has its own, since it leaves out what the deck holds.</summary>
    (CardCollectionTab Tab, string? DeckId, CardFilterParameters FilterParameters)? _found;

    /// <summary>
    /// Only puts the streams together; they run once the result of Models is subscribed to. The
    /// drawers have to be made before the deck and release states, which read their DeckId and
    /// IsBulkReleasing.
    /// </summary>
    void Initialise(
        IFrontendService frontend, ICardCollectionService collection, IDecksService decks, ICardReleasingService releasing,
        ICardPrintingService printing, ITradingService trading, ISeasonsService seasons, IConfigService config, IAnalyticsService analytics,
        Runtime runtime)
    {
        (_collection, _releasing, _seasons) = (collection, releasing, seasons);
        _grid = new(decks, printing, releasing, trading, popups, Open);
        _drawers = new(decks, printing, releasing, trading, runtime.Texts, popups, Open);
        _deckEdits = new(decks, analytics);

        // OfType lets no null season through, so there is no state, and no page, before ShowSeason
        // has run.
        _seasonStates = _season.OfType<Season>().CombineLatest(
            seasons.AllActiveAndPreviousSeasons, seasons.AllActiveSeasons, seasons.IsInfoPopupAvailable,
            (shown, begun, active, hasInfo) => new SeasonState(shown, begun ?? [], active?.Any(on => on.Id == shown.Id) == true, hasInfo));
        // Before the cards and their copies have arrived, the page would say that there are none.
        var hasCards = frontend.OnCardInventoryChanged
            .CombineLatest(collection.OnDataChanged, (copies, all) => copies != null && all.Count > 0);
        // Take(1) makes this a gate that opens once: a collection that is empty later on still
        // reaches the page.
        _cardStates = hasCards.Where(has => has).Take(1).CombineLatest(
            collection.OnFilteredCardsChanged, collection.OnSeasonFilteredCardsChanged, collection.OnDataChanged,
            trading.OnTransferListChanged, config.GetConfig<FrontendCollectionConfig>(FrontendCollectionConfig.Path),
            (_, filtered, ofSeason, all, listed, settings) => new CardState(filtered, ofSeason.Cards, all, listed, settings.ShowScore));
        _deckStates = decks.OnDecksChanged.CombineLatest(_drawers.DeckId, (all, chosen) => new DeckState(all, chosen));
        _printingStates = printing.OnBasketChanged.CombineLatest(printing.OnOrderStatusChanged, frontend.OnPrintingSummaryChanged,
            (basket, status, summary) => new PrintingState(basket, status, summary));
        // Without pricing the batch size becomes 0, which hides the count in the release drawer.
        // Equal states in a row are dropped.
        _releaseStates = releasing.OnMassReleaseInfoChanged.CombineLatest(frontend.OnCardTierPricingChanged, _drawers.IsBulkReleasing,
            (estimate, pricing, isRunning) => new ReleaseState(estimate, pricing?.BulkReleaseBatchNum ?? 0, isRunning))
            .DistinctUntilChanged();
    }

    public override void OnFocusLost() => _deckEdits.Finish();

    protected override async Task<IObservable<CardCollectionScreenModel?>?> CreateModel(Parameters? parameters)
    {
        // Missing parameters count as another page too.
        if (parameters?.GetParam<FrontendTab>("FrontendTab") != FrontendTab.Cards)
        {
            Enter(null);
            return WhileAway();
        }
        // Entries are told apart by reference, so a new visit to the same address is asked for
        // again. The table holds them weakly and doesn't keep old history alive.
        if (_visited.TryAdd(parameters, parameters))
            await ShowWhatIsAskedFor(parameters);
        // Reached with null when the address named no season and none was shown before. Otherwise
        // the season of the last visit stays.
        if (_season.Value == null)
            ShowSeason(await _seasons.ActiveOrPreviousSeason.FirstAsync() ?? throw new InvalidDataClientException("activeSeason", this));
        var tab = parameters.GetParam<CardCollectionTab>("CardCollectionTab");
        // Comes before Models, so that the tab's filter override is set when the first model is
        // made.
        Enter(tab);
        return Models(tab);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _deckEdits.Dispose();
        _drawers.Verdicts.Stop();
        _releasing.SetSeason(null);
        _collection.ForgetSearch();
    }

    /// <summary>
    /// Deck and season are independent: an address with only "DeckId" changes the deck and leaves
    /// the season. An unknown "seasonId" is an error and doesn't fall back to the active season.
    /// </summary>
    async Task ShowWhatIsAskedFor(Parameters parameters)
    {
        if (parameters.TryGetParam<string>("DeckId", out var deckId))
            _drawers.DeckId.Value = deckId;
        if (!parameters.TryGetParam<string>("seasonId", out var seasonId))
            return;
        var begun = await _seasons.AllActiveAndPreviousSeasons.FirstAsync();
        ShowSeason(begun?.FirstOrDefault(season => season.Id == seasonId) ?? throw new InvalidDataClientException("activeSeason", this));
    }

    /// <param name="tab">None when the player goes to another page.</param>
    void Enter(CardCollectionTab? tab)
    {
        // A repeated visit to the same tab leaves an open question where it is.
        if (tab != _tab)
            popups.HideAll();
        // Forgets the search on leaving the page, but not on a change between tabs.
        if (tab == null && _tab != null)
            _collection.ForgetSearch();
        _tab = tab;
        // Also true for null, so deck edits are finished when the player leaves the page from the
        // decks tab.
        if (tab != CardCollectionTab.Decks)
        {
            _deckEdits.Finish();
            _drawers.Verdicts.Stop();
        }
        if (tab != null)
            _collection.SetFilterOverride(CardGrid.OverrideOf(tab.Value));
        // Has to come after _tab is set, since it reads it.
        EstimateIfSeen();
    }

    void ShowSeason(Season season)
    {
        // The filter moves first, so whoever reacts to _season finds the cards' filter already on
        // the new season.
        _collection.SetFilterParameters(_collection.CardFilterParameters with { Season = season.SeasonNumber });
        _season.Value = season;
        EstimateIfSeen();
    }

    /// <summary>
    /// Passes on a season only while the releasing tab is open, and null otherwise, so changing tab
    /// or season both have to call it.
    /// </summary>
    void EstimateIfSeen() => _releasing.SetSeason(_tab == CardCollectionTab.Releasing ? _season.Value?.Id : null);

    /// <summary>The page stays as it was left. It is filled once before the first visit, for it slides by on the way elsewhere.</summary>
    IObservable<CardCollectionScreenModel?> WhileAway()
    {
        var nothing = Observable.Return<CardCollectionScreenModel?>(null);
        if (_season.Value != null)
            return nothing;
        // Gives null at once, then a single model of the view tab as soon as a season is known.
        // ShowSeason sets _season on the way, so later absences end at the check above.
        return nothing.Concat(_seasons.ActiveOrPreviousSeason.OfType<Season>().Take(1).SelectMany(season =>
        {
            _collection.RemoveFilterOverride();
            ShowSeason(season);
            return Models(CardCollectionTab.View).Take(1);
        }));
    }

    /// <summary>
    /// Waits for every partial state to arrive once, then makes a model from the latest of each.
    /// Changing the season touches both filter and season; the throttle joins such changes into one
    /// state. The locale's value is ignored, but its change remakes the texts.
    /// </summary>
    IObservable<CardCollectionScreenModel?> Models(CardCollectionTab tab) => _seasonStates
        .CombineLatest(_cardStates, _deckStates, _printingStates, _releaseStates, Runtime.Texts.OnLocaleChanged,
            (seasons, cards, decks, printing, releasing, _) => new CardsPageState(tab, seasons, cards, decks, printing, releasing))
        .ThrottleFrame(Runtime)
        // Every season has its decks, as soon as the player's have arrived.
        .Where(state => tab != CardCollectionTab.Decks || state.SeasonDecks.Length > 0)
        .Select(ModelOf);

    /// <summary>
    /// Not a pure mapping: it updates _found and may clear the search, which is why it runs once
    /// for each state that is let through.
    /// </summary>
    CardCollectionScreenModel ModelOf(CardsPageState state)
    {
        var (tiles, emptyReason) = _grid.Of(state);
        // The player has taken what he looked for, and wants to see the others again.
        var search = (state.Tab, state.Tab == CardCollectionTab.Decks ? state.Deck.Id : null, state.Cards.Filtered.FilterParameters);
        // Clears the search only if the very same one had cards before. Say "ann" finds one card
        // and the player puts it in the deck: the list is now empty, _found still equals the
        // search, and the term goes. A term that found nothing from the start differs from _found
        // and stays, with the empty message.
        if (tiles.Length == 0 && _found == search && !string.IsNullOrEmpty(search.FilterParameters.SearchTerm))
            _collection.ForgetSearch();
        // Null after an empty list, so the same search isn't cleared a second time.
        _found = tiles.Length > 0 ? search : null;
        var (season, begun, _, hasInfo) = state.Seasons;
        return new()
        {
            Mode = state.Tab,
            TabContainerModel = new() { Models = [.. Enum.GetValues<CardCollectionTab>().Select(tab => TabOf(tab, tab == state.Tab))] },
            CardCollectionFilterModel = new(state.Cards.Filtered.FilterParameters)
            {
                IsFilterOn = state.Cards.Filtered.FilterParameters.IsSetUnlike(CardFilterParameters.CardCollectionDefault),
                OnFilterButtonPressed = () => OpenDialog(CollectionRoutes.Filter),
                OnParametersChanged = _collection.SetFilterParameters,
            },
            CardCollectionSeasonPickerModel = CardCollectionSeasonPickerModel.Among(
                begun, season.SeasonNumber, ShowSeason, hasInfo ? shown => OpenDialog(shown.InfoUrl) : null),
            CollectionValueModel = new(state.Cards.Filtered.SeasonCardsValue, state.Cards.ShowScore),
            CardList = tiles,
            EmptyReason = emptyReason,
            Drawer = _drawers.Of(state),
        };
    }

    CardCollectionTabModel TabOf(CardCollectionTab tab, bool isSelected) => new(tab)
    {
        Selected = isSelected,
        // The tab that is there already would only lengthen the way back.
        OnTabClicked = isSelected ? null : () => CardsPage.Open(NavigationService, tab),
    };

    /// <summary>A card's popup shows it as the tab does from which it was opened.</summary>
    void Open(string route, string? cardId) =>
        OpenDialog(route, cardId == null ? null : new() { { "CardId", cardId }, { "CardCollectionTab", _tab ?? CardCollectionTab.View } });
}
