/*
 * Keeps one subject per kind of player data and republishes each through IFrontendService.
 * Initialise stores the collaborators and gives PlayerStreams a factory that opens WatchFrontend
 * and WatchCardInventory together for a signed-in player. Frontend messages go through Apply,
 * while inventory pieces are gathered into a batch that reaches _cardInventory in one go. The
 * current tab and the focus come from the callers instead. Initialise has to run before StoreCta
 * or either watch is used, because they read the fields it sets.
 */
using System.Globalization;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.News;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Store;
using Fieldmark.Client.PlayerState.Tutorial;
using Games.Corvane.TesselMobilePresentation.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>
/// Holds the player's two streams open and keeps the latest value of everything they tell. How a message becomes values stands in the
/// other half of this class.
/// </summary>
public sealed partial class FrontendService : IFrontendService, IDisposable
{
    /// <summary>
    /// Time passing raises no event, so StoreCta looks at the clock this often, five times a
    /// second.
    /// </summary>
    static readonly TimeSpan BadgeInterval = TimeSpan.FromSeconds(0.2);

    /// <summary>
    /// Each subject replays its present value to a new listener, and null means that nothing is
    /// known yet, so listeners have to cope with null first.
    /// </summary>
    readonly BehaviorSubject<IReadOnlyDictionary<string, CurrencyUpsellItemData>?> _currencyUpsellItems = new(null);
    readonly BehaviorSubject<CardInventoryData?> _cardInventory = new(null);
    readonly BehaviorSubject<IReadOnlyList<Deck>?> _decks = new(null);
    readonly BehaviorSubject<PlayerProfile?> _profile = new(null);
    /// <summary>
    /// Cannot be null, so the earliest possible date stands for unknown. StoreCta compares it like
    /// any other time and finds it in the past.
    /// </summary>
    readonly BehaviorSubject<DateTime> _freePackTime = new(DateTime.MinValue);
    readonly BehaviorSubject<AdPackStatus?> _adPackStatus = new(null);
    readonly BehaviorSubject<ChallengeData?> _challenges = new(null);
    readonly BehaviorSubject<ChallengeEventData?> _challengeEvent = new(null);
    readonly BehaviorSubject<CosmeticsData?> _cosmetics = new(null);
    readonly BehaviorSubject<IReadOnlyDictionary<string, int>?> _wallet = new(null);
    readonly BehaviorSubject<StoreItemData[]?> _storeItems = new(null);
    readonly BehaviorSubject<StoreCategoriesData[]?> _storeCategories = new(null);
    readonly BehaviorSubject<PrintingSummary?> _printingSummary = new(null);
    readonly BehaviorSubject<TransferListData?> _transferList = new(null);
    readonly BehaviorSubject<ActiveSellOrderData?> _activeSellOrderData = new(null);
    readonly BehaviorSubject<CardReleaseTierPricing?> _cardTierPricing = new(null);
    readonly BehaviorSubject<AcademyStage?> _nextAcademyStage = new(null);
    readonly BehaviorSubject<LockStatus?> _competitiveLockStatus = new(null);
    readonly BehaviorSubject<CompetitionStatus?> _competitionStatus = new(null);
    readonly BehaviorSubject<InfoLink[]?> _accountConnections = new(null);
    readonly BehaviorSubject<IReadOnlyDictionary<string, NewsItem>?> _newsItems = new(null);
    readonly BehaviorSubject<Season[]?> _seasons = new(null);
    readonly BehaviorSubject<SeasonCardCollection[]?> _cardCollectionStatus = new(null);
    /// <summary>
    /// This and _inFocus are set by callers through SetCurrentTab and SetFrontendFocus.
    /// </summary>
    readonly BehaviorSubject<FrontendTab?> _currentTab = new(null);
    readonly BehaviorSubject<bool> _inFocus = new(false);

    readonly CompositeDisposable _disposables = [];
    /// <summary>
    /// These stay null until Initialise has filled them, despite their non-nullable types.
    /// </summary>
    IFrontendApi _frontendApi = null!;
    IErrorService _errorService = null!;
    INetworkTimeService _networkTime = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    IPlatformPurchaser _purchaser = null!;
    INotificationsService _notifications = null!;
    IStoreService _storeService = null!;

