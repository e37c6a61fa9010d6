namespace Fieldmark.Client.PlayerState;

/// <summary>Small rewards that fly to their place on the screen: experience, and points of the competition.</summary>
public interface IBasicRewardController
{
    /// <summary>Rewards to show. Whoever shows one says so with <see cref="BasicRewardSequenceFinished"/>.</summary>
    IObservable<BasicReward> BasicRewardObservable { get; }

    /// <summary>The experience that the player has, but that has yet to fly to its place.</summary>
    IObservable<int> ExperienceUnderWay { get; }

    void SendBasicReward(BasicRewardType rewardType, int amount);

    void BasicRewardSequenceFinished(string? id);
}

/// <summary>A small reward.</summary>
/// <param name="UICommandId">What to finish it with; null when nobody waits for that.</param>
public sealed record BasicReward(BasicRewardType BasicRewardType, int Amount, string? UICommandId = null);

/// <summary>What was gained or lost.</summary>
public enum BasicRewardType
{
    Invalid = 0,
    ChallengeClaimed = 1,
    CompetitionScoreGained = 2,
    CompetitionScoreLost = 3,
}
