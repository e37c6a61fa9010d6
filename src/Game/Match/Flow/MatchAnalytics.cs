/*
 * Gathers pings, the newest tracking data and the fact of an early deficit while a match runs, and
 * reports them when the match pauses or ends. Begin has to come first, since it sets the match id
 * and opens the subscriptions that fill the fields. Count then takes in each model it is given,
 * and End uses what has piled up to check for a review and to send the closing event. The
 * subscriptions share one container, which is disposed with the component.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Keeps count of how a match goes, and tells analytics, the tutorial and the question for a review.</summary>
public sealed class MatchAnalytics : Component
{
    readonly CompositeDisposable _disposables = [];
    /// <summary>
    /// Holds good pings only. Failed ones, reported as zero or less, go into the counter, so they
    /// can't pull the lowest and the median down.
    /// </summary>
    readonly List<long> _pings = [];
    IMatchService _matchService = null!;
    IAnalyticsService _analyticsService = null!;
    IReviewService _reviewService = null!;
    IFtueService _ftueService = null!;
    IFtueAnalyticsDataService _ftueAnalyticsDataService = null!;
    MatchTrackData _trackData = new();
    string _matchId = "";
    int _pingFailCount;
    /// <summary>
    /// Latches at 0:1 and is never cleared. A player who leads 1:0 and then falls to 1:2 doesn't
    /// count as having been behind.
    /// </summary>
    bool _wentGoalDown;

    void Initialise(
        IMatchService matchService, IAnalyticsService analyticsService, IReviewService reviewService, IFtueService ftueService,
        IFtueAnalyticsDataService ftueAnalyticsDataService)
    {
        (_matchService, _analyticsService, _reviewService) = (matchService, analyticsService, reviewService);
        (_ftueService, _ftueAnalyticsDataService) = (ftueService, ftueAnalyticsDataService);
    }

    public void Begin(string matchId)
    {
        _matchId = matchId;
        _disposables.Add(_matchService.MatchTrackData.Subscribe(data => _trackData = data));
        _disposables.Add(_matchService.ConnectionPing.Subscribe(ping =>
        {
            if (ping > 0)
                _pings.Add(ping);
            else
                _pingFailCount++;
        }));

        // The local makes sure that the handler is taken off the same object it was added to,
        // whatever the property gives at disposal.
        var runtime = Runtime;
        runtime.Paused += Paused;
        _disposables.Add(Disposable.Create(() => runtime.Paused -= Paused));

        void Paused() => SendMatchAnalyticsEvent("match_pause");
    }

    public void Count(GameModel game)
    {
        foreach (var team in game.Teams)
        {
            _matchService.SetGoalNumber(team.IsPlayer, team.State.Goals);
            _matchService.SetYellowCardNumber(team.IsPlayer, team.State.Strikes ?? 0);
        }
        _wentGoalDown |= game.PlayerTeam.State.Goals == 0 && game.OpponentTeam.State.Goals == 1;
    }

    public void AbilityActivated(CharacterModel card) => _analyticsService.SendEvent("energy_ability_activated",
        "match_id", _matchId,
        "match_type", _trackData.GameMode.ToString(),
        "card_id", card.State.Id);

    public void End(GameModel game)
    {
        // Academy and training matches neither ask for a review nor touch the win streak.
        if (game.GameMode is not (GameMode.Academy or GameMode.Training))
            TriggerReview(game);
        SendMatchAnalyticsEvent("match_end");
        if (game.GameMode == GameMode.Academy)
            _ftueService.SendFtueStageCompleteEvent($"m{_ftueAnalyticsDataService.FtueIndex}_complete");
    }

    protected override void OnDestroy() => _disposables.Dispose();

    void TriggerReview(GameModel game)
    {
        // Without an end state the left side is null, which differs from any index, so such a
        // match resets the streak like a lost one.
        if (game.State.EndState?.WinningTeam != game.PlayerIndex)
        {
            _reviewService.ResetWinStreak();
            return;
        }
        if (_wentGoalDown)
            _reviewService.CheckDisplayReview(ReviewTrigger.WonFromBehind);
        if (game.GameMode == GameMode.Competitive)
            _reviewService.CheckDisplayReview(ReviewTrigger.CompetitionMatchWin);
        _reviewService.CheckDisplayReview(ReviewTrigger.WinStreak);
    }

    void SendMatchAnalyticsEvent(string eventName)
    {
        // The lowest, median and highest ping below index into the list, so without one good ping
        // no event is sent.
        if (_pings.Count == 0)
            return;
        // Sorting puts the extremes at both ends. Of an even count the upper middle is taken: 40,
        // 50, 60, 90 gives index 2, so 60.
        _pings.Sort();
        _analyticsService.SendEvent(eventName, new JObject
        {
            ["match_id"] = _matchId,
            ["lowest_ping"] = _pings[0],
            ["median_ping"] = _pings[_pings.Count / 2],
            ["highest_ping"] = _pings[^1],
            ["ping_fail_count"] = _pingFailCount,
            ["game_mode"] = _trackData.GameMode.ToString(),
            // The first connection is counted too.
            ["network_reconnect_screen_count"] = _trackData.NetworkReconnectScreenCount - 1,
            ["network_error_count"] = _trackData.NetworkErrorCount,
            ["other_error_count"] = _trackData.OtherErrorCount,
            ["player_goals"] = _trackData.PlayerGoals,
            ["opponent_goals"] = _trackData.OpponentGoals,
            ["player_yellow_cards"] = _trackData.PlayerYellowCards,
            ["opponent_yellow_cards"] = _trackData.OpponentYellowCards,
        });
    }
}
