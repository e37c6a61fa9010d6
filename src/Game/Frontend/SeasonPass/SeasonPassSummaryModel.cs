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

        // The stretch that repeats has a beginning of its own, which needn't be a level.
        var before = new ChallengeEventLevelData();
        foreach (var level in pass.Levels)
        {
            var isFirstToRepeat = pass.Repeats(level) && !pass.Repeats(before);
            PreviousMilestone = isFirstToRepeat ? pass.RepeatableReward!.StartXp + pass.RepeatOffset : NextMilestone;
            NextMilestone = level.XpThreshold + (pass.Repeats(level) ? pass.RepeatOffset : 0);
            before = level;
            if (NextMilestone > CurrentXP)
                break;
        }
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
