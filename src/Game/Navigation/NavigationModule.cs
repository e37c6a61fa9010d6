using Autofac;

namespace Fieldmark.Game.Navigation;

/// <summary>Binds history, routes and the scene navigator.</summary>
public sealed class NavigationModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
