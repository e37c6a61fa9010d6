using System.Reactive.Linq;
using Fieldmark.Client.PlayerState.Rewards;

namespace Fieldmark.Game.Rewards.Screen;

/// <summary>All rewards of one award.</summary>
/// <param name="InitialRewards">In the order in which they are presented.</param>
public sealed record GachaRewardScreenModel(IReadOnlyList<BundleRewardData> InitialRewards, string? CardBackId)
{
    /// <summary>The score of the collection before these rewards.</summary>
    public int StartingCollectionValue { get; init; }

    public bool ShowCollectionScore { get; init; }

    public Action? OnContinuePressed { get; init; }

    /// <summary>Every single reward, with those of the packs in their place.</summary>
    public IEnumerable<SingleRewardData> FinalRewards =>
        InitialRewards.SelectMany(reward => reward is PackRewardData pack ? pack.Contents : [(SingleRewardData)reward]);
}
