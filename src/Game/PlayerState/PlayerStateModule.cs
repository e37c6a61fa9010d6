using Autofac;

namespace Fieldmark.Game.PlayerState;

/// <summary>Binds the player's server state, cards, decks and rewards.</summary>
public sealed class PlayerStateModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<FrontendService>().As<IFrontendService>().SingleInstance();
    }
}
