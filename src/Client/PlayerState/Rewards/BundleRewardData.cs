namespace Fieldmark.Client.PlayerState.Rewards;

/// <summary>Something that the player was given: a single reward, or a pack of them.</summary>
public abstract record BundleRewardData
{
    public abstract CardTier Tier { get; }
}
