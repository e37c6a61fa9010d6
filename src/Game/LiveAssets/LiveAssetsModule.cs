using Autofac;

namespace Fieldmark.Game.LiveAssets;

/// <summary>Binds delivery and loading of live art and data.</summary>
public sealed class LiveAssetsModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
