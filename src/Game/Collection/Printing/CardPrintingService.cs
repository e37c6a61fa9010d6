/*
 * Keeps the printing basket and leads it to a paid order. While _orderId is null, the pipeline
 * that Initialise sets up prices the basket; once StartOrder has set it, the same pipeline follows
 * that order instead, and Advance opens the checkout, takes the cards out of the basket and ends
 * the order. ConfirmOrder marks the order in _paying, which keeps AbortOrder from dropping it.
 * Forget clears both ids and so leads back to pricing. Initialise has to run before anything else,
 * because it fills in the services and starts the pipeline.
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
using Fieldmark.Client.Platform.Checkout;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Trading;

namespace Fieldmark.Game.Collection.Printing;

/// <summary>
/// Either has the basket priced, again at every change, or follows the one order that was made of it. An estimate's token is gone
/// with the first change, so what is ordered is always what was priced, and what was priced is what the player sees.
/// </summary>
public sealed class CardPrintingService : ICardPrintingService, IDisposable
{
    /// <summary>
    /// The one error code that Price answers by withdrawing the upgrade instead of showing a
    /// failure.
    /// </summary>
    const string UpgradeRefused = "mag_case_upgrade_not_available";

    static readonly TimeSpan RetryPause = TimeSpan.FromSeconds(5);

    readonly BehaviorSubject<Basket> _basket = new(new());
    readonly BehaviorSubject<OrderStatus> _status = new(new());
    readonly ReactiveProperty<string?> _orderId = new(null);
    readonly SerialDisposable _creating = new();
    readonly CompositeDisposable _disposables = [];
    /// <summary>
    /// Replaced as a whole with each change of the collection. Until the first one it is empty, so
    /// AddToBasket accepts nothing.
    /// </summary>
    IReadOnlyDictionary<string, CardCollectionCardData> _cards = new Dictionary<string, CardCollectionCardData>();
    /// <summary>
    /// The last estimate that was answered. Asked builds on it, and only a successful Price
    /// replaces it.
    /// </summary>
    OrderStatus _lastEstimate = new();
    /// <summary>
    /// Ids of the orders whose checkout was opened and whose cards left the basket. A watched order
    /// reports many times, and neither step may be repeated for it.
    /// </summary>
    string? _checkedOut, _takenOut;

    /// <summary>The order that the player is paying. It is followed to its end, also when he leaves.</summary>
    string? _paying;
    /// <summary>
    /// Tells a failed confirmation whether the player is still there to try again. ConfirmOrder
    /// clears it, AbortWhenLeft sets it.
    /// </summary>
    bool _hasLeft;
    bool _hasSliderBoxes = true;
    IErrorService _errorService = null!;
    ErrorHandlerMapping _errorHandlers = null!;
    ICardCollectionService _collection = null!;
    ITradingService _trading = null!;
    IPrintingApi _api = null!;
    IPayPalService _checkout = null!;
    INavigationService _navigation = null!;
    ILocalGameDataService _saved = null!;
    ISingularService _attribution = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    void Initialise(
        IErrorService errorService, ErrorHandlerMapping errorHandlers, ICardCollectionService collection, ITradingService trading,
        IPrintingApi api, IPayPalService checkout, INavigationService navigation, ILocalGameDataService saved,
        ISingularService attribution, IFrontendService frontend, IRequestAuthentication authentication, IGameLogger logger,
        Runtime runtime)
    {
        (_errorService, _errorHandlers, _collection, _trading, _api) = (errorService, errorHandlers, collection, trading, api);
        (_checkout, _navigation, _saved, _attribution, _logger, _runtime) = (checkout, navigation, saved, attribution, logger, runtime);

        navigation.OnLocationChanged += AbortWhenLeft;
        _disposables.Add(Disposable.Create(() => navigation.OnLocationChanged -= AbortWhenLeft));
        _disposables.Add(_creating);
        _disposables.Add(authentication.OtherPlayerCame().Subscribe(_ =>
        {
            // Calls Forget directly, since AbortOrder would keep an order that is being paid. The
            // basket is emptied afterwards, so nothing of the earlier player's is left in it.
            Forget(reset: false);
            _basket.OnNext(new());
        }));
        // Subscribed before the pipeline below, so that _cards is already new when the same stream
        // makes CopiesOf choose copies from it.
        _disposables.Add(collection.OnDataChanged.Subscribe(cards =>
        {
            _cards = cards;
            DropWhatIsGone();
        }));
        // Nothing is priced before the first summary. Its slider box setting is stored ahead of
        // the CombineLatest, because pricing and following both read it. Switch drops the previous
        // stream, so pricing stops as soon as an order id is there, and a new summary starts the
        // current stream afresh.
        _disposables.Add(frontend.OnPrintingSummaryChanged.OfType<PrintingSummary>()
            .Do(summary => _hasSliderBoxes = !summary.SliderBoxesDisabled)
            .CombineLatest(_orderId, (_, orderId) => orderId == null ? Estimates() : Follow(orderId))
            .Switch().Subscribe(_status.OnNext));
    }

    public int MaxBasketSize => 25;

    public IReadOnlyList<string> CurrencyCodes { get; } = ["GBP", "USD", "EUR"];

    public IObservable<Basket> OnBasketChanged => _basket;

    public IObservable<OrderStatus> OnOrderStatusChanged => _status;

    Basket Basket
    {
        get => _basket.Value;
        set => _basket.OnNext(value);
    }

    public void AddToBasket(string cardId)
    {
        // Two limits, both silent: with two printable copies of a card the third call changes
        // nothing, and at 25 copies no card is accepted.
        if (Basket.Copies < MaxBasketSize && Basket.CopiesOf(cardId) < PrintableCopiesOf(cardId).Count)
            Basket = Basket.With(cardId, Basket.CopiesOf(cardId) + 1);
    }

    public void RemoveFromBasket(string cardId) => Basket = Basket.With(cardId, Basket.CopiesOf(cardId) - 1);

    public void SetUpgradeToMagneticCases(bool upgrade) => Basket = Basket with { UpgradeToMagneticCases = upgrade };

    public void SetShippingOption(string deliveryOption) => Basket = Basket with { ShippingOption = deliveryOption };

    public IObservable<Unit> StartOrder()
    {
        var estimate = _status.Value;
        // Asked removes the token and only an answered estimate brings one, so a basket that is
        // still being priced, has failed to be priced or is already being ordered ends here.
        if (string.IsNullOrEmpty(estimate.VerificationToken))
            return Observable.Throw<Unit>(new InvalidOperationException("no estimation or order already in progress"));
        // One token, one order.
        _status.OnNext(estimate with { VerificationToken = null });
        // PublishLast with Connect sends the request once and at once, whether or not the caller
        // subscribes, and a late subscriber still gets the outcome. A failure has used up the
        // token, so the basket is priced again for a new one.
        var created = _api.CreateOrder(estimate.ToOrderRequest()).Do(
            answer =>
            {
                _logger.Info("New order created " + answer.OrderId);
                _orderId.Value = answer.OrderId;
            },
            _ => EstimateAgain()).Select(_ => Unit.Default).PublishLast();
        // Held so that Forget can cancel a creation that is still under way.
        _creating.Disposable = created.Connect();
        return created;
    }

    public void AbortOrder(bool reset)
    {
        // It may have been paid by now, and only the server can tell.
        if (_paying == null)
            Forget(reset);
    }

    public IObservable<Unit> ConfirmOrder()
    {
        if (_orderId.Value is not { } orderId)
            return Observable.Throw<Unit>(new InvalidOperationException("no order in progress"));
        // A second press for the same order completes without sending or changing anything.
        if (_paying == orderId)
            return Observable.Empty<Unit>();
        // Kept from before the confirmation, so that TakeOut subtracts what was ordered even if
        // _status has moved on when the answer comes.
        var order = _status.Value;
        (_paying, _hasLeft) = (orderId, false);
        _status.OnNext(order with { State = OrderState.Confirmed });
        // The answer is handled only for a subscriber, whereas _paying and the status are set by
        // the call itself; callers have to subscribe.
        return UntilAnswered(_api.ConfirmOrder(orderId), orderId).Do(_ => TakeOut(order), failure =>
        {
            // The order has ended or been forgotten meanwhile, so its failure must not touch what
            // came after it.
            if (_paying != orderId)
                return;
            // Back to Approved, so that the player can confirm once more. If he has left, nobody
            // would, and the order is given up.
            _paying = null;
            _status.OnNext(_status.Value with { State = OrderState.Approved });
            if (_hasLeft)
                GiveUp(failure);
        });
    }

    public IObservable<OrderStatus> WatchOrder(string orderID) => _api.WatchOrder(orderID)
        .CombineLatest(_collection.OnInstancesChanged, (order, owned) => OrderStatuses.Of(orderID, order, owned, _hasSliderBoxes));

    public IObservable<OrderStatus[]> WatchOrderHistory() => Observable.Defer(() =>
    {
        // Orders arrive one at a time, and a later report replaces the earlier one with the same
        // id. Defer gives each subscriber a dictionary of his own. The id breaks ties in time, so
        // equal orders don't change places, and the empty list in front lets a screen show
        // something before the first order.
        var orders = new Dictionary<string, OrderStatus>();
        return _api.WatchOrderHistory().CombineLatest(_collection.OnInstancesChanged, (order, owned) =>
        {
            orders[order.OrderId] = OrderStatuses.Of(order.OrderId, order, owned, _hasSliderBoxes);
            return orders.Values.OrderByDescending(one => one.CreatedAt).ThenBy(one => one.OrderID, StringComparer.Ordinal).ToArray();
        }).Prepend([]);
    });

    public void Dispose() => _disposables.Dispose();

    IReadOnlyList<string> PrintableCopiesOf(string cardId) => _cards.GetValueOrDefault(cardId)?.PrintableInstanceIds ?? [];

    /// <summary>
    /// An equal copy is enough: the subject passes it on without comparing, and Estimates starts
    /// again with it.
    /// </summary>
    void EstimateAgain() => Basket = Basket with { };

    /// <summary>
    /// Nobody knows whether a confirmation that was never answered has arrived. However often it is sent, the order is completed once.
    /// </summary>
    IObservable<Unit> UntilAnswered(IObservable<Unit> request, string orderId) => request.Catch((Exception failure) =>
        failure.IsUnanswered()
            ? Observable.Timer(RetryPause, _runtime.MainThread)
                .SelectMany(_ => _paying == orderId ? UntilAnswered(request, orderId) : Observable.Empty<Unit>())
            : Observable.Throw<Unit>(failure));

    /// <summary>Takes what was ordered out of the basket, once. Who has left may have put other cards into it meanwhile.</summary>
    void TakeOut(OrderStatus order)
    {
        // The answer to ConfirmOrder and the watched order both lead here, in either order; the
        // second would subtract the same copies again.
        if (_takenOut == order.OrderID)
            return;
        _takenOut = order.OrderID;
        // With three copies in the basket and two ordered, one stays.
        var left = order.CardIds.Aggregate(Basket, (basket, entry) => basket.With(entry.Key, basket.CopiesOf(entry.Key) - entry.Value));
        // A basket without cards is replaced by a new one, which drops the shipping choice and the
        // upgrade too.
        Basket = left.CardIds.IsEmpty ? new() : left;
    }

    void DropWhatIsGone()
    {
        // Copies that have just been ordered leave the basket with their order.
        if (_paying != null)
            return;
        // Only entries above what can still be printed are lowered: three copies in the basket
        // with one printable become one.
        var left = Basket.CardIds.Where(entry => entry.Value > PrintableCopiesOf(entry.Key).Count)
            .Aggregate(Basket, (basket, entry) => basket.With(entry.Key, PrintableCopiesOf(entry.Key).Count));
        // When no entry was too high, Aggregate returns the very same basket. Setting it anyway
        // would have it priced again at each change of the collection.
        if (!ReferenceEquals(left, Basket))
            Basket = left;
    }

    /// <summary>A popup that comes over the basket, such as an error, doesn't end the order: the player returns from it.</summary>
    void AbortWhenLeft(Uri url, Parameters? parameters)
    {
        if (parameters?.GetParam<bool>("Dialog") == true || parameters?.GetParam<bool>("DialogOverlay") == true)
            return;
        // Noted even while the order is being paid and AbortOrder does nothing, because
        // ConfirmOrder needs it if the confirmation fails.
        _hasLeft = true;
        AbortOrder(reset: true);
    }

    /// <summary>
    /// The outer Switch drops everything that belongs to an older basket, the inner one a request
    /// for older copies, countries or currency, so a late answer can't bring its token to a changed
    /// basket. Each round first emits the unpriced status, then the answer.
    /// </summary>
    IObservable<OrderStatus> Estimates() => _basket.Select(basket => CopiesOf(basket)
        .CombineLatest(
            _saved.GetDeliveryOptions().DistinctUntilChanged(), _saved.GetCurrencyCode(ignoreDefault: false).DistinctUntilChanged(),
            (copies, delivery, currency) => Asked(basket, copies, delivery, currency))
        .Select(asked => Price(asked, basket.ShippingOption).Prepend(asked))
        .Switch()).Switch();

    /// <summary>Copies that are set aside for the market come last.</summary>
    IObservable<string[]> CopiesOf(Basket basket) => _collection.OnDataChanged
        .CombineLatest(_trading.OnTransferListChanged, (_, listed) => basket.CardIds
            .SelectMany(entry => PrintableCopiesOf(entry.Key).OrderBy(listed.Contains).Take(entry.Value)).ToArray())
        .DistinctUntilChanged(new ArrayContentsComparer<string>());

    /// <summary>The last prices stand until there are new ones, so that the basket doesn't flicker.</summary>
    OrderStatus Asked(Basket basket, string[] copies, DeliveryOptions delivery, string? currency) => _lastEstimate with
    {
        VerificationToken = null,
        CurrencyCode = currency ?? Client.Core.CurrencyCodes.Default,
        CardInstanceIDs = copies,
        CardIds = new(basket.CardIds, StringComparer.Ordinal),
        UpgradeToMagneticCases = basket.UpgradeToMagneticCases,
        SelectedShippingOption =
            _lastEstimate.ShippingOptions.FirstOrDefault(way => way.Id == basket.ShippingOption) ?? _lastEstimate.SelectedShippingOption,
        ShippingCountry = delivery.ShippingCountry,
        BillingCountry = (delivery.UseShippingForBilling ? null : delivery.BillingCountry) ?? delivery.ShippingCountry,
    };

    IObservable<OrderStatus> Price(OrderStatus asked, string? shippingOption) => _api.EstimateCost(asked.ToEstimateRequest(shippingOption))
        .Select(answer => _lastEstimate = asked.Priced(answer, _hasSliderBoxes))
        .Catch((Exception failure) =>
        {
            var code = PrintingErrors.CodeOf(failure);
            if (code == UpgradeRefused && asked.UpgradeToMagneticCases)
            {
                // This changes the basket, which starts the next estimate by itself, so nothing is
                // emitted or retried here.
                SetUpgradeToMagneticCases(false);
                return Observable.Empty<OrderStatus>();
            }
            // An empty basket has no price that anybody waits for.
            if (asked.CardIds.Count == 0)
                return Observable.Empty<OrderStatus>();
            // Made from the asked status, it has no token, so it can't be ordered.
            var failed = asked with { FailureReason = code, ItemTotal = null, PayableTotal = null };
            // Cards that have never had a price leave nothing to show or to choose, and the basket's screen closes without them.
            if (_lastEstimate.CardIds.Count == 0)
                failed = failed with { CardIds = [] };
            // The failure shows at once, and the same question is asked again after each pause
            // until it is answered or Switch drops it for a newer one.
            return Observable.Timer(RetryPause, _runtime.MainThread).Select(_ => Price(asked, shippingOption)).Switch().Prepend(failed);
        });

    /// <summary>
    /// Advance stands before the filter, so it handles the end of an order although that state
    /// isn't passed on. An Approved that comes while the order is being paid is shown as Confirmed,
    /// or the screen would fall back to the step before the player's confirmation.
    /// </summary>
    IObservable<OrderStatus> Follow(string orderId) => WatchOrder(orderId)
        .Do(Advance)
        .Where(order => order.State is not (OrderState.Completed or OrderState.Failed))
        .Select(order => order.State == OrderState.Approved && _paying == orderId ? order with { State = OrderState.Confirmed } : order)
        .Catch((Exception failure) =>
        {
            GiveUp(failure);
            return Observable.Empty<OrderStatus>();
        });

    void Advance(OrderStatus order)
    {
        if (order.State is OrderState.Confirmed or OrderState.Completed)
            TakeOut(order);
        if (order.State is OrderState.Completed or OrderState.Failed)
            End(order);
        else if (!string.IsNullOrEmpty(order.PayPalOrderID) && _checkedOut != order.OrderID)
        {
            _checkedOut = order.OrderID;
            // The result is ignored, since progress arrives with the watched order; only a failure
            // matters, and it gives the order up.
            _checkout.BeginCheckout(order.PayPalOrderID).Subscribe(static _ => { }, GiveUp);
        }
    }

    void Forget(bool reset)
    {
        // Read before the request is cancelled. StartOrder has spent the token, and as _orderId
        // never left null, nothing else would have the basket priced again.
        var wasCreating = _creating.Disposable != null && _orderId.Value == null;
        _creating.Disposable = null;
        // Resetting the choices changes the basket and thereby prices it, so EstimateAgain is
        // needed only otherwise.
        if (reset && Basket is not { ShippingOption: null, UpgradeToMagneticCases: false })
            Basket = Basket with { ShippingOption = null, UpgradeToMagneticCases = false };
        else if (wasCreating)
            EstimateAgain();
        // Cleared first, because DropWhatIsGone does nothing while an order is being paid.
        // _orderId comes last, so that pricing resumes with the corrected basket.
        _paying = null;
        DropWhatIsGone();
        _orderId.Value = null;
    }

    void GiveUp(Exception failure)
    {
        _errorService.ReportException(failure);
        Forget(reset: false);
    }

    void End(OrderStatus order)
    {
        var isCompleted = order.State == OrderState.Completed;
        // A failure whose code has a popup handler is reported as an error and skips the
        // completion page; other failures go there with Success false.
        if (!isCompleted && order.FailureReason is { Length: > 0 } reason
            && _errorHandlers.GetErrorHandlerForErrorCode(reason)?.Handler == ErrorHandlerType.Popup)
        {
            GiveUp(new ClientException(reason, ""));
            return;
        }
        _navigation.PushState(CollectionRoutes.OrderComplete, new() { { "Success", isCompleted } });
        if (isCompleted)
        {
            _attribution.SendPrintingPurchaseEvent(order.CurrencyCode, order.TrackingTotal, order.OrderID!);
            // No way leads back from the good news into the empty basket.
            _navigation.DeleteHistoryWhere(entry => entry.URL.AbsolutePath == CollectionRoutes.Basket);
        }
        Forget(reset: false);
    }
}
