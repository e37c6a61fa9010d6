/*
 * Runs purchases and claims one at a time, and keeps a few store settings up to date from the
 * config. Initialise must come first, since it hands over the services and starts the
 * subscriptions that Dispose ends. Buying, the free pack and the ad pack all pass through Alone,
 * which guards the shared PurchaseInProgress flag. A purchase with currency goes on to Pay, which
 * compares the cost with the wallet and either calls the backend or opens the shortfall popup.
 */
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Store;
using Fieldmark.Client.PlayerState.Tutorial;
using Newtonsoft.Json;

namespace Fieldmark.Game.Store;

/// <inheritdoc cref="IStoreService"/>
public sealed class StoreService : IStoreService, IDisposable
{
    sealed record AdFeatureFlags
    {
        /// <summary>
        /// A config object without this key leaves it true, whereas _showAdsInStore is false until
        /// the first config value comes in.
        /// </summary>
        [JsonProperty("showInStore")]
        public bool ShowInStore { get; init; } = true;
    }

    readonly ReactiveProperty<bool> _showAdsInStore = new(false);
    readonly CompositeDisposable _disposables = [];
    IFrontendService _frontend = null!;
    INavigationService _navigation = null!;
    IPlatformPurchaser _purchaser = null!;
    IStoreApi _storeApi = null!;
    IFreePackApi _freePackApi = null!;
    IAdPackApi _adPackApi = null!;
    string? _marketplaceUrl;

    void Initialise(
        IFrontendService frontend, INavigationService navigation, IPlatformPurchaser purchaser, IStoreApi storeApi,
        IFreePackApi freePackApi, IAdPackApi adPackApi, IConfigService config, INotificationsService notifications, IFtueService ftue,
        Runtime runtime)
    {
        (_frontend, _navigation, _purchaser) = (frontend, navigation, purchaser);
        (_storeApi, _freePackApi, _adPackApi) = (storeApi, freePackApi, adPackApi);
        _disposables.Add(config.GetConfig<AdFeatureFlags>("/advertising/featureFlags")
            .Subscribe(flags => _showAdsInStore.Value = flags.ShowInStore));
        _disposables.Add(config.GetConfig("/marketplaceUrl", typeof(string)).Subscribe(url => _marketplaceUrl = (string?)url));
        // CombineLatest waits until both sources have given a value, then runs on a change of
        // either, so finishing the tutorial stage can also schedule the reminder.
        _disposables.Add(frontend.OnFreePackTimeChanged.CombineLatest(ftue.FtueStagesCompleted).Subscribe(now =>
        {
            var (time, clock) = (now.First, runtime.TimeProvider);
            if (!now.Second.Contains(FtueStages.AcademyCompleted) || time <= clock.GetUtcNow().UtcDateTime)
                return;

            var localTime = clock.ToLocalTime(time);
            // The former reminder goes before the new one is set, so a changed time doesn't leave
            // two.
            notifications.CancelNotification(LocalNotificationType.FreePack);
            _ = notifications.ScheduleNotification(LocalNotificationType.FreePack, localTime, null);
        }));
    }

    public bool PurchaseInProgress { get; private set; }

    public IObservable<bool> ShowAdsInStore => _showAdsInStore.DistinctUntilChanged();

    public string? GetMarketplaceUrl() => string.IsNullOrEmpty(_marketplaceUrl) ? null : _marketplaceUrl;

    /// <summary>
    /// Gives true after a purchase and false when the player was sent to the shortfall popup;
    /// failures come as errors. Take(1) matters because paying changes the wallet, and a second
    /// value would start Pay again.
    /// </summary>
    public IObservable<bool> BuyItem(StoreItemData item) => Alone(() => item.IsCurrencyPurchase
        ? _frontend.OnWalletChanged.Take(1).SelectMany(wallet => Pay(item, wallet))
        : _purchaser.PurchaseProduct(item.StoreId).Select(_ => true));

    public IObservable<Unit> BuyFreePack() => Alone(_freePackApi.Claim);

    public IObservable<Unit> ClaimAdPack() => Alone(_adPackApi.Claim);

    public void Dispose() => _disposables.Dispose();

    /// <summary>
    /// Nothing happens until someone subscribes, and each subscription is a new attempt. A refused
    /// attempt leaves before DoOnAll is attached, so it can't clear the flag of the running one.
    /// </summary>
    IObservable<T> Alone<T>(Func<IObservable<T>> purchase) => Observable.Defer(() =>
    {
        if (PurchaseInProgress)
            return Observable.Throw<T>(new ClientException("waiting_for_previous_purchase", ""));

        PurchaseInProgress = true;
        // The inner Defer turns an exception thrown by purchase itself into an error of the
        // stream, which then passes through DoOnAll.
        return Observable.Defer(purchase).DoOnAll(() => PurchaseInProgress = false);
    });

    IObservable<bool> Pay(StoreItemData item, IReadOnlyDictionary<string, int>? wallet)
    {
        if (wallet == null)
            throw new ClientException("invalid_wallet", "StoreService -> BuyItem -> Wallet is null");

        // A currency absent from the wallet counts as 0, and a balance equal to the cost is
        // enough. A cost of 1200 GOLD against 450 leaves 750 missing.
        var missing = (item.CurrencyCost ?? new Dictionary<string, int>())
            .Where(cost => cost.Value > wallet.GetValueOrDefault(cost.Key))
            .ToDictionary(cost => cost.Key, cost => cost.Value - wallet.GetValueOrDefault(cost.Key));
        if (missing.Count == 0)
            return _storeApi.PurchaseItem(item.Id).Select(_ => true);

        _navigation.ShowNotEnoughCurrency(missing);
        return Observable.Return(false);
    }
}
