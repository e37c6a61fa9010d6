using System.Diagnostics.CodeAnalysis;
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Saved;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Newtonsoft.Json;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>
/// Keeps a record of the running match on the device, so that a game that is started anew finds the way back. Only the backend knows
/// whether the match still goes on, and how it has ended, so the configuration should leave the player time to hear of it. Games that run
/// at the same time on one folder keep a record each.
/// </summary>
public sealed class MatchReconnectService : IMatchReconnectService, IDisposable
{
    const int MostTriesInVain = 2, StatesBetweenCopies = 10;

    const float PatienceOfTheStart = 5;

    static readonly TimeSpan PatienceBeforeGivingUp = TimeSpan.FromSeconds(5);

    readonly CompositeDisposable _disposables = [];
    readonly SerialDisposable _hold = new();
    string _folder = null!;
    string? _file;
    string? _cluster;
    Cluster _backend;

    MatchSave? _matchInProgress;
    float _reconnectTimeout;
    bool _isSaving, _isCupLocked;
    int _triesInVain;

    /// <summary>The match that the player has given up: whatever is still shown of it is not saved.</summary>
    FindMatchResponse.Types.MatchFound? _givenUp;

    IFileIo _fileIo = null!;
    ILocalGameDataService _localGameDataService = null!;
    IMatchService _matchService = null!;
    INavigationService _navigationService = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    void Initialise(
        PersistentStore store, IFileIo fileIo, IConfigService configService, ILocalGameDataService localGameDataService,
        IClusterProvider clusterProvider, IRequestSettings requestSettings, IMatchService matchService,
        INavigationService navigationService, IFrontendService frontend, IGameLogger logger, Runtime runtime)
    {
        _folder = store.InternalStorage;
        (_fileIo, _localGameDataService, _matchService) = (fileIo, localGameDataService, matchService);
        (_navigationService, _logger, _runtime) = (navigationService, logger, runtime);
        _disposables.Add(clusterProvider.GetCluster().Subscribe(cluster => _cluster = cluster));
        _disposables.Add(requestSettings.ApiSettings.Subscribe(settings => _backend = settings.Cluster));
        _disposables.Add(configService.GetConfig<MatchConfig>("/match").Subscribe(config => _reconnectTimeout = config.ReconnectTimeout));
        _disposables.Add(frontend.OnCompetitiveLockStatusChanged.Subscribe(status => _isCupLocked = status is { IsLocked: true }));
        _disposables.Add(matchService.MatchStartOptions.CombineLatest(matchService.LatestGameDeltaIndex, Record)
            .Where(record => record == null || !record.MatchFoundResponse.Equals(_givenUp))
            .DistinctUntilChanged()
            .Subscribe(Remember));
    }

    public bool HasLostMatch => _matchInProgress != null && _triesInVain < MostTriesInVain;

    public async void ReconnectToMatch()
    {
        // The record is read elsewhere, but the way on begins on the game's own thread.
        await RefreshBattlesInProgress();
        Go(_matchInProgress);
    }

    /// <summary>
    /// Reads what this device remembers: this game's own match, or else one that another game has left as it ended.
    /// </summary>
    public IObservable<Unit> RefreshBattlesInProgress() => Observable.FromAsync(async () =>
    {
        _matchInProgress = _file == null ? null : await Read(_file);
        for (var number = 1; !CanReturnTo(_matchInProgress) && (number == 1 || File.Exists(LockOf(RecordOf(number)))); number++)
        {
            var file = RecordOf(number);
            if (MachineLock.TryHold(LockOf(file)) is not { } hold)
                continue;
            var left = await Read(file);
            if (_file == null || CanReturnTo(left))
                (_file, _hold.Disposable, _matchInProgress) = (file, hold, left);
            else
                hold.Dispose();
        }
        // Another game's record may become free while this one runs, with a match in it that somebody comes back to.
        OwnFile();
    });

    /// <summary>Writes one record; null when there is nothing to come back to.</summary>
    public IObservable<Unit> SaveMatchStartOptions(MatchStartOptions? options) => _fileIo.Save(options, OwnFile());

    public void GoToMatch(MatchStartOptions options, LocalizedString loadingText)
    {
        var loading = new LoadingScreenOptions
        {
            LoadingText = loadingText,
            // It always takes more than a second.
            Patience = 3,
            ShowCancel = Observable.Timer(PatienceBeforeGivingUp, _runtime.MainThread).Select(static _ => true).StartWith(false),
            CancelText = "loading.giveUpMatch",
            Question = (giveUp, playOn) => new SurrenderConfirmationScreenViewModel
            {
                Model = new()
                {
                    Mode = options.GameMode, IsCupLocked = _isCupLocked, HasBegun = !_matchService.AwaitsOpponent,
                    Confirm = giveUp, Cancel = playOn,
                },
            },
            OnCancelClicked = GiveUpMatch,
        };
        _navigationService.PushState("/match", new Parameters { { "matchStartOptions", options }, { "LoadingScreenOptions", loading } });
    }

