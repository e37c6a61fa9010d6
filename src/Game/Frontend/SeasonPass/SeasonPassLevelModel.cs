namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>A row of the pass. Half of the line to each neighbour belongs to it.</summary>
public sealed record SeasonPassLevelModel
{
    /// <param name="level">The experience that it takes, as for its neighbours.</param>
    public SeasonPassLevelModel(int level, int? previousLevel, int? nextLevel, int currentValue, bool paidRewardsLocked)
    {
        (Level, Highlighted, PaidRewardsLocked) = (level, currentValue >= level, paidRewardsLocked);
        if (previousLevel is { } previous)
            PreviousLevelProgress = Share((previous + level) / 2f, level, currentValue);
        if (nextLevel is { } next)
            NextLevelProgress = Share(level, (level + next) / 2f, currentValue);
    }

    public int Level { get; }

    /// <summary>The player has reached it.</summary>
    public bool Highlighted { get; }

    /// <summary>The pass hasn't been bought.</summary>
    public bool PaidRewardsLocked { get; }

    /// <summary>None in the bare row that a stretch begins with.</summary>
    public float? PreviousLevelProgress { get; }

    public float? NextLevelProgress { get; }

    /// <summary>The levels below this bare row come again and again.</summary>
    public bool BeginsRepeating { get; init; }

    public SeasonPassRewardContainerModel FreeRewards { get; init; } = new();

    public SeasonPassRewardContainerModel PaidRewards { get; init; } = new();

    /// <summary>How much of the way lies behind, from 0 to 1.</summary>
    public static float Share(float from, float to, float value) => to > from ? Math.Clamp((value - from) / (to - from), 0, 1) : 0;
}
