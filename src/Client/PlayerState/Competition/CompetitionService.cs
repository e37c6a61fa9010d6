/*
 * Passes on the competition status, turns it together with the lock status into button settings,
 * and converts leaderboard responses into records. Apart from these streams, Initialise subscribes
 * to the command that tells of an ended week, and ShowEndedWeek answers it by pushing the
 * leaderboard screen with the week's result. That subscription lasts until Dispose; the other
 * streams live as long as their subscribers keep them.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.PlayerState.Competition;

/// <summary>Follows the player's league, switches its buttons off while they lead nowhere, and shows how a week has ended.</summary>
public sealed class CompetitionService : ICompetitionService, IConfigProvider, IDisposable
{
    public const string LeaderboardRoute = "/frontend/leaderboard";

    IFrontendService _frontendService = null!;
    ICompetitiveModeApi _competitiveApi = null!;
    INavigationService _navigationService = null!;
    INetworkTimeService _networkTime = null!;
    IGameLogger _logger = null!;
    IDisposable? _commands;

    void Initialise(
        IFrontendService frontendService, ICompetitiveModeApi competitiveApi, IUiCommandService uiCommandService,
        INavigationService navigationService, INetworkTimeService networkTime, IGameLogger logger)
    {
        (_frontendService, _competitiveApi, _navigationService) = (frontendService, competitiveApi, navigationService);
        (_networkTime, _logger) = (networkTime, logger);
        _commands = uiCommandService.OnCommandDue(WatchResponse.PayloadOneofCase.CompetitionWeekEnded).Subscribe(ShowEndedWeek);
    }

    public IObservable<CompetitionStatus?> OnCompetitionStatusChanged => _frontendService.OnCompetitionStatusChanged;

    public int ConfigurationWeight => 1;

    /// <summary>
    /// Nothing is emitted until both the status and the lock status have yielded once. A null lock
    /// status counts as unlocked, a null status as closed. Null energy means unlimited play, and
    /// comparing null with 1 gives false, so it never tires the player. With the competition open
    /// and energy at 0, the mode button gets true for its last flag while the leaderboard button
    /// keeps false, so the table can still be opened.
    /// </summary>
    public IObservable<JToken?> Configuration => OnCompetitionStatusChanged
        .CombineLatest(_frontendService.OnCompetitiveLockStatusChanged, (status, lockStatus) => (
            IsOpen: lockStatus?.IsLocked != true && status?.Schedule.IsActive(_networkTime.Date) == true,
            IsTired: status?.Energy?.Current < 1))
        .DistinctUntilChanged()
        .Select(cup =>
            ButtonLayer.Of(("competition-mode", false, !cup.IsOpen || cup.IsTired), ("competition-mode-leaderboard", false, !cup.IsOpen)));

    /// <summary>
    /// Each response is converted afresh, so a subscriber gets a whole new table and not a change
    /// to the last one.
    /// </summary>
    public IObservable<CompetitionLeaderboard?> WatchLeaderboard(string competitionID, string weekID, bool showExtendedStats) =>
        _competitiveApi.WatchLeaderboard(competitionID, weekID)
            .Select(response => response.Leaderboard is { } table ? CompetitionLeaderboard.From(table, showExtendedStats, _logger) : null);

    public void Dispose() => _commands?.Dispose();

    void ShowEndedWeek(WatchResponse command)
    {
        var week = command.CompetitionWeekEnded;
        // An automatic relegation is shown like an ordinary one, and an outcome not named here
        // counts as staying in the league.
        var promotion = week.Outcome switch
        {
            CompetitionOutcome.Promoted => PromotionState.Promotion,
            CompetitionOutcome.Relegated or CompetitionOutcome.AutoRelegated => PromotionState.Relegation,
            _ => PromotionState.None,
        };
        // The keys are looked up by name, so renaming one here means renaming it wherever the
        // screen's parameters are read. Without information on the next week, the next league is
        // given as 0.
        _navigationService.PushState(LeaderboardRoute, new()
        {
            { "CompetitionId", week.CompetitionId },
            { "WeekId", week.WeekId },
            { "UICommandId", command.Id },
            { "RawBundleRewards", week.Rewards },
            { "CompetitionPromotionState", promotion },
            { "CompetitionNextLeague", week.NextWeekInfo?.NextLeagueNumber ?? 0 },
        });
    }
}
