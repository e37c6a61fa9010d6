using Autofac;
using Fieldmark.Game.App.Configuration;
using Fieldmark.Game.Frontend.Seasons;
using Fieldmark.Game.Frontend.Tutorial;
using Fieldmark.Game.Navigation;

namespace Fieldmark.Game.Frontend;

/// <summary>Binds the tutorial, news, challenges, seasons and competition.</summary>
public sealed class FrontendModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterScene("Frontend", FrontendScene.Build, "/frontend");
        builder.RegisterType<FtueService>().As<IFtueService>().As<IConfigProvider>().SingleInstance();
        builder.RegisterType<FtueAnalyticsDataService>().As<IFtueAnalyticsDataService>().SingleInstance();
        builder.RegisterType<ValueTrackerService>().As<IValueTrackerService>().SingleInstance();
        builder.RegisterType<SeasonsService>().As<ISeasonsService>().SingleInstance();
    }
}
