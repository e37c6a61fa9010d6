using Autofac;

namespace Fieldmark.Game.Rewards;

/// <summary>Binds the opening of packs, and small rewards.</summary>
public sealed class RewardsModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
