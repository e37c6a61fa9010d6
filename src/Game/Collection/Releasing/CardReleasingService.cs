/*
 * Decides which copies of a card can go, releases them through the trading API and keeps an
 * estimate for a bulk release. Initialise must run first, since it sets up the stream that fills
 * _massReleaseInfo from the season, the tier, the batch size, the inventory and the transfer list.
 * SetSeason and SetUnwantedTier feed that stream. InfoOf and ReleaseCard both ask Spare, so an
 * offer describes the copy that is first in line. Dispose ends the subscriptions.
 */
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.PlayerState.Trading;
using CardTier = Fieldmark.Client.PlayerState.Inventory.CardTier;

namespace Fieldmark.Game.Collection.Releasing;

/// <summary>Chooses the copy that is released, and keeps the estimate of a bulk release true to what would be released now.</summary>
public sealed class CardReleasingService : ICardReleasingService, IDisposable
{
    static readonly TimeSpan RetryPause = TimeSpan.FromSeconds(5);

    readonly ReactiveProperty<CardTier> _unwantedTier = new(CardTier.Base);
    readonly ReactiveProperty<string?> _season = new(null);
    /// <summary>
    /// Null means that there is no estimate: no season or batch size is set, or the answer is still
    /// to come.
    /// </summary>
    readonly ReactiveProperty<ReleaseInfo?> _massReleaseInfo = new(null);

    /// <summary>Copies that were sent away. The inventory learns of it later, and until then they must not count as spare.</summary>
    readonly HashSet<string> _released = [];

    readonly CompositeDisposable _disposables = [];
    IErrorService _errorService = null!;
    ICardCollectionService _collection = null!;
    ITradingApi _tradingApi = null!;
    ITradingService _trading = null!;
    IFrontendService _frontend = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    ReleaseNotice? _notice;

    void Initialise(
        IErrorService errorService, ICardCollectionService collection, ITradingApi tradingApi, ITradingService trading,
        IFrontendService frontend, IGameLogger logger, Runtime runtime, ReleaseNotice? notice)
    {
        (_errorService, _collection, _tradingApi, _trading, _frontend, _logger, _runtime, _notice) =
            (errorService, collection, tradingApi, trading, frontend, logger, runtime, notice);
        // New prices that leave the batch size as it was don't start another estimate.
        var batch = frontend.OnCardTierPricingChanged.Select(pricing => pricing?.BulkReleaseBatchNum).DistinctUntilChanged();
        // Any change first sets the estimate back to null and then asks again. Switch drops the
        // request before it, so a late answer for an old season or tier can't overwrite the newer
        // one.
        _disposables.Add(_season
            .CombineLatest(_unwantedTier, batch, frontend.OnCardInventoryChanged, frontend.OnTransferListChanged,
                (season, tier, size, _, _) => season == null || size == null ? Unknown : Unknown.Concat(Estimate(season, tier, size.Value)))
            .Switch().Subscribe(info => _massReleaseInfo.Value = info));
        // Once the inventory no longer holds a copy, Spare can't meet it any more and its mark can
        // go.
        _disposables.Add(collection.OnInstancesChanged.Subscribe(owned => _released.RemoveWhere(id => !owned.ContainsKey(id))));
    }

    public IObservable<CardTier> OnUnwantedTierChanged => _unwantedTier;

    public IObservable<ReleaseInfo?> OnMassReleaseInfoChanged => _massReleaseInfo;

    static IObservable<ReleaseInfo?> Unknown => Observable.Return<ReleaseInfo?>(null);

    public void SetUnwantedTier(CardTier tier) => _unwantedTier.Value = tier;

    public void SetSeason(string? seasonId) => _season.Value = seasonId;

    public IObservable<ReleaseInfo> GetCardReleaseInfo(string cardId) => _collection.GetCard(cardId)
        .CombineLatest(_trading.OnTransferListChanged, _frontend.OnCardTierPricingChanged, InfoOf);

