using System.Reactive.Subjects;
using Fieldmark.Client.Core;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.News;
using Games.Corvane.TesselMobilePresentation.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>
/// Everything that the backend knows about the player, live. Each stream yields its latest value at once, null as long as there is
/// none, and then every new one. Values are shared and never change.
/// </summary>
public interface IFrontendService
{
    /// <summary>By the currency that the player lacks.</summary>
    IObservable<IReadOnlyDictionary<string, CurrencyUpsellItemData>?> OnCurrencyUpsellItemsChanged { get; }

    IObservable<CardInventoryData?> OnCardInventoryChanged { get; }

    IObservable<IReadOnlyList<Deck>?> OnDecksChanged { get; }

    IObservable<PlayerProfile?> OnProfileChanged { get; }

    /// <summary>When the free pack can be opened; long ago before that is known.</summary>
    IObservable<DateTime> OnFreePackTimeChanged { get; }

    IObservable<AdPackStatus?> OnAdPackStatusChanged { get; }

    IObservable<ChallengeData?> OnChallengesChanged { get; }

    /// <summary>The season pass that is on or comes next; null when there is none.</summary>
    IObservable<ChallengeEventData?> OnChallengeEventChanged { get; }

    IObservable<CosmeticsData?> OnCosmeticsChanged { get; }

    /// <summary>Amounts by currency.</summary>
    IObservable<IReadOnlyDictionary<string, int>?> OnWalletChanged { get; }

    IObservable<StoreItemData[]?> OnStoreItemsChanged { get; }

    IObservable<StoreCategoriesData[]?> OnStoreCategoriesChanged { get; }

    IObservable<PrintingSummary?> OnPrintingSummaryChanged { get; }

    /// <summary>Null also when the player has passed all stages.</summary>
    IObservable<AcademyStage?> NextAcademyStageChanged { get; }

    BehaviorSubject<AcademyStage[]?> AcademyStagesChanged { get; }

    IObservable<CompetitionStatus?> OnCompetitionStatusChanged { get; }

    /// <summary>Null while the home screen is not there.</summary>
    IObservable<FrontendTab?> OnTabChanged { get; }

    IObservable<bool> FrontendInFocus { get; }

    IObservable<TransferListData?> OnTransferListChanged { get; }

    IObservable<ActiveSellOrderData?> OnActiveSellOrdersChanged { get; }

    IObservable<CardReleaseTierPricing?> OnCardTierPricingChanged { get; }

    IObservable<InfoLink[]?> OnAccountConnectionsChanged { get; }

    /// <summary>By item id.</summary>
    IObservable<IReadOnlyDictionary<string, NewsItem>?> OnNewsItemsChanged { get; }

    /// <summary>By number.</summary>
    IObservable<Season[]?> OnSeasonsChanged { get; }

    IObservable<SeasonCardCollection[]?> OnCollectionStatusChanged { get; }

    IObservable<LockStatus?> OnCompetitiveLockStatusChanged { get; }

    /// <summary>Whether something free waits in the store.</summary>
    IObservable<bool> StoreCta { get; }

    void SetCurrentTab(FrontendTab? tab);

    void SetFrontendFocus(bool focus);

    /// <summary>Forgets seasons, decks and what is for sale, so that a new sign-in waits for its own.</summary>
    void Reset();
}
