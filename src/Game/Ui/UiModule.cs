/*
 * Registers one MusicService per container, which everything that resolves IMusicService then
 * shares.
 */
using Autofac;

namespace Fieldmark.Game.Ui;

/// <summary>Binds cameras, dragging and music.</summary>
public sealed class UiModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<MusicService>().As<IMusicService>().SingleInstance();
    }
}
