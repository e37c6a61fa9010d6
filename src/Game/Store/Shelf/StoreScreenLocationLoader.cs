/*
 * Joins the backend's offers, shelves, free gifts, wallet and season into one page model, and
 * rebuilds it when one of them changes. CreateModel decides whether to show the page, Models
 * combines the streams, and Category fills a shelf with tiles whose buttons call back into this
 * class. Offers that cost something go on to the preview dialog, free ones are bought at once by
 * BuyItem, and the free pack and the clip go through Take. _taking and _claiming keep presses from
 * overlapping; _claiming also feeds the model, so that a tile shows it is waiting.
 */
using System.Reactive;
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.Platform;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Store;
using Fieldmark.Game.Store.Tiles;
using AdPackStatus = Games.Corvane.TesselMobilePresentation.V1.AdPackStatus;

namespace Fieldmark.Game.Store.Shelf;

/// <summary>Puts the backend's offers on their shelves, with the free pack and the clip in front, and answers their buttons.</summary>
public sealed class StoreScreenLocationLoader : BaseScreenLocationLoader<StoreScreenViewModel, StoreScreenModel?>
{
    const string BattlePassPlacement = "store.pass", LargeItemsPlacement = "store.large", FreeCategory = "store.free";

    /// <summary>Stands on no shelf: it only says what is in the free pack.</summary>
    const string FreePackPlacement = "claim.free-pack";

    const string ShopAdPlacement = "shop_pack";

    /// <summary>How long after its answer a claim may take to be shown.</summary>
    static readonly TimeSpan ShownWithin = TimeSpan.FromSeconds(5);

    enum Claim { None, FreePack, AdPack }

    sealed record Gifts(DateTime FreePackTime, AdPackStatus? AdPack, Claim Claiming);

    readonly ReactiveProperty<Claim> _claiming = new(Claim.None);
    /// <summary>
    /// Id of the free offer that BuyItem is taking, null otherwise. Unlike _claiming it isn't
    /// observed, so it changes nothing on the page.
    /// </summary>
    string? _taking;

    /// <summary>
    /// For whoever comes while there is a free pack its shelf is the first below the season pass, and stays there until he leaves.
    /// </summary>
    bool? _isFreeFirst;

    IStoreService _store = null!;
    IFrontendService _frontend = null!;
    ISeasonsService _seasons = null!;
    IIronSourceService _adverts = null!;
    PopupGate _gate = null!;
    INetworkTimeService _time = null!;

    void Initialise(
        IStoreService store, IFrontendService frontend, ISeasonsService seasons, IIronSourceService adverts, PopupGate gate,
        INetworkTimeService time) =>
        (_store, _frontend, _seasons, _adverts, _gate, _time) = (store, frontend, seasons, adverts, gate, time);

    protected override Task<IObservable<StoreScreenModel?>?> CreateModel(Parameters? parameters)
    {
        // Without a tab parameter the store is meant. For another tab the model is a single null,
        // and the streams in Models are not joined.
        var isElsewhere = parameters != null && parameters.TryGetParam<FrontendTab>("FrontendTab", out var tab) && tab != FrontendTab.Store;
        // Whoever is on another tab counts as newly come, so the next model decides the free
        // shelf's place afresh. It stands before the AtTop case, whose false it must not wipe out.
        _frontend.OnTabChanged.Take(1).Where(static current => current != FrontendTab.Store).Subscribe(_ => _isFreeFirst = null);
        if (!isElsewhere && parameters?.Take("AtTop") == true)
        {
            // He follows news of an offer, and those are the first things on the page otherwise.
            _isFreeFirst = false;
            ViewModel.ShowTop();
        }
        return AtOnce(isElsewhere ? Observable.Return<StoreScreenModel?>(null) : Models());
    }

