using Autofac;

namespace Fieldmark.Game.Store;

/// <summary>Binds purchases and pack opening.</summary>
public sealed class StoreModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
