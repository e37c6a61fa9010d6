/*
 * Holds one mutable record in memory and keeps the saved file in step with it. Initialise ties the
 * options and review values to the record, Load replaces the record with what the file holds, and
 * the setters change it in place. A change normally goes through Commit, which publishes the
 * record and lets TriggerSave start a timer that ends in Save. Two counters tell whether memory is
 * ahead of the file, which Load needs to know before it discards anything. A failed write is tried
 * again until one succeeds or the service is disposed.
 */
using System.Reactive;
using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Core.Secrets;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Client.PlayerState.Saved;

/// <summary>
/// Keeps the record of this device: publishes every change at once, and saves it a second later, for as long as that takes.
/// </summary>
public sealed class LocalGameDataService : ILocalGameDataService, IClusterProvider, IDisposable
{
    public const string LocalGameDataFilename = "savedata.sav";

    /// <summary>
    /// Quiet is the wait after the latest change, Retry the wait after a failed write.
    /// </summary>
    static readonly TimeSpan Quiet = TimeSpan.FromSeconds(1), Retry = TimeSpan.FromSeconds(10);

    readonly BehaviorSubject<LocalGameData?> _onChanged = new(null);
    readonly CompositeDisposable _disposables = [];
    /// <summary>
    /// Assigning a new timer disposes the one before, so at most one save is scheduled.
    /// </summary>
    readonly SerialDisposable _nextSave = new();

    /// <summary>
    /// Never null, so the getters answer with defaults before Load has run.
    /// </summary>
    LocalGameData _localGameData = new();
    bool _isLoaded, _isSavePending, _hasToldOfFailure;
    /// <summary>
    /// The number of changes so far, and how many of them the last successful write contained.
    /// While they differ, the record holds something that the file lacks.
    /// </summary>
    int _changes, _savedChanges;
    SavedDataFiles _files = null!;
    IErrorService _errorService = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    Lazy<ICardPrintingService> _printing = null!;

    void Initialise(
        PersistentStore store, GameOptions options, IFileIo fileIo, SecretProtection secrets, IOptionsService optionsService,
        IErrorService errorService, IGameLogger logger, Runtime runtime, IReviewService reviewService, IPlatformPurchaser platformPurchaser,
        Lazy<ICardPrintingService> printing)
    {
        _files = new SavedDataFiles(
            Path.Join(store.InternalStorage, LocalGameDataFilename), options.OwnCluster, fileIo, secrets, logger);
        (_errorService, _logger, _runtime, _printing) = (errorService, logger, runtime, printing);

        // All else waits for the start, but what is seen and heard until then should be as the player wants it.
        var settings = _files.ReadLocked();
        runtime.Paused += SavePending;
        _disposables.Add(Disposable.Create(() => runtime.Paused -= SavePending));
        MirrorSetting(optionsService.MusicVolume, record => record.MusicVolume, (record, value) => record.MusicVolume = value);
        MirrorSetting(optionsService.MusicEnabled, record => record.MusicEnabled, (record, value) => record.MusicEnabled = value);
        MirrorSetting(optionsService.SfxVolume, record => record.SfxVolume, (record, value) => record.SfxVolume = value);
        MirrorSetting(optionsService.SfxEnabled, record => record.SfxEnabled, (record, value) => record.SfxEnabled = value);
        // A value out of range comes back corrected: 5 is stored as 2, and publishing the record
        // then sets the option to 2 as well.
        MirrorSetting(optionsService.PowerSavingMode, record => record.PowerSavingMode, (record, value) =>
            record.PowerSavingMode = Math.Clamp(value, 0, 2));
        MirrorSetting(optionsService.Locale, record => record.Locale, (record, value) => record.Locale = value);
        // A switch that was never turned has no entry and stands as IsOnAtFirst. The entry is made
        // when the player first turns it away from that.
        foreach (var option in optionsService.Switches.Values)
            MirrorSetting(option.IsOn, record => record.Switches.GetValueOrDefault(option.Name, option.IsOnAtFirst), (record, isOn) =>
                record.Switches[option.Name] = isOn);
        Mirror(reviewService.HasReviewed, record => record.HasReviewed, (record, value) => record.HasReviewed = value);
        Mirror(reviewService.TimesSeen, record => record.TimesSeen, (record, value) => record.TimesSeen = value);
        Mirror(reviewService.LastReviewDate, record => record.LastSeenReviewDate, (record, value) => record.LastSeenReviewDate = value);
        // The store's currency is taken only while the record names none, and SetCurrencyCode
        // still drops one in which nothing is sold.
        _disposables.Add(GetCurrencyCode(ignoreDefault: true)
            .CombineLatest(platformPurchaser.CurrencyCode)
            .Subscribe(codes =>
            {
                if (string.IsNullOrEmpty(codes.First))
                    SetCurrencyCode(codes.Second);
            }));

        void MirrorSetting<T>(ReactiveProperty<T> property, Func<LocalGameData, T> get, Action<LocalGameData, T> set)
        {
            // Nothing is loaded yet at this point, so setting the option here doesn't count as a
            // change by the player.
            if (settings != null)
                property.Value = get(settings);
            Mirror(property, get, set);
        }
    }