    /// <summary>
    /// Take(1) decides on the first complete state, so later changes of the list or the prices
    /// don't release a second copy. The work starts on subscription, and each subscription picks a
    /// copy of its own. Without a spare copy the stream completes with no value and no request.
    /// </summary>
    public IObservable<Unit> ReleaseCard(string cardId) => _collection.GetCard(cardId)
        .CombineLatest(_trading.OnTransferListChanged, _frontend.OnCardTierPricingChanged,
            (card, listed, pricing) => (Copy: Spare(card, listed).FirstOrDefault(), InfoOf(card, listed, pricing).Reward)).Take(1)
        .SelectMany(spare => spare.Copy == null
            ? Observable.Empty<Unit>()
            : Release(spare.Copy).Do(_ => _notice?.Tell(spare.Reward)));

    public IObservable<Unit> ReleaseUnwanted(string seasonId, int batch)
    {
        // Read before the request, because the release changes the inventory and that sets the
        // estimate back to null. An unknown estimate counts as 0.
        var reward = _massReleaseInfo.Value?.Reward ?? 0;
        return _tradingApi.BulkReleaseCards(seasonId, _unwantedTier.Value.ToCardDataCardTier(), batch)
            .UseErrorService(_errorService, retry: false)
            .Do(_ => _notice?.Tell(reward));
    }

    public void Dispose() => _disposables.Dispose();

    /// <summary>
    /// CardCount is the number of spare copies, but Reward is the price of a single one, and 0
    /// while the prices or the tier's entry are missing. Next tells the kind of the copy that goes
    /// first. Listed is tested before Printable, so a printable copy on the transfer list counts as
    /// Listed.
    /// </summary>
    ReleaseInfo InfoOf(CardCollectionCardData? card, TransferList listed, CardReleaseTierPricing? pricing)
    {
        if (card == null)
            return new(CardTier.Base, 0, 0);
        string[] spare = [.. Spare(card, listed)];
        return new(
            card.CardData.Tier.ToFilterCardTier() ?? CardTier.Base, spare.Length, pricing?.Tiers.GetValueOrDefault(card.CardData.Tier) ?? 0)
        {
            Next = spare.Select(id => listed.Contains(id) ? ReleasedCopy.Listed
                : card.PrintableInstanceIds.Contains(id) ? ReleasedCopy.Printable
                : ReleasedCopy.Digital).FirstOrDefault(),
        };
    }

    /// <summary>
    /// The copies that can be spared, in the order in which they go. One that can be printed never goes while there is another, also when
    /// that one is set aside for the market. One that isn't set aside always stays.
    /// </summary>
    IEnumerable<string> Spare(CardCollectionCardData? card, TransferList listed)
    {
        // False sorts before true: digital copies come before printable ones, and within each kind
        // the unlisted before the listed.
        string[] copies = [.. (card?.InstanceIds ?? []).Where(id => !_released.Contains(id))
            .OrderBy(id => card!.PrintableInstanceIds.Contains(id)).ThenBy(listed.Contains)];
        // Say A is digital, B digital and listed, C and D printable: free starts at 3. A goes and
        // leaves 2, B goes without being counted, C goes and leaves 1, and D stays. Three copies
        // are spare.
        var free = copies.Count(id => !listed.Contains(id));
        foreach (var id in copies)
        {
            if (free < 2)
                yield break;
            if (!listed.Contains(id))
                free--;
            yield return id;
        }
    }

    IObservable<Unit> Release(string instanceId)
    {
        // Marked before the request, so that another press in the meantime picks a different copy.
        // A failure takes the mark away again, as the copy is still there.
        _released.Add(instanceId);
        return _tradingApi.ReleaseCard(instanceId)
            .Do(static _ => { }, _ => _released.Remove(instanceId))
            .UseErrorService(_errorService, retry: false);
    }

    /// <summary>
    /// A failure is logged and the estimate tried again after RetryPause, for as long as Switch
    /// keeps this one. It must not get through to the subscription in Initialise, which would end
    /// and leave later changes without an estimate.
    /// </summary>
    IObservable<ReleaseInfo?> Estimate(string seasonId, CardTier tier, int batch) => _tradingApi
        .EstimateBulkReleaseCardsOutcome(seasonId, tier.ToCardDataCardTier(), batch)
        .Select(answer => (ReleaseInfo?)new ReleaseInfo(tier, answer.CardsReleased, answer.CoinsAwarded, answer.CurrencyId))
        .RetryWhen(failures => failures
            .Do(failure => _logger.Info($"A bulk release could not be estimated: {failure.Message}"))
            .SelectMany(_ => Observable.Timer(RetryPause, _runtime.MainThread)));
}
