using Autofac;

namespace Fieldmark.Game.Store;

/// <summary>Binds the store and its purchases.</summary>
public sealed class StoreModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
