using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.Core.Utilities;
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
    public const string UnsavedDecksFilename = "decks.sav";

    const int TargetDeckCount = 3, MaxDeckSize = 20;

    static readonly TimeSpan Quiet = TimeSpan.FromSeconds(1);
    static readonly TimeSpan RetryPause = TimeSpan.FromSeconds(10);

    enum EditState
    {
        /// <summary>Nobody has asked to save it yet.</summary>
        Open,

        /// <summary>The backend still has to take it.</summary>
        Unsent,

        /// <summary>The backend didn't want it. It is shown, but not sent again before the player has changed it or comes back.</summary>
        Refused,

        /// <summary>The backend has it, but messages that were under way then still tell of the deck as it was.</summary>
        JustSaved,
    }

    sealed class Edit(Deck deck, EditState state)
    {
        public Deck Deck { get; set; } = deck;

        public EditState State { get; set; } = state;

        public bool IsOf(Deck deck) => KeyOf(Deck) == KeyOf(deck);
    }

    readonly BehaviorSubject<IReadOnlyList<Deck>> _decks = new([]);
    readonly BehaviorSubject<Deck> _deckChanged = new(new("", [], 0));

    /// <summary>By player, the edited decks that the backend doesn't have. Whoever comes back finds them again.</summary>
    readonly DeviceRecord<Dictionary<string, List<Deck>>> _unsaved = new(UnsavedDecksFilename, () => []);

    readonly CompositeDisposable _disposables = [];
    readonly SerialDisposable _retry = new();
    IReadOnlyDictionary<string, CardCollectionCardData> _cards = new Dictionary<string, CardCollectionCardData>();
    Season[] _seasons = [];

    /// <summary>The player's edits, the latest first. A deck can have an open one while another is being sent.</summary>
    List<Edit> _edits = [];

    /// <summary>None until they have arrived: nobody may edit a deck without knowing what is in it.</summary>
    IReadOnlyList<Deck>? _backendDecks;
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
        TakeOverOpenDecks(store, fileIo);

        runtime.Paused += SaveChanges;
        _disposables.Add(Disposable.Create(() => runtime.Paused -= SaveChanges));
        _disposables.Add(_unsaved);
        _disposables.Add(_retry);
        _disposables.Add(authentication.PlayerChanged().Subscribe(SignedIn));
        _disposables.Add(monitor.IsConnected.Where(isConnected => isConnected).Subscribe(_ => Send()));
        // Each by itself: combined, news of the seasons would bring back the latest decks, which may be those of the player before.
        _disposables.Add(frontendService.OnDecksChanged.Subscribe(decks =>
        {
            _backendDecks = decks;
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
        if (_edits.RemoveAll(edit => edit.State is EditState.Open or EditState.Refused) == 0)
            return;
        Keep();
        Publish();
    }

    public void SaveChanges()
    {
        if (!_edits.Exists(edit => edit.State == EditState.Open))
            return;
        _edits = [.. _edits.DistinctBy(edit => KeyOf(edit.Deck))];
        foreach (var edit in _edits.Where(edit => edit.State == EditState.Open))
            edit.State = EditState.Unsent;
        Send();
    }

    public bool DeckHasGoalkeeper(string id, int season) =>
        Find(_decks.Value, id, season)?.CardIds.Any(card =>
            _cards.GetValueOrDefault(card)?.CardData.Position == PlayerState.PlayerPosition.Goalkeeper) == true;

    public void AddCard(string deckId, string cardId, int season) => Change(deckId, season, cards => cards.Add(cardId));

    public void RemoveCard(string deckId, string cardId, int season) => Change(deckId, season, cards => cards.Remove(cardId));

    public string GetDeckName(string deckId, int season) => Array.IndexOf(DeckIds, deckId) is >= 0 and var index
        ? _runtime.Texts.Get(LocalisedStrings.DeckNameText, index + 1)
        : _runtime.Texts.Get(LocalisedStrings.DefaultDeckNameText);

    public IObservable<IReadOnlyList<string>?> GetValidateDeckObservable(string deckId, MatchType matchType, int season)
    {
        IReadOnlyList<string>? notSaid = [];
        if (!_modes.TryGetValue(matchType, out var mode))
            return Observable.Return(notSaid);
        return _decks
            .Select(decks => Find(decks, deckId, season))
            .DistinctUntilChanged()
            .Select(deck => deck == null ? Observable.Return(notSaid) : Validate(mode, deck.Value).StartWith(notSaid))
            .Switch();
    }

    public int GetMaxDeckSize(MatchType matchType) => MaxDeckSize;

    public void Dispose()
    {
        _saving.Cancel();
        _disposables.Dispose();
    }

    IObservable<IReadOnlyList<string>?> Validate(IGameModeApi mode, Deck deck)
    {
        // While the player is still choosing, every answer would be out of date at once.
        var isOpen = _edits.Exists(edit => edit.State == EditState.Open && edit.IsOf(deck));
        return Observable.Timer(isOpen ? Quiet : TimeSpan.Zero, _runtime.MainThread)
            .SelectMany(_ => mode.ValidateDeck(deck.CardIds, deck.Season)
                .Select(answer => answer.Errors.Count == 0 ? null : answer.Errors.Select(error => error.ReasonCode).ToArray())
                // A server that won't look at the deck won't let it play either.
                .Catch((RequestException refusal) => refusal.MayPass
                    ? Observable.Throw<string[]?>(refusal)
                    : Observable.Return<string[]?>([refusal.ErrorCode ?? ""]))
                .RetryQuietly(_logger));
    }

    static string[] DeckIds { get; } = [.. Enumerable.Range(0, TargetDeckCount).Select(index => $"deck-{index}")];

    static (int Season, string Id) KeyOf(Deck deck) => (deck.Season, deck.Id);

    static Deck? Find(IEnumerable<Deck>? decks, string id, int season)
    {
        foreach (var deck in decks ?? [])
            if (KeyOf(deck) == (season, id))
                return deck;
        return null;
    }

    Deck InOrder(Deck deck) => deck with { CardIds = _collection.SortCardListWithDefaultFilter([.. deck.CardIds], gkAtFront: true) };

    void Change(string deckId, int season, Action<List<string>> change)
    {
        if (Find(_decks.Value, deckId, season) is not { } deck)
            return;
        List<string> cards = [.. deck.CardIds];
        change(cards);
        var edit = _edits.Find(edit => edit.State != EditState.JustSaved && edit.IsOf(deck));
        if (edit?.State != EditState.Open)
        {
            // What the backend has when nobody else has changed the deck: the version that the player sees, or one before that, if what he
            // has done since is still on its way.
            var before = edit == null ? [] : edit.Deck.From;
            edit = new(deck with { From = before?.Append(DeckVersion.Of(deck.CardIds)).ToArray() }, EditState.Open);
            _edits.Insert(0, edit);
        }
        edit.Deck = InOrder(edit.Deck with { CardIds = cards });
        Keep();
        Publish();
        _deckChanged.OnNext(edit.Deck);
    }

    void Publish()
    {
        Deck[] decks = _backendDecks == null ? [] : [.. Lay(_backendDecks)];
        if (!decks.SequenceEqual(_decks.Value))
            _decks.OnNext(decks);
    }

    /// <summary>Every season has all its decks, by season and id; those that nobody has filled are empty.</summary>
    IEnumerable<Deck> Lay(IReadOnlyList<Deck> backendDecks)
    {
        var seasons = _seasons.Select(season => season.SeasonNumber).Concat(backendDecks.Select(deck => deck.Season));
        var empty = seasons.SelectMany(season => DeckIds.Select(id => new Deck(id, [], season)));
        return _edits.Select(edit => edit.Deck).Concat(backendDecks).Concat(empty).DistinctBy(KeyOf)
            .OrderBy(deck => deck.Season).ThenBy(deck => deck.Id, StringComparer.Ordinal)
            .Select(InOrder);
    }

    /// <summary>Writes at once what the backend doesn't have.</summary>
    void Keep() => Keep(_player, _edits.Where(edit => edit.State != EditState.JustSaved).Select(edit => edit.Deck));

    /// <param name="edits">Of several to a deck the first counts.</param>
    void Keep(string player, IEnumerable<Deck> edits)
    {
        var all = new Dictionary<string, List<Deck>>(_unsaved.Value) { [player] = [.. edits.DistinctBy(KeyOf)] };
        if (all[player].Count == 0)
            all.Remove(player);
        _unsaved.Change(all);
        _unsaved.SavePending();
    }

    IReadOnlyList<Deck> Kept(string player) => _unsaved.Value.GetValueOrDefault(player) ?? [];

    /// <summary>Earlier versions had a file of its own for edits that nobody had asked to save yet. They lie over the others.</summary>
    void TakeOverOpenDecks(PersistentStore store, IFileIo fileIo)
    {
        using var open = new DeviceRecord<Dictionary<string, List<Deck>>>("open-decks.sav", () => []);
        open.Attach(store, fileIo, _logger, _runtime);
        open.Load();
        if (open.Value.Count == 0)
            return;
        foreach (var (player, decks) in open.Value)
            Keep(player, decks.Concat(Kept(player)));
        open.Change([]);
    }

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
            _player = player;
            // Two games on one folder may each have left an edit to the same deck: the first one is the later.
            _edits = [.. Kept(_player).DistinctBy(KeyOf).Select(deck => new Edit(deck, EditState.Unsent))];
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
        foreach (var edit in _edits.FindAll(edit => edit.State == EditState.Unsent))
            _runtime.Saves.Add(Send(edit, _saving.Token));
    }

    async Task Send(Edit edit, CancellationToken cancellation)
    {
        var deck = edit.Deck;
        try
        {
            await _decksApi.UpsertDeck(deck.Id, GetDeckName(deck.Id, deck.Season), deck.CardIds, deck.Season, deck.From)
                .ToTask(cancellation);
            // Until the backend's own word comes, the deck must not fall back. If it has come, it may be of another machine's later edit.
            var told = Find(_backendDecks, deck.Id, deck.Season)?.CardIds ?? [];
            if (deck.From?.Contains(DeckVersion.Of(told)) != false)
                _backendDecks = _backendDecks?.Prepend(deck).ToArray();
            edit.State = EditState.JustSaved;
            Keep();
            _runtime.After(Quiet, () =>
            {
                _edits.Remove(edit);
                Publish();
            });
        }
        catch (RequestException refusal) when (refusal.Kind == FailureKind.Refused)
        {
            // The player sees why, and can go on with the deck as it is.
            edit.State = EditState.Refused;
            if (refusal.ErrorCode == ErrorCodes.DeckOutdated)
            {
                // The newer deck wins, also over what the player has gone on to do with the old one.
                _edits.RemoveAll(other => other.IsOf(deck));
                Keep();
                Publish();
            }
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
}
