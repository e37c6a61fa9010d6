namespace Fieldmark.Client.PlayerState.Rewards;

/// <summary>A pack that the backend has opened.</summary>
/// <param name="Contents">In the order in which they are revealed.</param>
/// <param name="PackId">Also names its picture.</param>
public sealed record PackRewardData(IReadOnlyList<SingleRewardData> Contents, string PackId) : BundleRewardData
{
    /// <summary>That of the best card in it.</summary>
    public override CardTier Tier { get; } = Contents.Select(reward => reward.Tier).DefaultIfEmpty(CardTier.Base).Max();
}