    /// <summary>
    /// The fields are assigned first because the watches opened later read them. CombineLatest
    /// gives nothing until player, currency and locale have each spoken once. The locale isn't part
    /// of the pair, yet a change of it still emits the pair again. A null or empty player gets an
    /// empty disposable, so no stream is opened, and a missing currency is sent as an empty string.
    /// </summary>
    void Initialise(
        IRequestAuthentication authentication, NetworkErrorMonitor monitor, IFrontendApi frontendApi, IErrorService errorService,
        INetworkTimeService networkTime, ILocalGameDataService localGameData, IFtueService ftueService, IGameLogger logger, Runtime runtime,
        IPlatformPurchaser purchaser, INotificationsService notifications, IStoreService storeService)
    {
        (_frontendApi, _errorService, _networkTime, _logger, _runtime) = (frontendApi, errorService, networkTime, logger, runtime);
        (_purchaser, _notifications, _storeService) = (purchaser, notifications, storeService);

        FollowNeighbours(ftueService);

        // Language and currency take effect once everybody else has heard of them: the calls carry them too.
        var streams = new PlayerStreams<(string? Player, string? Currency)>(
            runtime,
            authentication.PlayerChanged().CombineLatest(
                localGameData.GetCurrencyCode(ignoreDefault: false).DistinctUntilChanged().ObserveOn(runtime.MainThread),
                runtime.Texts.OnLocaleChanged.DistinctUntilChanged().ObserveOn(runtime.MainThread),
                (player, currency, _) => (player, currency)),
            now => string.IsNullOrEmpty(now.Player)
                ? Disposable.Empty
                : new CompositeDisposable(WatchFrontend(now.Currency ?? "", CountryOf(runtime.Device.Culture)), WatchCardInventory()));
        // Hands the streams to _disposables before they start to follow the monitor, so that
        // Dispose ends them.
        _disposables.Add(streams);
        streams.Follow(monitor);
    }

    public IObservable<IReadOnlyDictionary<string, CurrencyUpsellItemData>?> OnCurrencyUpsellItemsChanged => _currencyUpsellItems;

    public IObservable<CardInventoryData?> OnCardInventoryChanged => _cardInventory;

    public IObservable<IReadOnlyList<Deck>?> OnDecksChanged => _decks;

    public IObservable<PlayerProfile?> OnProfileChanged => _profile;

    public IObservable<DateTime> OnFreePackTimeChanged => _freePackTime;

    public IObservable<AdPackStatus?> OnAdPackStatusChanged => _adPackStatus;

    public IObservable<ChallengeData?> OnChallengesChanged => _challenges;

    public IObservable<ChallengeEventData?> OnChallengeEventChanged => _challengeEvent;

    public IObservable<CosmeticsData?> OnCosmeticsChanged => _cosmetics;

    public IObservable<IReadOnlyDictionary<string, int>?> OnWalletChanged => _wallet;

    public IObservable<StoreItemData[]?> OnStoreItemsChanged => _storeItems;

    public IObservable<StoreCategoriesData[]?> OnStoreCategoriesChanged => _storeCategories;

    public IObservable<PrintingSummary?> OnPrintingSummaryChanged => _printingSummary;

    public IObservable<AcademyStage?> NextAcademyStageChanged => _nextAcademyStage;

    /// <summary>
    /// Exposed as the subject itself, so whoever holds the service can read Value and push stages
    /// as well as listen.
    /// </summary>
    public BehaviorSubject<AcademyStage[]?> AcademyStagesChanged { get; } = new(null);

    public IObservable<CompetitionStatus?> OnCompetitionStatusChanged => _competitionStatus;

    public IObservable<FrontendTab?> OnTabChanged => _currentTab;

    public IObservable<bool> FrontendInFocus => _inFocus;

    public IObservable<TransferListData?> OnTransferListChanged => _transferList;

    public IObservable<ActiveSellOrderData?> OnActiveSellOrdersChanged => _activeSellOrderData;

    public IObservable<CardReleaseTierPricing?> OnCardTierPricingChanged => _cardTierPricing;

    public IObservable<InfoLink[]?> OnAccountConnectionsChanged => _accountConnections;

    public IObservable<IReadOnlyDictionary<string, NewsItem>?> OnNewsItemsChanged => _newsItems;

    public IObservable<Season[]?> OnSeasonsChanged => _seasons;

    public IObservable<SeasonCardCollection[]?> OnCollectionStatusChanged => _cardCollectionStatus;

    public IObservable<LockStatus?> OnCompetitiveLockStatusChanged => _competitiveLockStatus;

