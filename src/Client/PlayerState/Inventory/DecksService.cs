using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Protocol;

namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>
/// Shows the backend's decks with the player's edits laid over them. Edits stay on the device, under the player's id, from the moment they
/// are made until the backend has them: a crash, a lost connection or another player's sign-in in between does them no harm.
/// </summary>
public sealed class DecksService : IDecksService, IDisposable
{
    public const string UnsavedDecksFilename = "decks.sav", OpenDecksFilename = "open-decks.sav";

    const int TargetDeckCount = 3, MaxDeckSize = 20;

    static readonly TimeSpan Quiet = TimeSpan.FromSeconds(1);
    static readonly TimeSpan RetryPause = TimeSpan.FromSeconds(10);

    readonly record struct Key(int Season, string Id);

    readonly BehaviorSubject<IReadOnlyList<Deck>> _decks = new([]);
    readonly BehaviorSubject<Deck> _deckChanged = new(new("", [], 0));

    /// <summary>Edits that nobody has asked to save yet.</summary>
    readonly Dictionary<Key, Deck> _edits = [];

    /// <summary>The same by player, for a game that never gets to it.</summary>
    readonly DeviceRecord<Dictionary<string, List<Deck>>> _open = new(OpenDecksFilename, () => []);

    /// <summary>Edits that the backend didn't want. They are shown, but not sent again until the player has changed them.</summary>
    readonly Dictionary<Key, Deck> _refused = [];

    /// <summary>By player, the decks that the backend still has to take.</summary>
    readonly DeviceRecord<Dictionary<string, List<Deck>>> _unsaved = new(UnsavedDecksFilename, () => []);

    /// <summary>Saved a moment ago: messages that were under way then still tell of the decks as they were.</summary>
    readonly Dictionary<Key, Deck> _justSaved = [];

    readonly CompositeDisposable _disposables = [];
    readonly SerialDisposable _retry = new();
    IReadOnlyDictionary<string, CardCollectionCardData> _cards = new Dictionary<string, CardCollectionCardData>();
    Season[] _seasons = [];

    /// <summary>None until they have arrived: nobody may edit a deck without knowing what is in it.</summary>
    Dictionary<Key, Deck>? _backendDecks;
    string _player = "";
    bool _isSignedIn;
    CancellationTokenSource _saving = new();
    IDecksApi _decksApi = null!;
    ICardCollectionService _collection = null!;
    IErrorService _errorService = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    Dictionary<MatchType, IGameModeApi> _modes = [];

    void Initialise(
        IRequestAuthentication authentication, NetworkErrorMonitor monitor, IFrontendService frontendService,
        ISeasonsService seasonsService, ICardCollectionService collection, IDecksApi decksApi, ITrainingModeApi trainingModeApi,
        IFriendlyModeApi friendlyModeApi, ICompetitiveModeApi competitiveModeApi, IErrorService errorService, PersistentStore store,
        IFileIo fileIo, IGameLogger logger, Runtime runtime)
    {
        (_decksApi, _collection, _errorService, _logger, _runtime) = (decksApi, collection, errorService, logger, runtime);
        _modes = new()
        {
            [MatchType.Training] = trainingModeApi, [MatchType.Friendly] = friendlyModeApi, [MatchType.Competitive] = competitiveModeApi,
        };
        _unsaved.Attach(store, fileIo, logger, runtime);
        _unsaved.Load();
        _open.Attach(store, fileIo, logger, runtime);
        _open.Load();
        foreach (var (player, decks) in _open.Value)
            SetUnsaved(player, Over(_unsaved.Value.GetValueOrDefault(player), decks));
        WriteEdits();

        runtime.Paused += SaveChanges;
        _disposables.Add(Disposable.Create(() => runtime.Paused -= SaveChanges));
        _disposables.Add(_unsaved);
        _disposables.Add(_open);
        _disposables.Add(_retry);
        _disposables.Add(authentication.PlayerChanged().Subscribe(SignedIn));
        _disposables.Add(monitor.IsConnected.Where(isConnected => isConnected).Subscribe(_ => Send()));
        // Each by itself: combined, news of the seasons would bring back the latest decks, which may be those of the player before.
        _disposables.Add(frontendService.OnDecksChanged.Subscribe(decks =>
        {
            _backendDecks = decks?.DistinctBy(KeyOf).ToDictionary(KeyOf);
            Publish();
        }));
        _disposables.Add(seasonsService.AllSeasons.Subscribe(seasons =>
        {
            _seasons = seasons ?? [];
            Publish();
        }));
        // The order of the cards in a deck, and its goalkeeper, are known once the cards are.
        _disposables.Add(collection.OnDataChanged.Subscribe(cards =>
        {
            _cards = cards;
            Publish();
        }));
    }

    public IObservable<IReadOnlyList<Deck>> OnDecksChanged => _decks;

    public IObservable<Deck> OnDeckChanged => _deckChanged;

