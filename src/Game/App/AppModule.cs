using Autofac;
using Fieldmark.Game.App.Configuration;
using Fieldmark.Game.App.Data;
using Fieldmark.Game.App.Entry;
using Fieldmark.Game.Navigation;

namespace Fieldmark.Game.App;

/// <summary>Binds configuration, device files, saved data, options and the account.</summary>
public sealed class AppModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ConfigService>().AsSelf().As<IConfigService>().SingleInstance();
        builder.RegisterType<LocalFileFileIoHandler>().As<IFileIo>().SingleInstance();
        builder.RegisterType<JSONService>().As<IJSONService>().SingleInstance();
        builder.RegisterType<EntryScene>().SingleInstance();
        builder.Register(services => services.Resolve<EntryScene>().Navigator).As<ISceneNavigator>().SingleInstance();
    }
}
