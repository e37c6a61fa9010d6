using Autofac;

namespace Fieldmark.Game.Collection;

/// <summary>Binds printed cards.</summary>
public sealed class CollectionModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