    public void UndoChanges()
    {
        _edits.Clear();
        _refused.Clear();
        WriteEdits();
        Publish();
    }

    public void SaveChanges()
    {
        if (_edits.Count == 0)
            return;
        KeepEdits();
        Send();
    }

    public bool DeckHasGoalkeeper(string id, int season) =>
        Find(id, season)?.CardIds.Any(card =>
            _cards.GetValueOrDefault(card)?.CardData.Position == MatchState.Document.PlayerPosition.Goalkeeper) == true;

    public void AddCard(string deckId, string cardId, int season) => Edit(deckId, season, cards => cards.Add(cardId));

    public void RemoveCard(string deckId, string cardId, int season) => Edit(deckId, season, cards => cards.Remove(cardId));

    public string GetDeckName(string deckId, int season) => Array.IndexOf(DeckIds, deckId) is >= 0 and var index
        ? _runtime.Texts.Get(LocalisedStrings.DeckNameText, index + 1)
        : _runtime.Texts.Get(LocalisedStrings.DefaultDeckNameText);

    public IObservable<IReadOnlyList<string>?> GetValidateDeckObservable(string deckId, MatchType matchType, int season)
    {
        IReadOnlyList<string>? notSaid = [];
        if (!_modes.TryGetValue(matchType, out var mode))
            return Observable.Return(notSaid);
        return _decks
            .Select(_ => Find(deckId, season))
            .DistinctUntilChanged(new SameDeck())
            .Select(deck => deck == null ? Observable.Return(notSaid) : Validate(mode, deck.Value).StartWith(notSaid))
            .Switch();
    }

    public int GetMaxDeckSize(MatchType matchType) => MaxDeckSize;

    public void Dispose()
    {
        _saving.Cancel();
        _disposables.Dispose();
    }

    IObservable<IReadOnlyList<string>?> Validate(IGameModeApi mode, Deck deck) =>
        // While the player is still choosing, every answer would be out of date at once.
        Observable.Timer(_edits.ContainsKey(KeyOf(deck)) ? Quiet : TimeSpan.Zero, _runtime.MainThread)
            .SelectMany(_ => mode.ValidateDeck(deck.CardIds, deck.Season).RetryQuietly(_logger))
            .Select(answer => answer.Errors.Count == 0 ? null : answer.Errors.Select(error => error.ReasonCode).ToArray());

    static string[] DeckIds { get; } = [.. Enumerable.Range(0, TargetDeckCount).Select(index => $"deck-{index}")];

    static Key KeyOf(Deck deck) => new(deck.Season, deck.Id);

    Deck? Find(string id, int season)
    {
        foreach (var deck in _decks.Value)
            if (deck.Id == id && deck.Season == season)
                return deck;
        return null;
    }

    Deck? OnBackend(Key key) => _backendDecks != null && _backendDecks.TryGetValue(key, out var deck) ? deck : null;

    void Edit(string deckId, int season, Action<List<string>> change)
    {
        if (Find(deckId, season) is not { } deck)
            return;
        List<string> cards = [.. deck.CardIds];
        change(cards);
        _edits[KeyOf(deck)] = deck with { CardIds = cards, From = VersionsBefore(deck) };
        _refused.Remove(KeyOf(deck));
        Publish();
        WriteEdits();
        _deckChanged.OnNext(Find(deckId, season)!.Value);
    }

    /// <summary>
    /// What the backend has when nobody else has changed the deck: the version that the player sees, or one before that, if what he has
    /// done since is still on its way.
    /// </summary>
    IReadOnlyList<string>? VersionsBefore(Deck deck)
    {
        if (_edits.TryGetValue(KeyOf(deck), out var edit))
            return edit.From;
        var seen = DeckVersion.Of(deck.CardIds);
        foreach (var earlier in Unsaved.Concat(_refused.Values))
            if (KeyOf(earlier) == KeyOf(deck))
                return earlier.From == null ? null : [.. earlier.From, seen];
        return [seen];
    }

    /// <summary>Every season has all its decks, by season and id; those that nobody has filled are empty.</summary>
    void Publish()
    {
        Deck[] decks = _backendDecks == null ? [] :
        [
            .. Lay(_backendDecks).OrderBy(deck => deck.Season).ThenBy(deck => deck.Id, StringComparer.Ordinal)
                .Select(deck => deck with { CardIds = _collection.SortCardListWithDefaultFilter([.. deck.CardIds], gkAtFront: true) }),
        ];
        if (!decks.Select(deck => (Deck?)deck).SequenceEqual(_decks.Value.Select(deck => (Deck?)deck), new SameDeck()))
            _decks.OnNext(decks);
    }

    IEnumerable<Deck> Lay(Dictionary<Key, Deck> backendDecks)
    {
        var decks = _seasons.Select(season => season.SeasonNumber).Concat(backendDecks.Keys.Select(key => key.Season)).Distinct()
            .SelectMany(season => DeckIds.Select(id => new Deck(id, [], season)))
            .ToDictionary(KeyOf);
        foreach (var deck in backendDecks.Values.Concat(_justSaved.Values).Concat(_refused.Values).Concat(Unsaved).Concat(_edits.Values))
            decks[KeyOf(deck)] = deck;
        return decks.Values;
    }

