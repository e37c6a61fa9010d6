using Fieldmark.Client.PlayerState.Rewards;

namespace Fieldmark.Game.Rewards.Screen;

/// <summary>All rewards of one award.</summary>
/// <param name="InitialRewards">In the order in which they are presented.</param>
public sealed record GachaRewardScreenModel(IReadOnlyList<BundleRewardData> InitialRewards, string? CardBackId)
{
    /// <summary>Rewards that come while others are still being presented; none for an award that is known as a whole.</summary>
    public IObservable<BundleRewardData>? RewardStream { get; init; }

    /// <summary>The score of the collection before these rewards.</summary>
    public int StartingCollectionValue { get; init; }

    public bool ShowCollectionScore { get; init; }

    public Action? OnContinuePressed { get; init; }
}
