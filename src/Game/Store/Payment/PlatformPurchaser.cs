/*
 * Joins the platform's store, which takes the money, to the backend, which hands over the goods.
 * SetProductIds starts a query for the catalogue, and PurchaseProduct waits for that catalogue and
 * then starts Pay. Pay leaves its receipt with the store, and RedeemPending sends all of the
 * player's open receipts to the backend; the store is told to forget one only after an answer.
 * RedeemPending also runs when a player is signed in and the home screen is in focus, so receipts
 * left over from earlier runs are served. Answers from the store are handled on the main thread.
 */
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Reactive.Threading.Tasks;
using System.Text;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Game.Store.Payment;

/// <summary>
/// Sells for money. The platform's store hears that a purchase is done only after the backend has taken its receipt; until then the
/// receipt is offered again and again, but only while the player who paid is signed in.
/// </summary>
public sealed class PlatformPurchaser : IPlatformPurchaser, IDisposable
{
    /// <summary>
    /// A failed query goes back to Uninitialised, the only state in which EnsureInitialised does
    /// anything. A query that is under way is therefore not started twice by it.
    /// </summary>
    enum State { Uninitialised, Initialising, Initialised }

    /// <summary>The goods can't be had twice. The store voids such a purchase.</summary>
    const string OfferUnavailable = "offer_unavailable";

    static readonly TimeSpan RetryAfter = TimeSpan.FromMinutes(1), LongestWaitForStore = TimeSpan.FromSeconds(10);
    static readonly TimeSpan RedeemAgainAfter = TimeSpan.FromSeconds(3);

    /// <summary>
    /// Null until the first catalogue arrives. A later failure leaves the last known products in
    /// place.
    /// </summary>
    readonly BehaviorSubject<IReadOnlyDictionary<string, PlatformProduct>?> _products = new(null);
    readonly ReactiveProperty<string?> _currencyCode = new(null);
    readonly CompositeDisposable _disposables = [];
    /// <summary>
    /// Setting a new value disposes of the one before, so there is at most one timer or query of
    /// each kind.
    /// </summary>
    readonly SerialDisposable _retry = new(), _initialisation = new(), _nextRedemption = new();

    /// <summary>Receipts on their way to the backend, and those that it has refused in this run.</summary>
    readonly HashSet<PlatformReceipt> _offered = [], _refused = [];

    IPlatformStore _store = null!;
    IStoreApi _storeApi = null!;
    IErrorService _errorService = null!;
    ISingularService _attribution = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    IReadOnlyList<string> _productIds = [];
    State _state;
    string? _player;
    bool _isPaying;

    void Initialise(
        IPlatformStore store, IStoreApi storeApi, IErrorService errorService, ISingularService attribution, IFrontendService frontend,
        IRequestAuthentication authentication, IGameLogger logger, Runtime runtime)
    {
        (_store, _storeApi, _errorService, _attribution, _logger, _runtime) = (store, storeApi, errorService, attribution, logger, runtime);
        // Coming back to the game tries a failed query again without waiting for the timer. The
        // handler is taken off on disposal.
        runtime.Resumed += EnsureInitialised;
        _disposables.Add(Disposable.Create(() => runtime.Resumed -= EnsureInitialised));
        // Prices are written as the language writes them.
        _disposables.Add(runtime.Texts.OnLocaleChanged.DistinctUntilChanged().Subscribe(_ => InitialiseStore()));
        // At home, where a refusal can be told; and a moment later, when the calls too carry the name of whoever has signed in.
        _disposables.Add(authentication.PlayerChanged().Do(player => _player = player)
            .CombineLatest(frontend.FrontendInFocus, (_, isHome) => isHome)
            .Where(isHome => isHome)
            .ObserveOn(runtime.MainThread)
            .Subscribe(_ => RedeemPending()));
    }

    public IObservable<IReadOnlyDictionary<string, PlatformProduct>?> Products => _products;

    public IObservable<string?> CurrencyCode => _currencyCode.DistinctUntilChanged();

    public void SetProductIds(IReadOnlyList<string> productIds)
    {
        // The order counts: the same ids in another order start a new query.
        if (productIds.SequenceEqual(_productIds))
            return;

        _productIds = productIds;
        InitialiseStore();
    }

    /// <summary>
    /// Deferred, so nothing happens until someone subscribes, and each subscription is an attempt
    /// of its own.
    /// </summary>
    public IObservable<Unit> PurchaseProduct(string productId) => Observable.Defer(() =>
    {
        _logger.Info($"Attempting to purchase platform product: '{productId}'");
        EnsureInitialised();
        // Never gives a value, only an error after ten seconds. Amb follows whichever source
        // speaks first, so a catalogue that is already known wins at once. Take(1) keeps a later
        // catalogue from paying again.
        var tooLate = Observable.Create<IReadOnlyDictionary<string, PlatformProduct>>(observer =>
            _runtime.After(LongestWaitForStore, () => observer.OnError(Failure("PurchasingUnavailable"))));
        return _products.OfType<IReadOnlyDictionary<string, PlatformProduct>>().Amb(tooLate).Take(1).Select(products =>
        {
            // Pay is not awaited: the caller learns that the product exists and payment was begun,
            // not that it succeeded.
            Pay(products.GetValueOrDefault(productId)
                ?? throw new ClientException("platform_product_invalid", "Platform product could not be found using the product id"));
            return Unit.Default;
        });
    });