    public void DeleteMatchSave()
    {
        _givenUp = _matchInProgress?.MatchFoundResponse ?? _givenUp;
        _matchInProgress = null;
        foreach (var file in (string[])[CopyOf(OwnFile()), OwnFile()])
            _fileIo.Delete(file).Subscribe(static _ => { }, _logger.Exception);
    }

    public void GiveUpMatch()
    {
        _matchService.ConcedeGame(null);
        _matchService.Disconnect();
        DeleteMatchSave();
        _navigationService.PushState("/frontend");
    }

    public void Dispose()
    {
        _disposables.Dispose();
        _hold.Dispose();
    }

    /// <summary>For a disk that damages the other file. It is a few states behind, and the player sees those again.</summary>
    static string CopyOf(string file) => file + ".backup";

    static string LockOf(string file) => file + ".lock";

    string RecordOf(int number) => Path.Join(_folder, number == 1 ? "matchSave" : $"matchSave{number}");

    /// <summary>The first record that no other running game keeps.</summary>
    string OwnFile()
    {
        for (var number = 1; _file == null; number++)
            if (MachineLock.TryHold(LockOf(RecordOf(number))) is { } hold)
                (_file, _hold.Disposable) = (RecordOf(number), hold);
        return _file;
    }

    async Task<MatchSave?> Read(string file) => await ReadFile(file) ?? await ReadFile(CopyOf(file));

    IObservable<MatchSave?> ReadFile(string file) =>
        _fileIo.Load<MatchSave>(file).Catch((Exception _) => Observable.Return<MatchSave?>(null));

    bool CanReturnTo([NotNullWhen(true)] MatchSave? save) =>
        save != null && save.UserId == _localGameDataService.GetPreferredUserId() && save.Cluster == _cluster
        && !(save.ReconnectTime <= _runtime.TimeProvider.GetLocalNow());

    void Go(MatchSave? save)
    {
        if (!CanReturnTo(save))
        {
            _matchInProgress = null;
            // The start says by itself how far it has come.
            var loading = new LoadingScreenOptions { Patience = PatienceOfTheStart };
            _navigationService.PushState("/frontend", new Parameters { { "LoadingScreenOptions", loading } });
            return;
        }
        _triesInVain++;
        save.Reconnecting = true;
        if (save.IsAtBackend)
            (save.MatchFoundResponse.Server.Address, save.MatchFoundResponse.Server.GrpcPort) = (_backend.Host, _backend.Port);
        GoToMatch(save, LocalisedStrings.ReconnectingLoadingText);
    }

    MatchSave? Record(MatchStartOptions? options, int index) =>
        options == null ? null : new MatchSave(options.MatchFoundResponse, options.GameMode, index)
        {
            // A configuration that says nothing sets no limit.
            ReconnectTime = _reconnectTimeout > 0 ? _runtime.TimeProvider.GetLocalNow().AddSeconds(_reconnectTimeout) : null,
            UserId = _localGameDataService.GetPreferredUserId(),
            Cluster = _cluster,
            IsAtBackend = IsAtBackend(options.MatchFoundResponse.Server),
        };

    bool IsAtBackend(MatchServer server) => (server.Address, server.GrpcPort) == (_backend.Host, _backend.Port);

    /// <summary>
    /// Another match is written down at once, another state of the same one when the last has been written: states can come faster
    /// than a disk takes them, and what counts is that the file is never far behind.
    /// </summary>
    void Remember(MatchSave? options)
    {
        // The player has seen something new of it.
        if (options?.StartIndex != _matchInProgress?.StartIndex)
            _triesInVain = 0;
        var isSameMatch = options != null && options.MatchFoundResponse.Equals(_matchInProgress?.MatchFoundResponse);
        _matchInProgress = options;
        if (!isSameMatch || options!.StartIndex % StatesBetweenCopies == 0)
            _fileIo.Save(options, CopyOf(OwnFile())).Subscribe(static _ => { }, static _ => { });
        if (!isSameMatch || !_isSaving)
            Write(options);
    }

    void Write(MatchSave? options)
    {
        _isSaving = true;
        SaveMatchStartOptions(options).Subscribe(static _ => { }, _ => Written(), Written);

        void Written()
        {
            _isSaving = false;
            if (_matchInProgress != null && _matchInProgress != options)
                Write(_matchInProgress);
        }
    }

    /// <summary>What is saved: a match belongs to one player on one backend.</summary>
    sealed class MatchSave(FindMatchResponse.Types.MatchFound matchFoundResponse, GameMode gameMode, int startIndex)
        : MatchStartOptions(matchFoundResponse, gameMode, startIndex)
    {
        [JsonProperty(Order = 1)]
        public string? UserId { get; set; }

        [JsonProperty(Order = 1)]
        public string? Cluster { get; set; }

        /// <summary>The backend plays the match itself, and so has taken it along when its address has changed.</summary>
        [JsonProperty(Order = 1)]
        public bool IsAtBackend { get; set; }
    }
}
