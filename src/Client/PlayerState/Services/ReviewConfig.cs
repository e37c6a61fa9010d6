namespace Fieldmark.Client.PlayerState.Services;

/// <summary>When players are asked what they think of the game: rarely, and only in a good moment.</summary>
public sealed record ReviewConfig
{
    public ReviewConfigSettings[] ReviewConfigSettings { get; init; } =
    [
        new(ReviewTrigger.ChallengesCleared, 3),
        new(ReviewTrigger.CompetitionMatchWin, 5),
        new(ReviewTrigger.PromotionAwarded, 2),
        new(ReviewTrigger.TierSevenCardAwarded, 2),
        new(ReviewTrigger.WinStreak, 3),
        new(ReviewTrigger.WonFromBehind, 3),
    ];

    /// <summary>How often the question may come up at all: once less than there are occasions, as the last one goes by these.</summary>
    public int MaxTimesSeen { get; init; } = 5;

    public float TimeHoursBetweenReviews { get; init; } = 14 * 24;

    /// <summary>Matches won in a row that make a good moment.</summary>
    public int WinStreak { get; init; } = 3;

    /// <summary>Matches won in a row only count once no more than this many occasions are left.</summary>
    public int ReviewTriggerAllowance { get; init; } = 4;
}

/// <param name="TriggerAmount">Only the first times are an occasion: this many.</param>
public sealed record ReviewConfigSettings(ReviewTrigger ReviewTrigger, int TriggerAmount);
