using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The season pass in short: the levels behind and ahead of the player, and the time until it begins or ends.</summary>
public sealed record SeasonPassSummaryModel
{
    readonly ChallengeEventData? _pass;

    /// <param name="underWay">Experience that the player has, but that has yet to come to the bar.</param>
    public SeasonPassSummaryModel(ChallengeEventData? pass, DateTime now, int underWay = 0)
    {
        if (pass == null)
            return;
        var counted = pass.Without(underWay);
        (_pass, HasSeason, Name, CurrentXP, CountedXP) = (pass, true, pass.DisplayName, pass.CurrentXp, counted.CurrentXp);
        HasUnclaimedRewards = counted.HasUnclaimedRewards;
        IsComing = pass.Schedule?.StartsAfter(now) == true;
        TimeRemaining = Countdown.Until(IsComing ? pass.Schedule!.StartTime : pass.Schedule?.EndTime);
        (PreviousMilestone, NextMilestone) = MilestonesAround(CurrentXP);
    }

    public bool HasSeason { get; }

    public string Name { get; } = "";

    /// <summary>It has not begun, and the time is that until it does.</summary>
    public bool IsComing { get; }

    public TimeRemainingModel? TimeRemaining { get; }

    public int CurrentXP { get; }

    /// <summary>Without what has yet to arrive.</summary>
    public int CountedXP { get; }

    public int PreviousMilestone { get; }

    public int NextMilestone { get; }

    public bool HasUnclaimedRewards { get; }

    /// <summary>Hears of every number that the bar shows.</summary>
    public Action<int>? OnExperienceShown { get; init; }

    public Action? OnPassClicked { get; init; }

    public Action? OnChallengesClicked { get; init; }

    /// <summary>The levels behind and ahead of somebody with this much experience.</summary>
    public (int Previous, int Next) MilestonesAround(int xp)
    {
        var (previous, next) = (0, 0);
        if (_pass is not { } pass)
            return (previous, next);
        // The stretch that repeats has a beginning of its own, which needn't be a level. Whoever stands at its end has the next round
        // ahead.
        var (before, offset) = (new ChallengeEventLevelData(), (pass with { CurrentXp = xp + 1 }).RepeatOffset);
        foreach (var level in pass.Levels)
        {
            var isFirstToRepeat = pass.Repeats(level) && !pass.Repeats(before);
            previous = isFirstToRepeat ? pass.RepeatableReward!.StartXp + offset : next;
            next = level.XpThreshold + (pass.Repeats(level) ? offset : 0);
            before = level;
            if (next > xp)
                break;
        }
        return (previous, next);
    }
}
