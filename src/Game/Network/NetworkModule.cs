using Autofac;

namespace Fieldmark.Game.Network;

/// <summary>Binds requests, authentication and one facade for each service of the backend.</summary>
public sealed class NetworkModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