    /// <summary>Whether no game has saved anything in this folder yet.</summary>
    public static bool IsNewIn(string folder) => !SavedDataFiles.In(folder).Any(File.Exists);

    /// <summary>Whether the player of this folder has been signed in there, and not deleted his last account since.</summary>
    public static bool HasAccountIn(string folder) => SavedDataFiles.In(folder).Any(SavedDataFiles.NamesAccount);

    public IObservable<LocalGameData?> OnChanged => _onChanged.AsObservable();

    public int PlatformLoginsShown
    {
        get => _localGameData.PlatformLoginsShown;
        set => Commit(record => record.PlatformLoginsShown = value);
    }

    public bool AutoLoginToPlatform
    {
        get => _localGameData.AutoLoginToPlatform;
        set => Commit(record => record.AutoLoginToPlatform = value);
    }

    public string? AppleSignInUserId
    {
        get => _localGameData.AppleSignInUserId;
        set => Commit(record => record.AppleSignInUserId = value);
    }

    public string? AppleSignInUserToken
    {
        get => _localGameData.AppleSignInUserToken;
        set => Commit(record => record.AppleSignInUserToken = value);
    }

    public bool HasLockedSecrets => _files.HasLockedSecrets;

    public bool PlayedCompetition => _localGameData.PlayedCompetition;

    public bool PlayedFriendly => _localGameData.PlayedFriendly;

    public GameMode LastPlayedGameMode
    {
        get => _localGameData.LastPlayedGameMode;
        set
        {
            // Both flags only ever go from false to true here: a friendly match followed by a
            // competitive one leaves both set. They change before Commit, so that one publication
            // carries all three values.
            _localGameData.PlayedFriendly |= value == GameMode.Friendly;
            _localGameData.PlayedCompetition |= value == GameMode.Competitive;
            Commit(record => record.LastPlayedGameMode = value);
        }
    }

    public void PreferSecret(string authSecret)
    {
        // Remove is false for an unknown secret, which therefore isn't added. With A, B, C,
        // preferring C gives C, A, B; the order matters because new accounts belong to the first
        // secret of their cluster.
        if (_isLoaded && _localGameData.Profiles.Remove(authSecret))
            Commit(record => record.Profiles.Insert(0, authSecret));
    }

    public void RemoveSecret(string authSecret)
    {
        if (_isLoaded && _localGameData.Profiles.Remove(authSecret))
            Commit();
    }

    public async Task TakeInSecrets()
    {
        foreach (var (cluster, secret) in await _files.ReadSecretsOfOthers())
            AddSecret(secret, cluster);
    }

    public void AddSecret(string authSecret, string? cluster = null)
    {
        if (!_isLoaded || _localGameData.Profiles.Contains(authSecret))
            return;
        // RemoveSecret leaves the cluster entry behind. If the same secret returns without a
        // cluster, the old entry would still assign it elsewhere. This is settled before Commit
        // publishes, so that subscribers see the right OwnProfiles.
        _localGameData.ClusterOfProfile.Remove(authSecret);
        if (cluster != null)
            _localGameData.ClusterOfProfile[authSecret] = cluster;
        Commit(record => record.Profiles.Insert(0, authSecret));
    }

    public void PreferUserId(string? userId) => Commit(record =>
    {
        // Null clears the preference and leaves the list alone. Any other id moves to the front of
        // the list, or is put there if it was missing.
        record.PreferredUserId = userId;
        if (userId == null)
            return;
        record.UserIds.Remove(userId);
        record.UserIds.Insert(0, userId);
    });

    public void RemoveUserId(string userId)
    {
        if (_isLoaded && _localGameData.UserIds.Remove(userId))
            Commit();
    }

    public void AddUserId(string userId)
    {
        if (!_localGameData.UserIds.Contains(userId))
            Commit(record => record.UserIds.Insert(0, userId));
    }

    public IReadOnlyList<string> GetUserIds() => _localGameData.UserIds;

    public string? GetPreferredUserId() => _localGameData.PreferredUserId;

    public void ReadNews(string itemId)
    {
        if (!_localGameData.ReadNewsItems.Contains(itemId))
            Commit(record => record.ReadNewsItems.Add(itemId));
    }

