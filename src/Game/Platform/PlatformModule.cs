using Autofac;

namespace Fieldmark.Game.Platform;

/// <summary>Binds sign-in, notifications, analytics, help desk and the developer menu.</summary>
public sealed class PlatformModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}
