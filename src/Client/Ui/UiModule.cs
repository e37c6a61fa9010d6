using Autofac;
using Fieldmark.Engine.Dragging;

namespace Fieldmark.Client.Ui;

/// <summary>Binds dragging and music.</summary>
public sealed class UiModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ItemDragService>().As<IItemDragService>().SingleInstance();
        builder.RegisterType<MusicService>().As<IMusicService>().SingleInstance();
    }
}