    public void Dispose()
    {
        _disposables.Dispose();
        _retry.Dispose();
        _initialisation.Dispose();
        _nextRedemption.Dispose();
    }

    static ClientException Failure(string reason, Exception? inner = null) =>
        new("platform_product_purchase_failed", $"Platform product purchase failed: {reason}", inner);

    void EnsureInitialised()
    {
        if (_state == State.Uninitialised)
            InitialiseStore();
    }

    void InitialiseStore()
    {
        if (_productIds.Count == 0)
            return;

        _logger.Info("Initialising platform purchaser...");
        _state = State.Initialising;
        _retry.Disposable = null;
        // Replacing the former query drops its answer, so a late catalogue for old ids or an old
        // language can't overwrite the new one.
        _initialisation.Disposable = _store.GetProducts(_productIds).ToObservable().ObserveOn(_runtime.MainThread)
            .Subscribe(OnInitialised, OnInitialisationFailed);
    }

    void OnInitialised(PlatformCatalogue catalogue)
    {
        _logger.Info("Platform purchaser initialised");
        _state = State.Initialised;
        // A catalogue without products has no currency, and the last known one is then kept.
        if (!string.IsNullOrEmpty(catalogue.CurrencyCode))
            _currencyCode.Value = catalogue.CurrencyCode;
        // ToDictionary throws on a repeated key, so only the first product with an id is kept.
        _products.OnNext(catalogue.Products.DistinctBy(product => product.ProductId).ToDictionary(product => product.ProductId));
    }

    void OnInitialisationFailed(Exception failure)
    {
        _logger.Info($"Platform purchaser initialisation returned message: {failure.Message}...");
        _logger.Info("Platform purchaser initialisation failed! Will attempt again later...");
        _state = State.Uninitialised;
        _retry.Disposable = _runtime.After(RetryAfter, EnsureInitialised);
    }

    async void Pay(PlatformProduct product)
    {
        // One payment at a time, and only for a signed-in player. The account is held from here
        // on, so the purchase stays with whoever began it, even if the player changes meanwhile.
        if (_isPaying || _player is not { } account)
            return;

        // Whoever has paid and not been served yet is not asked to pay again.
        if (_store.PendingReceipts(account).FirstOrDefault(receipt => receipt.Product.ProductId == product.ProductId) is { } paid)
        {
            // Asking again is a reason to offer a refused receipt once more. One that is still on
            // its way is not sent twice, as _offered holds it.
            _refused.Remove(paid);
            RedeemPending();
            return;
        }

        _logger.Info($"Initiating platform product purchase: '{product.ProductId}'");
        _isPaying = true;
        try
        {
            // The result is not needed: a new receipt is found among the store's pending ones, and
            // after a refusal there is simply none to add.
            await _store.Purchase(product, account);
            RedeemPending();
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException or Newtonsoft.Json.JsonException)
        {
            if (!_disposables.IsDisposed)
                _ = _errorService.ReportException(Failure("PurchasingUnavailable", e));
        }
        finally
        {
            _isPaying = false;
        }
    }

    void RedeemPending()
    {
        if (_player == null || _disposables.IsDisposed)
            return;

        // The list is copied because confirming a receipt changes what is pending. Add returns
        // false for a receipt already on its way. One that was redeemed stays in _offered, so it
        // is not sent again in this run.
        foreach (var receipt in _store.PendingReceipts(_player).ToList())
            if (!_refused.Contains(receipt) && _offered.Add(receipt))
                Redeem(receipt);
    }

    /// <summary>Another try begins with a new look at who is signed in.</summary>
    void Redeem(PlatformReceipt receipt)
    {
        var productId = receipt.Product.ProductId;
        _logger.Info($"Processing platform product purchase: '{productId}'");
        _logger.Info($"Redeeming platform product purchase: '{productId}'");
        _disposables.Add(_storeApi.RedeemPurchase(_runtime.Device.Platform, Encoding.UTF8.GetBytes(receipt.Payload)).Subscribe(_ =>
        {
            _attribution.SendInAppPurchaseEvent(receipt.Product, attributes: null, isRestored: false);
            _logger.Info($"Confirmed platform product purchase: '{productId}'");
            // Comes only after the backend has accepted. If the game ends before this, the receipt
            // is still pending and is offered again in the next run.
            _store.ConfirmPendingPurchase(receipt);
        }, failure =>
        {
            // Has to go first, or the next try would take the receipt for one still on its way.
            _offered.Remove(receipt);
            if (failure.IsUnanswered())
            {
                _logger.Warning($"The receipt for '{productId}' has not been answered: {failure.Message}");
                // All receipts share this timer. Another unanswered one starts the three seconds
                // afresh, and RedeemPending then goes through all that are open.
                _nextRedemption.Disposable = _runtime.After(RedeemAgainAfter, RedeemPending);
                return;
            }

            // Refusals are remembered only in memory. The store still holds the receipt, so it is
            // tried again in a later run, unless the offer is unavailable: then it is confirmed,
            // and does not come back.
            _refused.Add(receipt);
            if (failure is RequestException { ErrorCode: OfferUnavailable })
                _store.ConfirmPendingPurchase(receipt);
            _errorService.ReportException(failure);
        }));
    }
}
