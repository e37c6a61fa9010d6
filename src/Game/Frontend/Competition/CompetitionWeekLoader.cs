using System.Reactive.Linq;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui.Panels;
using Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Game.Frontend.Competition;

/// <summary>
/// What the table and the prizes share: both follow one week, and when that has ended both can hand over what it brought.
/// </summary>
public abstract class CompetitionWeekLoader<TViewModel, TModel> : BaseScreenLocationLoader<TViewModel, TModel>
    where TViewModel : Component, IViewModel<TModel>
{
    const string ReturnUrl = "/frontend?FrontendTab=Home";

    /// <summary>For the table of an ended week. It is over before the screen as a whole would be given up.</summary>
    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(10);

    ICompetitionService _competition = null!;
    IProfileService _profile = null!;
    IConfigService _config = null!;
    IUiCommandService _uiCommandService = null!;
    IGachaRewardsService _gachaRewards = null!;
    ISceneNavigator _navigator = null!;
    IGameLogger _logger = null!;
    IDisposable? _backKey;
    string _competitionId = "", _weekId = "", _commandId = "";
    BundleRewards? _rewards;
    bool _isCollected;

    /// <summary>Seen until the first table is there.</summary>
    public required WaitingPage Waiting { get; init; }

    /// <summary>The week is over, and its command waits to be acknowledged.</summary>
    protected bool HasEnded => _commandId.Length > 0;

    protected bool HasRewards => _rewards != null;

    /// <summary>What leads on from an ended week. The back key presses it, since going back would only bring the week up again.</summary>
    protected abstract Button WayOn { get; }

    /// <summary>What another screen needs to show the same week.</summary>
    protected Parameters SameWeek => new()
    {
        { "CompetitionId", _competitionId }, { "WeekId", _weekId }, { "UICommandId", _commandId }, { "RawBundleRewards", _rewards },
    };

    void Initialise(
        ICompetitionService competition, IProfileService profile, IConfigService config, IUiCommandService uiCommandService,
        IGachaRewardsService gachaRewards, ISceneNavigator navigator, IGameLogger logger)
    {
        (_competition, _profile, _config, _uiCommandService) = (competition, profile, config, uiCommandService);
        (_gachaRewards, _navigator, _logger) = (gachaRewards, navigator, logger);
    }

    /// <param name="table">Null for an ended week whose table can't be had.</param>
    protected abstract TModel ModelOf(CompetitionLeaderboard? table, PlayerNameplateModel nameplate);

    protected sealed override Task<IObservable<TModel>?> CreateModel(Parameters? parameters)
    {
        _competitionId = parameters?.GetParam<string>("CompetitionId") ?? throw new InvalidParamsClientException("CompetitionId", this);
        _weekId = parameters.GetParam<string>("WeekId") ?? throw new InvalidParamsClientException("WeekId", this);
        _commandId = parameters.GetParam<string>("UICommandId") ?? "";
        _rewards = parameters.GetParam<BundleRewards>("RawBundleRewards");
        if (HasEnded)
            _backKey ??= _navigator.LendBackKey(WayOn);

        var tables = _config.GetConfig<bool>("/frontend/competition/showExtendedStats").Take(1)
            .SelectMany(isExtended => _competition.WatchLeaderboard(_competitionId, _weekId, isExtended))
            .Select(CompetitionLeaderboard? (table) => table ?? throw new InvalidDataClientException("leaderboard", this));
        if (HasEnded)
            tables = tables.Amb(TooLate()).Catch((Exception e) => GoOnWithoutTable(e));
        return AtOnce(tables.CombineLatest(_profile.PlayerProfile, (table, profile) => ModelOf(table, NameplateOf(table, profile))));
    }

    protected sealed override Task AfterLoad(Parameters? parameters)
    {
        Waiting.Hidden();
        return Task.CompletedTask;
    }

    /// <summary>Shows the rewards, whose screen acknowledges the command; without any it is acknowledged at once.</summary>
    protected async void Collect()
    {
        if (_isCollected)
            return;
        _isCollected = true;
        if (_rewards != null)
        {
            await _gachaRewards.ShowRewardSequence(_commandId, _rewards, ReturnUrl);
            return;
        }
        _ = _uiCommandService.CompleteCommand(_commandId);
        NavigationService.PushState(ReturnUrl);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _backKey?.Dispose();
    }

    /// <summary>With the record of the week that is shown: the player's own is already that of the next.</summary>
    static PlayerNameplateModel NameplateOf(CompetitionLeaderboard? table, PlayerProfile profile) =>
        new(table?.Player?.Profile.Competition is { } standing ? profile with { Competition = standing } : profile);

    /// <summary>By the same time as the limit of the load, so that it always comes before that.</summary>
    IObservable<CompetitionLeaderboard?> TooLate() => Observable.Timer(LongestWait, Runtime.MainThread)
        .SelectMany(static _ => Observable.Throw<CompetitionLeaderboard?>(new TimeoutException()));

    /// <summary>A failure would lead home, where the command would open this again.</summary>
    IObservable<CompetitionLeaderboard?> GoOnWithoutTable(Exception failure)
    {
        _logger.Warning($"The table of the ended week can't be loaded: {failure.Message}");
        return Observable.Return<CompetitionLeaderboard?>(null);
    }
}