    /// <summary>
    /// Matches by prefix, so "store.large" also takes an offer placed at "store.large.2"; ids that
    /// begin alike share a shelf.
    /// </summary>
    static IEnumerable<StoreItemData> PlacedAt(IEnumerable<StoreItemData> items, string placement) =>
        items.Where(item => item.PlacementId.StartsWith(placement, StringComparison.Ordinal));

    IObservable<StoreScreenModel> Models()
    {
        // The availability value itself is ignored: its stream only makes the question be asked
        // again. A null status takes the clip's tile off the shelf.
        var adPack = _frontend.OnAdPackStatusChanged.CombineLatest(_store.ShowAdsInStore, _adverts.AdAvailabilityChanged,
            (status, isAllowed, _) => isAllowed && _adverts.IsRewardedVideoAvailableForPlacement(ShopAdPlacement) ? status : null);
        // CombineLatest gives nothing until each source has spoken once, so one silent stream
        // holds back the whole page. After that a change in one of them builds a new model from
        // the latest values.
        return Observable.CombineLatest(
            _frontend.OnStoreItemsChanged.Select(items => items?.Where(item => item.CanBePaid()).ToArray() ?? []),
            _frontend.OnStoreCategoriesChanged,
            _frontend.OnFreePackTimeChanged.CombineLatest(adPack, _claiming, (time, status, claiming) => new Gifts(time, status, claiming)),
            _frontend.OnWalletChanged,
            _seasons.ActiveSeason,
            _seasons.IsInfoPopupAvailable,
            (items, categories, gifts, wallet, season, hasSeasonInfo) =>
            {
                // Decided only while it is null. If the pack is due at 12:00 and the page first
                // comes at 12:05, it is true, and stays so after a claim has moved the time on.
                _isFreeFirst ??= gifts.FreePackTime <= _time.Date;
                // Shelves without tiles are dropped. A lookup gives an empty sequence for a
                // missing key, so both shelves[true] and shelves[false] can be spread without a
                // check.
                var shelves = (categories ?? []).Select(category => Category(category, items, gifts, hasSeasonInfo ? season : null))
                    .Where(category => category.SmallStoreItemContainerModel.Models!.Count > 0)
                    .ToLookup(category => _isFreeFirst.Value && category.Category.Id == FreeCategory);
                return new StoreScreenModel(
                    season == null ? new(wallet, "GOLD") : new(wallet, "GOLD", season.Currency),
                    PlacedAt(items, BattlePassPlacement)
                        .Select(item => new StoreBattlePassModel(item, () => BuyItem(item))).FirstOrDefault(),
                    [.. shelves[true]],
                    [.. InOrder(items, LargeItemsPlacement).Select(item => new LargeStoreItemModel(item, () => BuyItem(item)))],
                    [.. shelves[false]]);
            });
    }

    static IEnumerable<StoreItemData> InOrder(StoreItemData[] items, string placement) =>
        PlacedAt(items, placement).OrderBy(item => item.PlacementOrder);

    StoreCategoryModel Category(StoreCategoriesData category, StoreItemData[] items, Gifts gifts, Season? season)
    {
        var tiles = InOrder(items, category.Id)
            .Select(item => new SmallStoreItemModel(item, () => BuyItem(item), () => ItemContents(item)))
            .ToList();
        if (category.Id != FreeCategory)
            return new(category, new(tiles));

        // Both gifts go in at the front, the clip last, so offers A and B end up as clip, free
        // pack, A, B. The free shelf is therefore never empty.
        tiles.Insert(0, FreePackTile(gifts, PlacedAt(items, FreePackPlacement).FirstOrDefault()));
        if (gifts.AdPack is { } adPack)
            tiles.Insert(0, AdTile(adPack, gifts.Claiming));
        return new(category, new(tiles))
        {
            ShowOdds = true,
            SeasonButtonModel = season == null
                ? null
                : new(season, infoEnabled: true) { OnPressed = () => OpenDialog(season.InfoUrl) },
        };
    }

