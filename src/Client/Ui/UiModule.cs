using Autofac;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Engine.Dragging;

namespace Fieldmark.Client.Ui;

/// <summary>Binds dragging, tooltips and music.</summary>
public sealed class UiModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ItemDragService>().As<IItemDragService>().SingleInstance();
        builder.RegisterType<TooltipService>().As<ITooltipService>().SingleInstance();
        builder.RegisterType<MusicService>().As<IMusicService>().SingleInstance();
    }
}
