/*
 * Holds the market's state for its page and dialogs: the player's transfer list and open orders,
 * the filter and its override. Initialise joins the frontend's streams with the card collection
 * into two subjects, which the player's own lists are read from. Presses go the other way, as API
 * calls whose answers aren't written to the lists; those change when the streams bring news.
 * Finished sales arrive as commands and open a dialog, which reports back through CompleteCommand.
 */
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Game.Trading.TradeComplete;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using CardTier = Fieldmark.Client.PlayerState.CardTier;
using PlayerPosition = Fieldmark.Client.PlayerState.PlayerPosition;
using Profile = Games.Corvane.TesselMobilePresentation.Profile.V1.Profile;

namespace Fieldmark.Game.Trading;

/// <summary>Keeps the market's lists and its filter, and passes on what the player does there. Only the backend changes a list.</summary>
public sealed class TradingService : ITradingService, IDisposable
{
    /// <summary>How long after the backend's answer a copy may take to appear on the transfer list.</summary>
    static readonly TimeSpan NewsOfCopyWithin = TimeSpan.FromSeconds(5);

    readonly ReactiveProperty<CardFilterParameters> _filter = new(CardFilterParameters.TradingDefault), _filterOverride = new(default);
    readonly BehaviorSubject<TransferList> _transferList = new(new());
    readonly BehaviorSubject<TradingCardData[]> _activeSellOrders = new([]);

    /// <summary>Copies on their way to the transfer list, which the next press must not pick again.</summary>
    readonly HashSet<string> _pendingCopies = [];

    /// <summary>
    /// Ids of commands whose dialog was opened. Add returns false for a known id, so a command
    /// announced again doesn't open a second one.
    /// </summary>
    readonly HashSet<string> _shownCommands = [];
    /// <summary>
    /// Holds the latest card lookup; assigning a new one disposes the one before.
    /// </summary>
    readonly SerialDisposable _pick = new();
    readonly CompositeDisposable _disposables = [];
    readonly CancellationTokenSource _end = new();
    ITradingApi _api = null!;
    IErrorService _errors = null!;
    ICardDataService _cards = null!;
    ICardCollectionService _collection = null!;
    IUiCommandService _commands = null!;
    MarketSearch _search = null!;
    Runtime _runtime = null!;

    void Initialise(
        ITradingApi api, IFrontendService frontend, IErrorService errors, ICardDataService cards, ICardCollectionService collection,
        IUiCommandService commands, INavigationService navigation, IRequestAuthentication authentication, MarketSearch search,
        Runtime runtime)
    {
        (_api, _errors, _cards, _collection, _commands) = (api, errors, cards, collection, commands);
        (_search, _runtime) = (search, runtime);
        _disposables.Add(frontend.OnTransferListChanged.CombineLatest(collection.OnInstancesChanged, Group).Subscribe(_transferList));
        _disposables.Add(collection.OnDataChanged.CombineLatest(frontend.OnActiveSellOrdersChanged, WithCards)
            .Subscribe(_activeSellOrders));
        _disposables.Add(authentication.OtherPlayerCame().Subscribe(_ => ForgetPlayer()));
        _disposables.Add(commands.OnCommandDue(WatchResponse.PayloadOneofCase.SellOrderCompleted)
            .Where(command => _shownCommands.Add(command.Id))
            .Subscribe(command => navigation.PushState(
                TradeCompleteScene.Route,
                new() { { "Response", command.SellOrderCompleted }, { "UICommandId", command.Id } })));
    }

    public CardFilterParameters CardFilterParameters => _filter.Value;

    public IObservable<CardFilterParameters> OnFilterChanged => _filter;

    public IObservable<TransferList> OnTransferListChanged => _transferList;

    public IObservable<FilteredActiveSellOrders> OnFilteredActiveSellOrdersChanged =>
        _activeSellOrders.CombineLatest(_filter, _filterOverride, OwnOrders.Filter);

