using Games.Corvane.TesselMobilePresentation.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>The season pass: levels that challenges fill, each with a reward for everybody and one for owners of the pass.</summary>
/// <param name="RepeatableReward">The stretch that begins again when it is done; null when every level comes once.</param>
public sealed record ChallengeEventData(
    string EventId, string DisplayName, string DisplayImage, int CurrentXp, bool PremiumTrackAccessible, string FreeRewardTrackId,
    string PremiumRewardTrackId, ChallengeEventLevelData[] Levels, ChallengeEventRepeatableRewardData? RepeatableReward, Schedule? Schedule)
{
    /// <summary>How far the levels that repeat have moved up: by whole rounds, once the player is beyond their end.</summary>
    public int RepeatOffset => RepeatableReward is var (start, end) && CurrentXp > end && end > start
        ? ((CurrentXp - end - 1) / (end - start) + 1) * (end - start)
        : 0;

    public bool HasUnclaimedRewards => Levels.Any(level =>
        (CurrentXp >= level.XpThreshold || (Repeats(level) && RepeatOffset > 0))
        && (level.FreeReward.IsOpen || (PremiumTrackAccessible && level.PremiumReward.IsOpen)));

    /// <summary>As it was before so much experience came.</summary>
    public ChallengeEventData Without(int xp) => this with { CurrentXp = Math.Max(0, CurrentXp - xp) };

    public bool IsActive(DateTime now) => TimeUtils.IsScheduleActive(Schedule, now);

    public bool Repeats(ChallengeEventLevelData level) => level.XpThreshold > RepeatableReward?.StartXp;

    public static ChallengeEventData From(ChallengeEventStatus message, IGameLogger logger) => new(
        message.EventId,
        message.DisplayName,
        message.DisplayImage,
        message.CurrentXp,
        message.PremiumTrackAccessible,
        message.FreeRewardTrackId,
        message.PremiumRewardTrackId,
        [
            .. message.RewardLevels.Select(level => new ChallengeEventLevelData(
                level.XpThreshold, ChallengeEventRewardData.From(level.FreeReward, logger),
                ChallengeEventRewardData.From(level.PremiumReward, logger))),
        ],
        message.RepeatableReward is { } repeatable ? new(repeatable.StartXp, repeatable.EndXp) : null,
        message.Schedule == null ? null : PlayerState.Schedule.From(message.Schedule));
}

/// <summary>A level of the pass. Whoever has this much experience has reached it.</summary>
public readonly record struct ChallengeEventLevelData(
    int XpThreshold, ChallengeEventRewardData FreeReward, ChallengeEventRewardData PremiumReward);

/// <summary>What one level gives on one of the two tracks; a level without a reward there has no id and no items.</summary>
public readonly record struct ChallengeEventRewardData(string? Id, bool Claimed, BundleRewardItem[]? Items)
{
    /// <summary>There is a reward, and it has not been taken.</summary>
    public bool IsOpen => !Claimed && !string.IsNullOrEmpty(Id);

    public static ChallengeEventRewardData From(ChallengeEventReward? message, IGameLogger logger) =>
        message == null
            ? default
            : new(message.Id, message.Claimed, message.Visual == null ? null : BundleRewardItem.From(message.Visual, logger));
}

/// <summary>The end of the pass that can be filled again and again.</summary>
public sealed record ChallengeEventRepeatableRewardData(int StartXp, int EndXp);
