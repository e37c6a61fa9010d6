using Autofac;
using Fieldmark.Game.App.Account;
using Fieldmark.Game.App.Configuration;
using Fieldmark.Game.App.Data;
using Fieldmark.Game.App.Entry;
using Fieldmark.Game.App.Options;
using Fieldmark.Game.App.Secrets;
using Fieldmark.Game.App.Start;
using Fieldmark.Game.Navigation;
using Fieldmark.Game.Network;

namespace Fieldmark.Game.App;

/// <summary>Binds configuration, device files, saved data, options and the account.</summary>
public sealed class AppModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ConfigService>().AsSelf().As<IConfigService>().SingleInstance();
        builder.RegisterType<RemoteConfigService>().As<IConfigProvider>().SingleInstance();
        builder.RegisterType<LocalFileFileIoHandler>().As<IFileIo>().SingleInstance();
        builder.RegisterType<JSONService>().As<IJSONService>().SingleInstance();
        builder.RegisterType<OptionsService>().As<IOptionsService>().SingleInstance();
        builder.RegisterType<LocalGameDataService>().As<ILocalGameDataService>().As<IClusterProvider>().SingleInstance();
        builder.RegisterType<ProfileService>().As<IProfileService>().SingleInstance();
        builder.RegisterType<SideServices>().SingleInstance();
        builder.RegisterType<StartSequence>().InstancePerLifetimeScope();
        builder.RegisterScene("Start", StartScene.Build, "/init");
        builder.RegisterType<SecretProtection>().SingleInstance();
        builder.RegisterType<FileKeyStore>().SingleInstance();
        if (OperatingSystem.IsWindows())
            builder.RegisterType<WindowsKeyStore>().As<IKeyStore>().SingleInstance();
        else if (OperatingSystem.IsMacOS())
            builder.RegisterType<KeychainKeyStore>().As<IKeyStore>().SingleInstance();
        else if (OperatingSystem.IsLinux())
            builder.RegisterType<SecretServiceKeyStore>().As<IKeyStore>().SingleInstance();
        builder.RegisterType<EntryScene>().SingleInstance();
        builder.Register(services => services.Resolve<EntryScene>().Navigator).As<ISceneNavigator>().SingleInstance();
    }
}
