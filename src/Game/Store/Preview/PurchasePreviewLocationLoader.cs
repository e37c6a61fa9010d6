using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Game.Store.Preview;

/// <summary>Follows an offer while the player makes up his mind, and buys it once.</summary>
public sealed class PurchasePreviewLocationLoader : BaseScreenLocationLoader<PurchasePreviewPopupViewModel, PurchasePreviewPopupModel?>
{
    /// <summary>Most purchases are over sooner, and words about waiting would only flash.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(1.5);

    readonly ReactiveProperty<bool> _isBuying = new(false);
    IFrontendService _frontend = null!;
    IStoreService _store = null!;

    void Initialise(IFrontendService frontend, IStoreService store) => (_frontend, _store) = (frontend, store);

    protected override Task<IObservable<PurchasePreviewPopupModel?>?> CreateModel(Parameters? parameters)
    {
        var id = (parameters ?? throw new InvalidParamsClientException(this)).GetParam<string>(StoreRoutes.ItemId);
        // An offer that can be had once leaves the store by being bought.
        var offer = _frontend.OnStoreItemsChanged.Select(items => items.Find(id))
            .Where(item => item != null || !_isBuying.Value)
            .Select(item => item ?? throw new ExpiredDataException("storeItem") { IsTold = true });
        return AtOnce(offer.CombineLatest(_frontend.OnWalletChanged, _isBuying, _isBuying.Lasting(Patience, Runtime), Model));
    }

    PurchasePreviewPopupModel Model(StoreItemData item, IReadOnlyDictionary<string, int>? wallet, bool isBuying, bool takesLong) => new(
        item,
        new(item, () => BuyItem(item)) { IsWaiting = isBuying },
        item.CurrencyId() is { } currency ? new(currency, wallet?.GetValueOrDefault(currency) ?? 0) : null,
        takesLong);

    /// <summary>The purchase goes on when the popup is closed. It is never tried again: by then somebody else may be signed in.</summary>
    void BuyItem(StoreItemData item)
    {
        if (_isBuying.Value || !IsInFront)
            return;

        _isBuying.Value = true;
        _store.BuyItem(item).Subscribe(isBought =>
        {
            if (isBought)
                Leave(bringsPack: item.Rewards.Any(reward => reward.AssetType == AssetType.Pack));
        }, failure =>
        {
            // It may have gone through. At home the player sees whether it has, before he can buy it a second time.
            if (failure.IsUnanswered())
                Leave();
            else
                _isBuying.Value = false;
            ErrorService.ReportException(failure);
        });
    }

    /// <summary>
    /// A pack opens over the store's page. It would be seen for a moment only, and so the popup stays in sight until then.
    /// </summary>
    void Leave(bool bringsPack = false)
    {
        if (IsInFront)
            NavigationService.GoToStore(untilNextPopup: bringsPack);
    }
}