    public void SelectDeck(MatchType matchType, int season, string deckId)
    {
        if (!_isLoaded)
            return;
        if (!_localGameData.SeasonDecks.TryGetValue(matchType, out var decks))
            _localGameData.SeasonDecks[matchType] = decks = [];
        // Not published here: SelectSeason commits, so the deck and its season go out together.
        decks[season] = deckId;
        SelectSeason(matchType, season);
    }

    public void SelectSeason(MatchType matchType, int season)
    {
        if (_isLoaded)
            Commit(record => record.Seasons[matchType] = season);
    }

    public void FollowSeason(int running)
    {
        // The keys are copied to a list before any is removed. With 7 running, a choice of 7 is
        // dropped and a choice of 6 stays. If none matches, nothing is published or saved.
        var chosen = _localGameData.Seasons.Where(choice => choice.Value == running).Select(choice => choice.Key).ToList();
        if (_isLoaded && chosen.Count > 0)
            Commit(record => chosen.ForEach(matchType => record.Seasons.Remove(matchType)));
    }

    /// <summary>
    /// Every commit publishes the same object, so the cluster is compared and not the record;
    /// otherwise subscribers would hear of each unrelated change.
    /// </summary>
    public IObservable<string?> GetCluster() => Loaded.Select(record => record.Cluster).DistinctUntilChanged();

    public void SetCluster(string? cluster)
    {
        // MoveTo marks the secrets that name no cluster with the one being left, before the new
        // one takes its place.
        if (cluster != _localGameData.Cluster)
            Commit(record => record.MoveTo(cluster));
    }

    public IObservable<DeliveryOptions> GetDeliveryOptions() => Loaded.Select(record => record.DeliveryOptions).DistinctUntilChanged();

    public void SetShippingCountry(string? shippingCountry) =>
        Deliver(_localGameData.DeliveryOptions with { ShippingCountry = shippingCountry });

    public void SetBillingCountry(string? billingCountry) =>
        Deliver(_localGameData.DeliveryOptions with { BillingCountry = billingCountry });

    public void SetUseShippingForBilling(bool value) => Deliver(_localGameData.DeliveryOptions with { UseShippingForBilling = value });

    public void SetLanguage(string? locale) => Commit(record => record.Locale = locale);

    /// <summary>
    /// Unlike the values taken from Loaded, this one answers before loading too, with the default
    /// or null.
    /// </summary>
    public IObservable<string?> GetCurrencyCode(bool ignoreDefault) =>
        _onChanged.Select(record => record?.CurrencyCode ?? (ignoreDefault ? null : CurrencyCodes.Default)).DistinctUntilChanged();

    public void SetCurrencyCode(string? currencyCode)
    {
        // The printing service is lazy and asked last, so it isn't created for a call that the
        // first two conditions already reject.
        if (_isLoaded && currencyCode != _localGameData.CurrencyCode && _printing.Value.CurrencyCodes.Contains(currencyCode))
            Commit(record => record.CurrencyCode = currencyCode);
    }

    public void AddNewCosmetic(CosmeticType type, string itemId)
    {
        if (!_localGameData.NewCosmetics.TryGetValue(type, out var items))
            _localGameData.NewCosmetics[type] = items = [];
        if (!items.Contains(itemId))
            Commit(_ => items.Add(itemId));
    }

    public void RemoveNewCosmetic(CosmeticType type, string itemId)
    {
        if (_localGameData.NewCosmetics.TryGetValue(type, out var items) && items.Remove(itemId))
            Commit();
    }

    public void ClearNewCosmetics(CosmeticType type)
    {
        if (_localGameData.NewCosmetics.TryGetValue(type, out var items) && items.Count > 0)
            Commit(_ => items.Clear());
    }

    public void ClearNewCosmetics()
    {
        if (_localGameData.NewCosmetics.Count > 0)
            Commit(record => record.NewCosmetics.Clear());
    }

    public IObservable<Unit> Load() => Observable.FromAsync(async () =>
    {
        // When the game begins anew, what was changed a moment ago must be in the file.
        SavePending();
        // Noted before the read, so that a change made meanwhile shows. If 4 has become 5 when the
        // file has been read, the record in memory is kept, and an error of the read no longer
        // matters.
        var changes = _changes;
        var (record, error) = await _files.Read();
        // What could not be saved is only here, and may be the secret of a new account.
        if (_isLoaded && (_savedChanges != _changes || changes != _changes))
            (record, error) = (_localGameData, null);
        var isNew = record == null;
        record ??= new LocalGameData();
        // A deck from before the seasons becomes that of season 0, unless its match type already
        // has season decks. Clearing the old list keeps the move from being repeated at the next
        // load.
        foreach (var (matchType, deck) in record.Decks)
            record.SeasonDecks.TryAdd(matchType, new() { [0] = deck });
        record.Decks.Clear();
        if (record.LastSeenReviewDate == default)
            record.LastSeenReviewDate = _runtime.TimeProvider.GetUtcNow().UtcDateTime;
        // The record and the flag must be set before publishing. Mirror compares each option with
        // this record as soon as it is told, and would otherwise compare with the old one.
        _localGameData = record;
        _isLoaded = true;
        _onChanged.OnNext(record);
        // A new record, one read with an error, or misplaced secrets mean that the file doesn't
        // match memory, so it is written again without waiting for a change.
        if (isNew || error != null || _files.HasMisplacedSecrets)
            TriggerSave();
        if (error != null)
            _ = _errorService.ReportException(error);
    });