    SmallStoreItemModel FreePackTile(Gifts gifts, StoreItemData? details) => new(
        "store.freePack.name",
        new(new("PACK_23_DAILY", AssetType.Pack), "store.freePack.amount"),
        new(() => BuyFreePack(gifts.FreePackTime))
        {
            IsFree = true, AvailableFrom = gifts.FreePackTime, IsWaiting = gifts.Claiming == Claim.FreePack,
        })
    {
        OnInfoPressed = details == null ? null : () => ItemContents(details),
    };

    SmallStoreItemModel AdTile(AdPackStatus status, Claim claiming) => new(
        "store.adPack.name",
        new(new("GOLD_S", AssetType.StoreItem), "store.adPack.amount"),
        new(() => ClaimAdPack(status))
        {
            IsAd = true,
            AvailableFrom = status.OpenableFrom?.ToDateTime(),
            IsBriefWait = status.TemporaryCooldown,
            IsWaiting = claiming == Claim.AdPack,
        });

    void BuyItem(StoreItemData item)
    {
        // A second press on the same free offer is passed over in silence. Any other press while
        // something is under way is answered by IsOtherUnderWay, even for an offer that would only
        // open its preview.
        if (_taking == item.Id || IsOtherUnderWay())
            return;
        if (!item.IsFree)
        {
            OpenDialog(StoreRoutes.PreviewOf(item));
            return;
        }
        _taking = item.Id;
        _store.BuyItem(item).DoOnAll(() => _taking = null).UseErrorService(ErrorService, retry: false).Subscribe();
    }

    /// <summary>Tells the player if he has to wait. A second press on the same button needs no answer.</summary>
    bool IsOtherUnderWay()
    {
        if (!_store.PurchaseInProgress && _claiming.Value == Claim.None)
            return false;
        ErrorService.ReportException(new ClientException("waiting_for_previous_purchase", ""));
        return true;
    }

    void ItemContents(StoreItemData item) => OpenDialog(StoreRoutes.DetailsOf(item));

    /// <summary>
    /// The time is the one the tile was built with; a different one in the stream shows that the
    /// claim has taken effect.
    /// </summary>
    void BuyFreePack(DateTime time) =>
        Take(Claim.FreePack, _store.BuyFreePack(), _frontend.OnFreePackTimeChanged.Where(next => next != time));

    /// <summary>
    /// The coins may be announced before the claim is answered. They wait: the clip comes first, unless the player has gone elsewhere.
    /// </summary>
    void ClaimAdPack(AdPackStatus status) => Take(
        Claim.AdPack,
        Observable.Using(_gate.Hold, _ => _store.ClaimAdPack().WithLatestFrom(_frontend.OnTabChanged, (done, tab) =>
        {
            // Asked only when the claim has been answered, since the player may have moved on by
            // then. The result goes on either way, for Take to wait for the new status.
            if (tab == FrontendTab.Store && IsInFront)
                _adverts.PlayRewardedVideo(ShopAdPlacement);
            return done;
        })),
        _frontend.OnAdPackStatusChanged.Where(next => !status.Equals(next)));

    /// <summary>The answer may come before the new state. Until both are here the tile would offer what is already taken.</summary>
    void Take<T>(Claim claim, IObservable<Unit> call, IObservable<T> nextState)
    {
        if (_claiming.Value == claim || IsOtherUnderWay())
            return;

        // Set before the call starts, so that the tile waits from the press on. nextState is
        // listened to only after the answer, until its first value or for five seconds: an answer
        // at 2 s with no new state frees the tile at 7 s.
        _claiming.Value = claim;
        call.SelectMany(_ => nextState.Take(1).TakeUntil(Observable.Timer(ShownWithin, Runtime.MainThread)))
            .UseErrorService(ErrorService, retry: false)
            .Subscribe(static _ => { }, () => _claiming.Value = Claim.None);
    }
}
