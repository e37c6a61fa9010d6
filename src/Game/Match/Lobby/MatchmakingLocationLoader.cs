using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Seasons;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Game.Match.Lobby;

/// <summary>Asks the backend for a match of one mode, shows how the search goes, and leads into the match that it finds.</summary>
public sealed class MatchmakingLocationLoader : BaseScreenLocationLoader<MatchmakingScreenViewModel, MatchmakingScreenModel>
{
    /// <summary>How long the answer to a search that was given up is waited for. It may be a match, which has to be declined.</summary>
    static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(5);

    static readonly TimeSpan PingInterval = TimeSpan.FromSeconds(5);

    readonly CancellationTokenSource _search = new();
    readonly BehaviorSubject<string?> _status = new(null);
    IAcademyModeApi _academyModeApi = null!;
    Dictionary<GameMode, IGameModeApi> _modeApis = null!;
    ISeasonsService _seasonsService = null!;
    IProfileService _profileService = null!;
    IMatchReconnectService _matchReconnectService = null!;
    IMatchService _matchService = null!;
    IAuthApi _authApi = null!;
    MatchmakingScreenModel? _model;

    void Initialise(
        IAcademyModeApi academy, ITrainingModeApi training, IFriendlyModeApi friendly, ICompetitiveModeApi competitive,
        ISeasonsService seasonsService, IProfileService profileService, IMatchReconnectService matchReconnectService,
        IMatchService matchService, IAuthApi authApi)
    {
        _modeApis = new() { [GameMode.Training] = training, [GameMode.Friendly] = friendly, [GameMode.Competitive] = competitive };
        (_academyModeApi, _seasonsService, _profileService) = (academy, seasonsService, profileService);
        (_matchReconnectService, _matchService, _authApi) = (matchReconnectService, matchService, authApi);
    }

    protected override Task<IObservable<MatchmakingScreenModel>?> CreateModel(Parameters? parameters)
    {
        // Below a popup it may have ended, which the player has been told.
        if (_search.IsCancellationRequested)
            throw new ExpiredDataException("search") { IsTold = true };
        // After a popup the search that went on below it is shown again.
        var model = _model ??= Begin(parameters ?? []);
        return AtOnce(_status.CombineLatest(
            _profileService.PlayerProfile.Select(static profile => profile.AvatarId).StartWith(""),
            (status, avatar) => model with { Status = status, AvatarId = avatar }));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _search.Cancel();
    }

    MatchmakingScreenModel Begin(Parameters parameters)
    {
        const string modeKey = "MatchmakingGameMode";
        var name = Required(modeKey);
        if (!Enum.TryParse<GameMode>(name, out var mode) || mode == GameMode.Invalid || !Enum.IsDefined(typeof(GameMode), name))
            throw new InvalidParamsClientException(modeKey, this);

        if (mode == GameMode.Academy)
        {
            var stage = Required("FtueId");
            FindMatch(mode, () => _academyModeApi.FindMatch(stage, _search.Token));
        }
        else
        {
            var (season, deck) = (Required("seasonId"), Required("DeckId"));
            FindMatch(mode, async () => await _modeApis[mode].FindMatch(deck, await NumberOf(season), _search.Token));
        }
        return new(mode, Runtime.TimeProvider.GetUtcNow()) { OnCancelClicked = Cancel };

        string Required(string key) => parameters.GetParam<string>(key) ?? throw new InvalidParamsClientException(key, this);
    }

    async Task<int> NumberOf(string seasonId)
    {
        var seasons = await _seasonsService.AllSeasons.FirstAsync(static seasons => seasons != null).ToTask(_search.Token);
        return Array.Find(seasons!, season => season.Id == seasonId)?.SeasonNumber ?? 0;
    }

    async void FindMatch(GameMode mode, Func<Task<FindMatchStream>> open)
    {
        using var end = new CancellationTokenSource(Timeout.InfiniteTimeSpan, Runtime.TimeProvider);
        using var farewell = _search.Token.Register(() => end.CancelAfter(LongestFarewell));
        using var line = WatchLine();
        try
        {
            using var search = await open();
            FindMatchResponse? last = null;
            while (await search.MoveNext(end.Token))
            {
                last = search.Current;
                _status.OnNext(last.SearchUpdate?.Status);
            }
            if (_search.IsCancellationRequested)
            {
                if (last?.MatchFound is { } unwanted)
                    _matchService.Decline(unwanted);
                return;
            }
            Join(new MatchStartOptions(Outcome(last), mode, -1));
        }
        catch (Exception) when (_search.IsCancellationRequested)
        {
            // However a search ends that the player has given up or left, he has gone back already.
        }
        catch (RequestException e) when (e.ResponseStatus == StatusCode.Cancelled)
        {
            Cancel();
        }
        catch (Exception e)
        {
            _search.Cancel();
            QueueError(e);
        }
    }

    /// <summary>A search may be silent for as long as it takes, so only other calls tell whether the line is up.</summary>
    IDisposable WatchLine() => Observable.Create<Unit>(observer => Runtime.After(PingInterval, observer.OnCompleted))
        .Concat(_authApi.Ping(RequestType.Unauthenticated))
        .RetryQuietly(Runtime.Log).Repeat().Subscribe();

    static FindMatchResponse.Types.MatchFound Outcome(FindMatchResponse? last) => last switch
    {
        null => throw new InvalidOperationException("no match response"),
        { MatchFound: { } found } => found,
        { InvalidDeck: { } deck } => throw new RequestException("") { ErrorCode = deck.Errors.FirstOrDefault()?.ReasonCode ?? "" },
        _ => throw new InvalidOperationException("unhandled match response"),
    };

    void Join(MatchStartOptions options)
    {
        // The match counts from here on, so there is no way back any more. The player sees that for as long as the match takes to appear.
        _search.Cancel();
        ViewModel.Model = ViewModel.Model! with { OnCancelClicked = null };
        _matchReconnectService.GoToMatch(options, "lobby.joining");
        NavigationService.DeleteHistoryExceptCurrent();
    }

    void Cancel()
    {
        if (_search.IsCancellationRequested)
            return;
        _search.Cancel();
        Close();
    }
}
