using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The season pass in short: the levels behind and ahead of the player, and the time until it begins or ends.</summary>
public sealed record SeasonPassSummaryModel
{
    public SeasonPassSummaryModel(ChallengeEventData? pass, DateTime now)
    {
        if (pass == null)
            return;
        (HasSeason, Name, CurrentXP, HasUnclaimedRewards) = (true, pass.DisplayName, pass.CurrentXp, pass.HasUnclaimedRewards);
        IsComing = pass.Schedule?.StartsAfter(now) == true;
        TimeRemaining = Countdown.Until(IsComing ? pass.Schedule!.StartTime : pass.Schedule?.EndTime);

        var offset = pass.Levels.Any(pass.Repeats) ? pass.RepeatOffset : 0;
        int[] milestones = offset > 0
            ? [pass.RepeatableReward!.StartXp + offset, .. pass.Levels.Where(pass.Repeats).Select(level => level.XpThreshold + offset)]
            : [0, .. pass.Levels.Select(level => level.XpThreshold)];
        var reached = milestones.Skip(1).Count(milestone => milestone <= CurrentXP);
        var next = Math.Min(reached + 1, milestones.Length - 1);
        (PreviousMilestone, NextMilestone) = (milestones[Math.Max(0, next - 1)], milestones[next]);
    }

    public bool HasSeason { get; }

    public string Name { get; } = "";

    /// <summary>It has not begun, and the time is that until it does.</summary>
    public bool IsComing { get; }

    public TimeRemainingModel? TimeRemaining { get; }

    public int CurrentXP { get; }

    public int PreviousMilestone { get; }

    public int NextMilestone { get; }

    public bool HasUnclaimedRewards { get; }

    /// <summary>From 0 at the level behind to 1 at the one ahead.</summary>
    public float Progress => SeasonPassLevelModel.Share(PreviousMilestone, NextMilestone, CurrentXP);

    public Action? OnPassClicked { get; init; }

    public Action? OnChallengesClicked { get; init; }
}
