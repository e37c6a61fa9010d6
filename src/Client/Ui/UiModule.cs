/*
 * Registers the camera and the services of the interface with Autofac, each as one shared
 * instance. CameraService gets its camera by name.
 */
using Autofac;
using Fieldmark.Client.Ui.Cameras;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Engine.Dragging;

namespace Fieldmark.Client.Ui;

/// <summary>Binds cameras, dragging, tooltips and music.</summary>
public sealed class UiModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // Only the name finds it: a plain request for a Camera doesn't lead here.
        builder.Register(_ => new Camera { View = Perspective.FromEye(new Vector2(Stage.Width, Stage.Height) / 2, 2000) })
            .Named<Camera>("DefaultUICamera").SingleInstance();
        builder.Register(services => new CameraService(services.ResolveNamed<Camera>("DefaultUICamera"))).As<ICameraService>()
            .SingleInstance();
        builder.RegisterType<ItemDragService>().As<IItemDragService>().SingleInstance();
        // Controls that show hints and the view that draws them must share one current hint.
        builder.RegisterType<TooltipService>().As<ITooltipService>().SingleInstance();
        builder.RegisterInstance(new MusicConfig(AudioIds.EVENTS.MENUMUSIC, AudioIds.EVENTS.STOP_MENUMUSIC));
        builder.RegisterType<MusicService>().As<IMusicService>().SingleInstance();
    }
}