    public IObservable<Unit> Save() => Observable.Defer(() =>
    {
        _nextSave.Disposable = null;
        _isSavePending = false;
        if (!_isLoaded)
            throw new InvalidOperationException("Data has not been loaded yet.");
        // Taken before the write starts. If change 8 comes while 7 is being written, 7 is recorded
        // as saved and 8 still counts as unsaved. The maximum keeps an older write that ends late
        // from lowering the number.
        var changes = _changes;
        return _files.Write(_localGameData).Do(_ => (_savedChanges, _hasToldOfFailure) = (Math.Max(changes, _savedChanges), false));
    }).Do(static _ => { }, SaveFailed);

    public IObservable<Unit> DeleteLocalGameData()
    {
        _localGameData = _localGameData.WithOnlySettings();
        _localGameData.LastSeenReviewDate = _runtime.TimeProvider.GetUtcNow().UtcDateTime;
        // Makes a Load that is still reading keep this emptied record, instead of bringing back
        // what was just forgotten.
        _changes++;
        if (_isLoaded)
            _onChanged.OnNext(_localGameData);
        return Save();
    }

    public void Dispose()
    {
        // The last write is started first. Disposing of the timer at the end also cancels a retry
        // that this write may have scheduled.
        SavePending();
        _disposables.Dispose();
        _nextSave.Dispose();
    }

    IObservable<LocalGameData> Loaded => _onChanged.Where(record => record != null)!;

    void Deliver(DeliveryOptions options)
    {
        if (_isLoaded && options != _localGameData.DeliveryOptions)
            Commit(record => record.DeliveryOptions = options);
    }

    /// <summary>
    /// Applies the change, publishes, then schedules the save. Callers that have already altered
    /// the record pass nothing.
    /// </summary>
    void Commit(Action<LocalGameData>? change = null)
    {
        change?.Invoke(_localGameData);
        _onChanged.OnNext(_localGameData);
        TriggerSave();
    }

    void TriggerSave()
    {
        _changes++;
        _isSavePending = true;
        // Game time stands still while the game is paused, and nobody knows how it will end.
        if (_runtime.IsPaused)
            SavePending();
        else
            SaveIn(Quiet);
    }

    /// <summary>
    /// Each change starts the wait afresh: changes at 0, 0.4 and 0.8 seconds lead to one save at
    /// 1.8.
    /// </summary>
    void SaveIn(TimeSpan time) => _nextSave.Disposable = _runtime.MainThread.Schedule(time, SavePending);

    void SavePending()
    {
        // The empty error handler is needed because Subscribe would otherwise throw the error;
        // Save has already passed it to SaveFailed.
        if (_isSavePending && _isLoaded)
            Save().Subscribe(static _ => { }, static _ => { });
    }

    /// <summary>Tells the player once, and goes on trying: the disk may have room again.</summary>
    void SaveFailed(Exception e)
    {
        _logger.Error($"Local game data save failed: {(_isLoaded ? $"'{e.Message}'" : e.Message)}");
        if (_disposables.IsDisposed || !_isLoaded)
            return;
        if (!_hasToldOfFailure)
            _errorService.ReportException(new ClientException("saved_data_not_written", "The saved data can't be written.", e));
        _hasToldOfFailure = true;
        // Save cleared this flag when it began. Unless it is set again, SavePending would do
        // nothing when the retry is due or the game is paused.
        _isSavePending = true;
        SaveIn(Retry);
    }

    /// <summary>Hands a saved option to the service that applies it, and saves what the player changes there.</summary>
    void Mirror<T>(ReactiveProperty<T> property, Func<LocalGameData, T> get, Action<LocalGameData, T> set)
    {
        // The two subscriptions feed each other: a changed option is committed, and the commit
        // sets the option again. The comparison below ends the circle, since the value then equals
        // the one in the record.
        _disposables.Add(Loaded.Subscribe(record => property.Value = get(record)));
        _disposables.Add(property.Subscribe(value =>
        {
            if (_isLoaded && !EqualityComparer<T>.Default.Equals(value, get(_localGameData)))
                Commit(record => set(record, value));
        }));
    }
}