    /// <summary>
    /// Worked out again at each tick and whenever ShowAdsInStore changes, but passed on only when
    /// the answer flips. The first answer waits for the first tick. Both comparisons are strict, so
    /// a pack whose time equals the network time doesn't count yet. An unknown ad pack time
    /// compares as false, because a comparison with null is never true. Each subscriber runs an
    /// interval of its own.
    /// </summary>
    public IObservable<bool> StoreCta => Observable.Interval(BadgeInterval, _runtime.MainThread)
        .CombineLatest(
            _storeService.ShowAdsInStore,
            (_, showAds) =>
                _freePackTime.Value < _networkTime.Date || (showAds && _adPackStatus.Value?.OpenableFrom?.ToDateTime() < _networkTime.Date))
        .DistinctUntilChanged();

    public void SetCurrentTab(FrontendTab? tab) => _currentTab.OnNext(tab);

    public void SetFrontendFocus(bool focus) => _inFocus.OnNext(focus);

    /// <summary>
    /// Touches only these five subjects: wallet, profile and card inventory keep their last value,
    /// and the streams stay open. Listeners are called during each OnNext, so one that reacts to
    /// the seasons can still find the old decks.
    /// </summary>
    public void Reset()
    {
        _seasons.OnNext(null);
        _decks.OnNext(null);
        _transferList.OnNext(null);
        _activeSellOrderData.OnNext(null);
        _newsItems.OnNext(null);
    }

    /// <summary>
    /// Ends what was put into _disposables, the player's streams among it. The subjects are not
    /// completed here.
    /// </summary>
    public void Dispose() => _disposables.Dispose();

    /// <summary>
    /// Apply runs inside Do, ahead of UseErrorService, so an exception thrown by it takes the same
    /// way as a failure of the call. Subscribe has no error handler of its own and relies on that
    /// step.
    /// </summary>
    IDisposable WatchFrontend(string currencyCode, string countryCode) =>
        _frontendApi.WatchFrontend(currencyCode, countryCode).Do(Apply).UseErrorService(_errorService, retry: true).Subscribe();

    /// <summary>The inventory comes in pieces; it counts once the last piece of a batch is there.</summary>
    IDisposable WatchCardInventory()
    {
        // Both locals live as long as this one call and are shared by all messages that it
        // receives. Pieces of 100, 100 and 50 cards, with End set on the third, are published once
        // as 250 cards.
        var batch = "";
        var cards = new List<CardInstance>();
        return _frontendApi.WatchCardInventory().Do(message =>
        {
            // A message counts only with both its state and its piece; otherwise it is skipped
            // whole.
            if (message.State is not { } state || message.CardInventory is not { } piece)
                return;
            // A different id starts afresh and drops whatever an unfinished batch had gathered:
            // 100 cards of one batch are gone once a piece of the next arrives.
            if (batch.Length == 0 || batch != state.Id)
            {
                _logger.Info($"Receiving new '{state.Id}' card inventory batch...");
                batch = state.Id;
                cards.Clear();
            }
            _logger.Info($"Adding '{piece.CardInstances.Count}' cards to batch...");
            // Makes room for the whole piece beforehand, so the list grows at most once per piece.
            cards.EnsureCapacity(cards.Count + piece.CardInstances.Count);
            foreach (var card in piece.CardInstances)
                cards.Add(new(card.InstanceId, card.CardId, card.Printable));
            if (!state.End)
                return;
            _logger.Info($"Card inventory batch '{batch}' received");
            // The spread copies the cards, because the list is cleared and filled again for the
            // next batch while listeners still hold the published inventory. The lambda is static
            // and gets the service and the cards as arguments, so it captures nothing.
            Update("Applying cards...", "Cards applied", cards, static (service, cards) => service._cardInventory.OnNext(new([.. cards])));
        }).UseErrorService(_errorService, retry: true).Subscribe();
    }

    /// <summary>The two letters of the region that the player chose for the machine; empty when there is none.</summary>
    static string CountryOf(CultureInfo culture)
    {
        // A culture may name only a language, and RegionInfo needs a region: "de" becomes "de-DE"
        // and gives "DE", while "en-GB" stays as it is and gives "GB". The invariant culture stays
        // invariant here and has no region, so it is caught before RegionInfo would throw.
        var specific = CultureInfo.CreateSpecificCulture(culture.Name);
        return specific.Equals(CultureInfo.InvariantCulture) ? "" : new RegionInfo(specific.Name).TwoLetterISORegionName;
    }
}