    /// <summary>
    /// Null from the search becomes an empty list with IsKnown false, while a search that found
    /// nothing has IsKnown true, so the two can be told apart.
    /// </summary>
    public IObservable<FilteredActiveSellOrders> OnFilteredBuyOffersChanged => _search.Found.CombineLatest(_filter, _filterOverride,
        static (found, filter, narrower) => new FilteredActiveSellOrders(found ?? [], filter, narrower) { IsKnown = found != null });

    public void SetFilterParameters(CardFilterParameters filter) => _filter.Value = filter;

    public void SetFilterOverride(CardFilterParameters filter) => _filterOverride.Value = filter;

    public void RemoveFilterOverride() => _filterOverride.Value = default;

    /// <summary>
    /// Take(1) makes one press add at most one copy, even if the card's data changes later. A
    /// second press replaces a lookup still waiting, but not a call already sent.
    /// </summary>
    public void AddCardToTransferList(string cardId, bool printable) =>
        _pick.Disposable = _collection.GetCard(cardId).Take(1).Subscribe(card => SetAside(card, printable));

    public int CountFree(IEnumerable<string> cardInstanceIds) => cardInstanceIds.Count(IsFree);

    public void RemoveFromTransferList(string cardInstanceId) => Send(_api.RemoveFromTransferList(cardInstanceId));

    public IObservable<Unit> CreateSale(string cardInstanceId, TimeSpan duration, int price) =>
        _api.CreateSellOrder(cardInstanceId, duration, price).Select(static _ => Unit.Default);

    /// <summary>
    /// Gives null while the order isn't in the list, by which TradingSellCardLocationLoader learns
    /// that it has ended.
    /// </summary>
    public IObservable<TradingCardData?> GetActiveSellOrderData(string sellOrderId) =>
        _activeSellOrders.Select(orders => Array.Find(orders, order => order.SellOrderId == sellOrderId));

    public IObservable<GetSellOrderCreationViewModelResponse> GetCreateSellOrderModelData(string cardId) =>
        _api.GetSellOrderCreationViewModel(cardId)
            // The player can sell without it, so he isn't bothered with the reason.
            .Catch((Exception _) => Observable.Return(new GetSellOrderCreationViewModelResponse()));

    public Task StartWatchingSearchSellOrders(CancellationToken cancellationToken) => _search.Run(
        _filter.CombineLatest(_filterOverride, static (filter, narrower) => filter.WithOverride(narrower, includeSort: false)),
        cancellationToken);

    /// <summary>
    /// Nothing comes out until the card is known, as OfType drops null. Switch lets go of the card
    /// lookup for an earlier state of the order once a newer one arrives.
    /// </summary>
    public IObservable<SellOrderData> GetSellOrderWatch(string sellOrderId) => _api.WatchSellOrder(sellOrderId)
        .UseErrorService(_errors, retry: false)
        .Select(order => _cards.GetCard(order.CardId).OfType<CardData>().Select(card => Watched(sellOrderId, order, card)))
        .Switch();

    public IObservable<BuyNowResponse> BuySellOrder(string sellOrderId) => _api.BuyNow(sellOrderId).UseErrorService(_errors, retry: false);

    public void CancelSellOrder(string sellOrderId) => Send(_api.CancelSellOrder(sellOrderId));

    public void CompleteCommand(string id) => _commands.CompleteCommand(id);

    /// <summary>
    /// Counts cards, not copies. A card needs a copy that isn't on the transfer list: one with 3
    /// copies and 2 set aside counts, one with 2 and 2 doesn't.
    /// </summary>
    public int GetUsableCardCountInDeck(CardCollectionCardData[] cards, bool isGoalkeeper) => cards.Count(card =>
        (card.CardData.Position == PlayerPosition.Goalkeeper) == isGoalkeeper
        && card.CardData.Tier is not (CardTier.Collector or CardTier.Exclusive)
        && card.Copies > _transferList.Value.GetCardCount(card.CardData.Id));

    public void Dispose()
    {
        _end.Cancel();
        _pick.Dispose();
        _disposables.Dispose();
    }

