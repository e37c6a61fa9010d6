/*
 * Turns claimed challenges and changed competition points into one stream of rewards, to which
 * callers can add their own through SendBasicReward. Initialise has to run first, as it stores the
 * command service and subscribes Process to it. A reward made from a command carries that
 * command's id, with which BasicRewardSequenceFinished then completes it.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using static Games.Corvane.TesselMobilePresentation.Ui.V1.WatchResponse;

namespace Fieldmark.Client.PlayerState;

/// <summary>Makes rewards of the backend's commands. One that nobody saw comes again when the player returns to the home screen.</summary>
public sealed class BasicRewardController : IBasicRewardController, IDisposable
{
    /// <summary>
    /// Keeps nothing: a reward that is sent while nobody subscribes isn't repeated to later
    /// subscribers.
    /// </summary>
    readonly Subject<BasicReward> _rewards = new();
    IUiCommandService _uiCommandService = null!;
    IDisposable? _commands;

    void Initialise(IUiCommandService uiCommandService)
    {
        _uiCommandService = uiCommandService;
        _commands = uiCommandService.OnCommandDue(PayloadOneofCase.ChallengeClaimed, PayloadOneofCase.CompetitionPointsChanged)
            .Subscribe(Process);
    }

    public IObservable<BasicReward> BasicRewardObservable => _rewards;

    /// <summary>
    /// Competition commands add 0 to this sum.
    /// </summary>
    public IObservable<int> ExperienceUnderWay =>
        _uiCommandService.Unseen.Select(commands => commands.Sum(command => command.ChallengeClaimed?.Xp ?? 0)).DistinctUntilChanged();

    public void SendBasicReward(BasicRewardType rewardType, int amount)
    {
        if (rewardType != BasicRewardType.Invalid && amount > 0)
            _rewards.OnNext(new(rewardType, amount));
    }

    public void BasicRewardSequenceFinished(string? id)
    {
        if (!string.IsNullOrEmpty(id))
            _uiCommandService.CompleteCommand(id);
    }

    public void Dispose() => _commands?.Dispose();

    void Process(WatchResponse command)
    {
        // Without competition points the command has to be a claimed challenge. Points of -30
        // become CompetitionScoreLost with amount 30.
        var points = command.CompetitionPointsChanged?.PointsAwarded ?? command.ChallengeClaimed.Xp;
        var type = command.CompetitionPointsChanged == null ? BasicRewardType.ChallengeClaimed
            : points < 0 ? BasicRewardType.CompetitionScoreLost : BasicRewardType.CompetitionScoreGained;
        // The lowest number of all has no positive counterpart.
        var amount = type == BasicRewardType.ChallengeClaimed ? points : Math.Abs(Math.Max(points, -int.MaxValue));
        // An amount of 0 gives nothing to show, so the command is completed here, without a
        // reward.
        if (amount < 1)
            BasicRewardSequenceFinished(command.Id);
        else
            _rewards.OnNext(new(type, amount, command.Id));
    }
}
