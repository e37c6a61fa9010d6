using Autofac;

namespace Fieldmark.Game.Frontend;

/// <summary>Binds the tutorial, news, challenges, seasons and competition.</summary>
public sealed class FrontendModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
