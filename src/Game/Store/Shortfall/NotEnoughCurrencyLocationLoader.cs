/*
 * Takes the missing currencies from the popup's parameters and offers what would cover them.
 * CreateModel checks the parameters and calls Suggest anew when the upsells or the store's items
 * change. The tiles buy through BuyItem, and Cancel leaves for the store.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Store;
using Fieldmark.Game.Store.Tiles;

namespace Fieldmark.Game.Store.Shortfall;

/// <summary>Finds the smallest offers that cover what the player lacks. Every way out leads to the store.</summary>
public sealed class NotEnoughCurrencyLocationLoader
    : BaseScreenLocationLoader<NotEnoughCurrencyPopupViewModel, NotEnoughCurrencyPopupModel?>
{
    const int MostSuggestions = 3;

    IFrontendService _frontend = null!;
    IStoreService _store = null!;

    void Initialise(IFrontendService frontend, IStoreService store) => (_frontend, _store) = (frontend, store);

    /// <summary>In the order of the store.</summary>
    public static IEnumerable<StoreItemData> Suggest(
        IReadOnlyDictionary<string, int> missing, IReadOnlyDictionary<string, CurrencyUpsellItemData>? upsells, StoreItemData[] items)
    {
        // With 300 gold missing and upsells of 100, 500, 1000, 2000 and 5000, the first falls out
        // and 500, 1000 and 2000 are chosen. Several missing currencies share these three places;
        // one without upsells adds nothing.
        var chosen = missing
            .SelectMany(lack => upsells?.GetValueOrDefault(lack.Key)?.Items.Where(upsell => upsell.MaxCurrency >= lack.Value) ?? [])
            .DistinctBy(upsell => upsell.StoreItemId)
            .OrderBy(upsell => upsell.MaxCurrency)
            .Take(MostSuggestions)
            .Select(upsell => upsell.StoreItemId)
            .ToHashSet();
        // Going through the items, not the set, gives the store's order. Whether an offer can be
        // paid is checked after the choice, so fewer than three may remain.
        return items.Where(item => chosen.Contains(item.Id) && item.CanBePaid());
    }

    protected override Task<IObservable<NotEnoughCurrencyPopupModel?>?> CreateModel(Parameters? parameters)
    {
        const string name = NotEnoughCurrency.MissingCurrencies;
        var missing = (parameters ?? throw new InvalidParamsClientException(this)).GetParam<Dictionary<string, int>>(name)
            ?? throw new InvalidParamsClientException(name, this);
        // An empty dictionary is refused, as Suggest could find nothing for it.
        if (missing.Count == 0)
            throw new InvalidIdClientException(this);

        var models = _frontend.OnCurrencyUpsellItemsChanged.CombineLatest(_frontend.OnStoreItemsChanged, (upsells, items) =>
        {
            var offers = Suggest(missing, upsells, items ?? throw new InvalidDataClientException("OnStoreItemsChanged", this));
            var tiles = offers.Select(item => new SmallStoreItemModel(item, () => BuyItem(item), onInfoPressed: null));
            return new NotEnoughCurrencyPopupModel(missing, new(tiles), Cancel);
        });
        return AtOnce(models);
    }

    void BuyItem(StoreItemData item)
    {
        // Only a free offer is bought from here, and a press on it during another purchase does
        // nothing; the rest ask in the preview first.
        if (!item.IsFree)
            OpenDialog(StoreRoutes.PreviewOf(item));
        else if (!_store.PurchaseInProgress)
            _store.BuyItem(item).UseErrorService(ErrorService, retry: false).Subscribe();
    }

    void Cancel()
    {
        // A late press, when something else is already in front, must not pull the player to the
        // store.
        if (!IsInFront)
            return;

        ErrorService.DismissAllErrors();
        NavigationService.GoToStore();
    }
}
