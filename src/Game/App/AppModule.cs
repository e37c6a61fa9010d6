/*
 * Registers the start sequence, the start scene and the entry scene with Autofac. Navigation, the
 * back key and the popup gate are all taken from the one EntryScene.
 */
using Autofac;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.App.Entry;
using Fieldmark.Game.App.Start;

namespace Fieldmark.Game.App;

/// <summary>Binds the start, and the scene that stays for the whole run.</summary>
public sealed class AppModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<SideServices>().SingleInstance();
        builder.RegisterType<StartSequence>().InstancePerLifetimeScope();
        builder.RegisterScene("Start", StartScene.Build, "/init");
        builder.RegisterType<EntryScene>().SingleInstance();
        // Both interfaces share one registration, so they resolve to the same navigator.
        builder.Register(services => services.Resolve<EntryScene>().Navigator).As<ISceneNavigator>().As<IBackKey>().SingleInstance();
        builder.Register(services => services.Resolve<EntryScene>().Gate).AsSelf().As<IPopupGate>().SingleInstance();
    }
}
