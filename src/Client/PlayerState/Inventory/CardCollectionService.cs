/*
 * Turns card definitions and owned instances into one entry per card, and derives two lists from
 * them. Generate refills _cards and announces it through _data, which makes Filter build the
 * filtered list and ListSeason the list of the chosen season. Changes of filters, decks or
 * collection points lead to the same methods without a new Generate. Both read the shared _cards
 * and the latest collection values directly, so _cards must be complete before _data fires.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Seasons;

namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>Joins the cards with the player's copies, and makes all lists anew whenever something changes that they depend on.</summary>
public sealed class CardCollectionService : ICardCollectionService, IDisposable
{
    /// <summary>
    /// The player's choice and the screen's override are kept apart, so that RemoveFilterOverride
    /// brings back the player's filter untouched.
    /// </summary>
    readonly ReactiveProperty<CardFilterParameters> _filterParameters = new(CardFilterParameters.CardCollectionDefault),
        _filterOverride = new(default);
    /// <summary>
    /// Starts empty instead of silent, so that Generate can run as soon as the definitions are
    /// there; until the inventory comes, cards have no copies.
    /// </summary>
    readonly BehaviorSubject<IReadOnlyDictionary<string, CardInstance>> _cardInstances = new(new Dictionary<string, CardInstance>());
    readonly BehaviorSubject<FilteredCards> _filteredCards = new(new([])), _seasonFilteredCards = new(new([]));
    /// <summary>
    /// The only dictionary of cards. It is refilled in place and _data publishes this same instance
    /// each time, so a listener can't compare references to notice a change, and one received
    /// earlier shows the new content.
    /// </summary>
    readonly Dictionary<string, CardCollectionCardData> _cards = [];
    readonly BehaviorSubject<IReadOnlyDictionary<string, CardCollectionCardData>> _data;
    readonly BehaviorSubject<IReadOnlyDictionary<int, SeasonCardCollection>> _collectionValueData =
        new(new Dictionary<int, SeasonCardCollection>());
    readonly CompositeDisposable _disposables = [];

    /// <summary>
    /// Set here because a field initialiser can't refer to another instance field.
    /// </summary>
    public CardCollectionService() => _data = new(_cards);

    void Initialise(
        IFrontendService frontendService, ICardDataService cardDataService, IDecksService decksService,
        IRequestAuthentication authentication)
    {
        // Puts only the player's filter back to its default; an override stays.
        _disposables.Add(authentication.OtherPlayerCame().Subscribe(_ => SetFilterParameters(CardFilterParameters.CardCollectionDefault)));
        // Null counts as no seasons. ToDictionary throws on a repeated key, so DistinctBy keeps
        // the first entry of each season.
        _disposables.Add(frontendService.OnCollectionStatusChanged.Subscribe(seasons =>
            _collectionValueData.OnNext((seasons ?? []).DistinctBy(season => season.Season).ToDictionary(season => season.Season))));
        _disposables.Add(frontendService.OnCardInventoryChanged.Subscribe(inventory =>
        {
            // A null inventory empties the collection. With a repeated instance id the later entry
            // wins.
            var instances = new Dictionary<string, CardInstance>(inventory?.CardInstances.Length ?? 0);
            foreach (var instance in inventory?.CardInstances ?? [])
                instances[instance.Id] = instance;
            _cardInstances.OnNext(instances);
        }));
        // Subscribed before the two lists below, so that definitions already at hand fill _cards
        // before the lists are first made.
        _disposables.Add(
            cardDataService.OnCardDataUpdated.CombineLatest(_cardInstances).Subscribe(now => Generate(now.First, now.Second.Values)));
        // The cards and the collection values serve only as triggers here, since Filter reads them
        // from the fields. Nothing is listed until the decks have spoken once.
        _disposables.Add(
            _data.CombineLatest(_filterParameters, _filterOverride, decksService.OnDecksChanged, _collectionValueData).Subscribe(now =>
                Filter(now.Second, now.Third, now.Fourth)));
        // Follows only the season of the player's filter, so changing the sort or another setting
        // doesn't rebuild this list.
        _disposables.Add(
            _data.CombineLatest(_filterParameters.DistinctUntilChanged(filter => filter.Season), _collectionValueData).Subscribe(now =>
                ListSeason(now.Second.Season)));
    }

    public CardFilterParameters CardFilterParameters => _filterParameters.Value;

    public IObservable<FilteredCards> OnFilteredCardsChanged => _filteredCards;

    public IObservable<FilteredCards> OnSeasonFilteredCardsChanged => _seasonFilteredCards;

    public IObservable<CardFilterParameters> OnFilterChanged => _filterParameters;

    public IObservable<IReadOnlyDictionary<string, CardCollectionCardData>> OnDataChanged => _data;

    public IObservable<IReadOnlyDictionary<string, CardInstance>> OnInstancesChanged => _cardInstances;

    public IObservable<CardCollectionCardData?> GetCard(string? cardId) => Find(_data, cardId);

    public IObservable<CardInstance?> GetCardInstance(string? cardInstanceId) => Find(_cardInstances, cardInstanceId);

    public void SetFilterParameters(CardFilterParameters filter) => _filterParameters.Value = filter;

    public void SetFilterOverride(CardFilterParameters filter) => _filterOverride.Value = filter;

    public void RemoveFilterOverride() => _filterOverride.Value = default;

    /// <summary>
    /// Reorders the caller's own list and returns that same list. The order comes from the player's
    /// filter; the override has no say.
    /// </summary>
    public List<string> SortCardList(List<string> cardList, bool gkAtFront) =>
        Sort(cardList, gkAtFront, CardFilterParameters.SortType, CardFilterParameters.SortDirection);

    public List<string> SortCardListWithDefaultFilter(List<string> cardList, bool gkAtFront) =>
        Sort(cardList, gkAtFront, SortType.CardNumber, SortDirection.Ascending);

    public void Dispose() => _disposables.Dispose();

    /// <summary>
    /// A null or empty id gives null once and completes. Any other id stays live and gives null for
    /// as long as the dictionary lacks it.
    /// </summary>
    static IObservable<T?> Find<T>(IObservable<IReadOnlyDictionary<string, T>> items, string? id) where T : class =>
        string.IsNullOrEmpty(id) ? Observable.Return<T?>(null) : items.Select(items => items.GetValueOrDefault(id));

    /// <summary>Cards that the game doesn't know stand before all others, as if their number were the lowest.</summary>
    List<string> Sort(List<string> cardList, bool gkAtFront, SortType type, SortDirection direction)
    {
        var unknown = cardList.Where(id => !_cards.ContainsKey(id));
        // OrderByDescending is stable, so goalkeepers move to the front and the order within both
        // groups survives: f1, k1, f2, k2 becomes k1, k2, f1, f2. Without gkAtFront all keys are
        // equal and nothing moves.
        var known = CardOrder.Of(type).Sort(cardList.Where(_cards.ContainsKey), direction, id => _cards[id])
            .OrderByDescending(id => gkAtFront && _cards[id].CardData.Position == PlayerState.PlayerPosition.Goalkeeper);
        // Being lowest puts unknown ids first when ascending and last when descending. The queries
        // read cardList lazily, so they must be copied into an array before Clear empties it.
        string[] sorted = direction == SortDirection.Descending ? [.. known, .. unknown] : [.. unknown, .. known];
        cardList.Clear();
        cardList.AddRange(sorted);
        return cardList;
    }

    void Generate(IReadOnlyDictionary<string, CardData> definitions, IEnumerable<CardInstance> instances)
    {
        // Entries are made anew because they can only gain copies; adding to the old ones would
        // count each copy twice.
        _cards.Clear();
        _cards.EnsureCapacity(definitions.Count);
        foreach (var (id, card) in definitions)
            _cards.Add(id, new(card));
        // Instances of a card without a definition are left out here, though GetCardInstance still
        // finds them.
        foreach (var instance in instances)
            if (_cards.TryGetValue(instance.CardId, out var card))
                card.Add(instance);
        // Listeners run during this call and count copies, so it has to come last.
        _data.OnNext(_cards);
    }

    void Filter(CardFilterParameters filter, CardFilterParameters filterOverride, IReadOnlyList<Deck> decks)
    {
        var combined = filter.WithOverride(filterOverride, includeSort: false);
        var terms = CardFilterParametersUtils.GetSearchTerms(combined);
        // Stays null when the filter doesn't ask about decks. Otherwise it holds the cards of all
        // decks, and InDeck false keeps those that are in none.
        var inDecks = combined.InDeck == null ? null : decks.SelectMany(deck => deck.CardIds).ToHashSet();
        var kept = new List<CardCollectionCardData>();
        var (total, owned) = (0, 0);
        foreach (var card in _cards.Values)
        {
            if (card.CardData.Season == SeasonsService.InvalidSeason)
                continue;
            var copies = card.Copies;
            // Counted before the other conditions, so the totals depend on the season alone. With
            // 120 cards in a season and 45 owned, a filter for owned cards lists at most 45 but
            // still reports 45 of 120.
            if (combined.Season == null || combined.Season == card.CardData.Season)
            {
                total++;
                owned += copies > 0 ? 1 : 0;
            }
            // A null setting lets every card pass, while true or false has to match exactly.
            if ((combined.Owned == null || copies > 0 == combined.Owned)
                && (combined.Printable == null || card.IsPrintable == combined.Printable)
                && copies >= combined.MinCopies
                && (inDecks == null || inDecks.Contains(card.CardData.Id) == combined.InDeck)
                && CardFilterParametersUtils.CardDataMatchesFilter(card.CardData, combined, terms))
                kept.Add(card);
        }
        var sorted = CardOrder.Of(combined.SortType).Sort(kept, combined.SortDirection, card => card);
        _filteredCards.OnNext(
            new([.. sorted], filter, filterOverride, combined, total, owned, combined.Season is { } season ? PointsOf(season) : owned));
    }

    void ListSeason(int? season)
    {
        // Without a valid season the list is empty but still published, which replaces the
        // previous season's cards. No sort is applied.
        CardCollectionCardData[] cards =
            season is null or SeasonsService.InvalidSeason ? [] : [.. _cards.Values.Where(card => card.CardData.Season == season)];
        _seasonFilteredCards.OnNext(new(
            cards, CardFilterParameters.CardCollectionSeasonDefault(season), TotalSeasonCardCount: cards.Length,
            OwnedSeasonCardCount: cards.Count(card => card.Copies > 0), SeasonCardsValue: season is { } number ? PointsOf(number) : 0));
    }

    /// <summary>
    /// A season without a collection entry is worth 0 points.
    /// </summary>
    int PointsOf(int season) => _collectionValueData.Value.GetValueOrDefault(season)?.Points ?? 0;
}