    void SetAside(CardCollectionCardData? card, bool printable)
    {
        // Of the copies a, b and c with only b printable, a digital request chooses among a and c,
        // and takes c if a is already pending or on the list. With no free copy, or no card,
        // nothing is sent.
        var copies = printable ? card?.PrintableInstanceIds : card?.InstanceIds.Except(card.PrintableInstanceIds);
        if (copies?.FirstOrDefault(IsFree) is not { } copy)
            return;
        // Marked before the call, because until the list arrives only this mark keeps another
        // press from taking the same copy.
        _pendingCopies.Add(copy);
        // Subscribed only once the call has answered, so the five seconds start then.
        // _transferList replays its latest value, so a list that came before the answer ends the
        // wait at once.
        var arrival = _transferList.FirstAsync(list => list.Contains(copy))
            .TakeUntil(Observable.Timer(NewsOfCopyWithin, _runtime.MainThread));
        Send(_api.AddToTransferList(copy).SelectMany(arrival).DoOnAll(() => _pendingCopies.Remove(copy)));
    }

    bool IsFree(string copy) => !_pendingCopies.Contains(copy) && !_transferList.Value.Contains(copy);

    /// <summary>
    /// The answer itself is ignored; errors go to the error service, and Dispose ends what is still
    /// running.
    /// </summary>
    void Send<T>(IObservable<T> call) => call.UseErrorService(_errors, retry: false).Subscribe(_end.Token);

    /// <summary>
    /// The transfer list and the orders aren't reset here, since they follow the frontend's
    /// streams.
    /// </summary>
    void ForgetPlayer()
    {
        _search.Forget();
        _shownCommands.Clear();
        _filter.Value = CardFilterParameters.TradingDefault;
    }

    TransferList Group(TransferListData? transfers, IReadOnlyDictionary<string, CardInstance> owned)
    {
        // The list and the cards come on different streams; a copy is left out until both know it.
        var copies = (transfers?.Entries ?? []).Select(entry => owned.GetValueOrDefault(entry.CardInstanceId)).OfType<CardInstance>()
            .ToLookup(copy => copy.CardId);
        // Each card yields up to two entries, digital before printable because false sorts before
        // true: copies 1 and 3 digital and 2 printable give [1, 3] and then [2].
        return new([.. _collection.SortCardListWithDefaultFilter([.. copies.Select(card => card.Key)], gkAtFront: false)
            .SelectMany(cardId => copies[cardId].GroupBy(copy => copy.Printable, copy => copy.Id)
                .OrderBy(alike => alike.Key)
                .Select(alike => new TransferList.Entry(cardId, [.. alike], alike.Key)))]);
    }

    /// <summary>
    /// An order whose card isn't in the collection's data is left out, and returns when a later
    /// change of either stream brings the two together.
    /// </summary>
    static TradingCardData[] WithCards(IReadOnlyDictionary<string, CardCollectionCardData> cards, ActiveSellOrderData? open) =>
    [
        .. from order in open?.Orders ?? []
           let card = cards.GetValueOrDefault(order.CardId)
           where card != null
           select new TradingCardData(
               order.SellOrderId, card.CardData, order.Printable, order.BuyNowAmount, order.CurrencyId, order.ExpiresAt)
           {
               // Being in the collection's data isn't enough to be owned; it takes at least one
               // copy.
               IsOwned = card.Copies > 0,
               CancelPrice = order.CancelAmount,
           },
    ];

    /// <summary>
    /// An order without an end gets DateTime.MaxValue, and one without a seller profile gets an
    /// empty one.
    /// </summary>
    static SellOrderData Watched(string id, WatchSellOrderResponse order, CardData card) =>
        new(new(id, card, order.Printable, order.BuyNowAmount, order.CurrencyId, order.ExpiresAt?.ToDateTime() ?? DateTime.MaxValue)
        {
            Seller = SellerOf(order.SellerProfile ?? new()),
        });

    /// <summary>Of a seller's record only league and points are shown.</summary>
    static PlayerProfile SellerOf(Profile seller) => new(
        seller.DisplayName, seller.AvatarId, seller.BannerId,
        seller.Competition is { } standing ? new(standing.CurrentLeague, standing.CurrentPoints, 0, 0, 0, 0) : null);
}