    IReadOnlyList<Deck> Unsaved => _unsaved.Value.GetValueOrDefault(_player) ?? [];

    void SetUnsaved(string player, IEnumerable<Deck> decks)
    {
        var all = new Dictionary<string, List<Deck>>(_unsaved.Value) { [player] = [.. decks] };
        if (all[player].Count == 0)
            all.Remove(player);
        _unsaved.Change(all);
        _unsaved.SavePending();
    }

    /// <summary>From now on the edits are sent to the backend.</summary>
    void KeepEdits()
    {
        SetUnsaved(_player, Over(Unsaved, Edits));
        _edits.Clear();
        WriteEdits();
    }

    void WriteEdits()
    {
        if (_edits.Count == 0 && _open.Value.Count == 0)
            return;
        _open.Change(_edits.Count == 0 ? [] : new() { [_player] = Edits });
        _open.SavePending();
    }

    /// <summary>The edited decks in the order in which they are shown.</summary>
    List<Deck> Edits => [.. _edits.Values.Select(deck => deck with { CardIds = Find(deck.Id, deck.Season)?.CardIds ?? deck.CardIds })];

    static IEnumerable<Deck> Over(IEnumerable<Deck>? old, List<Deck> edits) =>
        [.. (old ?? []).Where(deck => !edits.Exists(edit => KeyOf(edit) == KeyOf(deck))), .. edits];

    void SignedIn(string? player)
    {
        // Whatever still waits to be sent would go out with the next player's token.
        _saving.Cancel();
        _isSignedIn = false;
        if (string.IsNullOrEmpty(player))
            return;
        _isSignedIn = true;
        if (player != _player)
        {
            if (_edits.Count > 0)
                KeepEdits();
            _player = player;
            _justSaved.Clear();
            _refused.Clear();
            _backendDecks = null;
            Publish();
        }
        Send();
    }

    void Send()
    {
        if (!_isSignedIn)
            return;
        _saving.Cancel();
        _saving = new();
        foreach (var deck in Unsaved)
            _runtime.Saves.Add(Send(deck, _saving.Token));
    }

    async Task Send(Deck deck, CancellationToken cancellation)
    {
        var before = OnBackend(KeyOf(deck));
        try
        {
            await _decksApi.UpsertDeck(deck.Id, GetDeckName(deck.Id, deck.Season), deck.CardIds, deck.Season, deck.From)
                .ToTask(cancellation);
            // Until the backend's own word comes, the deck must not fall back. If it has come, it may be of another machine's later edit.
            if (new SameDeck().Equals(before, OnBackend(KeyOf(deck))))
                _backendDecks?[KeyOf(deck)] = deck;
            _justSaved[KeyOf(deck)] = deck;
            _runtime.After(Quiet, () =>
            {
                if (_justSaved.TryGetValue(KeyOf(deck), out var last) && last == deck && _justSaved.Remove(KeyOf(deck)))
                    Publish();
            });
            SetUnsaved(_player, Unsaved.Where(other => other != deck));
        }
        catch (RequestException refusal) when (refusal.ErrorCode == ErrorCodes.DeckOutdated)
        {
            // The newer deck wins, also over what the player has gone on to do with the old one.
            _edits.Remove(KeyOf(deck));
            WriteEdits();
            SetUnsaved(_player, Unsaved.Where(other => KeyOf(other) != KeyOf(deck)));
            Publish();
            _ = _errorService.ReportException(refusal);
        }
        catch (RequestException refusal) when (refusal.Kind == FailureKind.Refused)
        {
            // The backend doesn't want it so. The player sees why, and can go on with the deck as it is.
            SetUnsaved(_player, Unsaved.Where(other => other != deck));
            if (!_edits.ContainsKey(KeyOf(deck)))
                _refused[KeyOf(deck)] = deck;
            _ = _errorService.ReportException(refusal);
        }
        catch (Exception e)
        {
            // Nobody has answered, or its player has left. It is sent again with the next connection, or when they are back.
            _logger.Info($"{deck.Id} of season {deck.Season} is not saved yet: {e.Message}");
            // When only this call was lost, no new connection will tell.
            if (!cancellation.IsCancellationRequested)
                _retry.Disposable = _runtime.After(RetryPause, Send);
        }
    }

    sealed class SameDeck : IEqualityComparer<Deck?>
    {
        public bool Equals(Deck? x, Deck? y) =>
            x is { } a && y is { } b ? KeyOf(a) == KeyOf(b) && a.CardIds.SequenceEqual(b.CardIds) : x.HasValue == y.HasValue;

        public int GetHashCode(Deck? obj) => obj is { } deck ? KeyOf(deck).GetHashCode() : 0;
    }
}
