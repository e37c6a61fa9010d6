namespace Fieldmark.Client.PlayerState.Services;

/// <summary>What went well. Each is counted under its name.</summary>
public enum ReviewTrigger
{
    Debug = 0,
    ChallengesCleared = 1,
    CompetitionMatchWin = 2,
    PromotionAwarded = 3,
    TierSevenCardAwarded = 4,
    WinStreak = 5,
    WonFromBehind = 6,
}

/// <summary>What the player answered.</summary>
public enum ReviewRating
{
    Positive = 0,
    Negative = 1,

    /// <summary>The player always wanted to be asked later.</summary>
    Neither = 2,
}
