/*
 * Tells Autofac how to build the platform services, their screens and the layers that carry those
 * screens. Services are single instances, so whoever asks for one shares its state, and a type
 * bound to several interfaces is still one object behind all of them. Layers are made by small
 * functions that resolve their screen only when the layer itself is wanted. Two services are
 * activated as soon as the container is built, because they have work to do before anybody asks
 * for them.
 */
using Autofac;
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Platform.Adverts;
using Fieldmark.Client.Platform.Analytics;
using Fieldmark.Client.Platform.Checkout;
using Fieldmark.Client.Platform.Helpdesk;
using Fieldmark.Client.Platform.Notifications;
using Fieldmark.Client.Platform.Overlay;
using Fieldmark.Client.Platform.Review;
using Fieldmark.Client.Platform.SignIn;
using Fieldmark.Client.PlayerState.Services;

namespace Fieldmark.Client.Platform;

/// <summary>Binds sign-in, notifications, analytics, help desk and the developer menu.</summary>
public sealed class PlatformModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<DebugService>().As<IDebugService>().SingleInstance();
        // As alone would take away the binding to the class itself, and SingularHandler takes an
        // EventFile by its class.
        builder.RegisterType<EventFile>().AsSelf().As<IPlayerMemory>().SingleInstance();
        // It notices by itself when the player comes and goes.
        builder.RegisterType<AnalyticsService>().As<IAnalyticsService>().SingleInstance().AutoActivate();
        // Both interfaces must lead to one object: Forget has to empty the very ids that SendEvent
        // writes.
        builder.RegisterType<SingularHandler>().As<ISingularService>().As<IPlayerMemory>().SingleInstance();
        builder.RegisterType<NotificationsService>().AsSelf().As<INotificationsService>().SingleInstance();
        builder.Register(_ => new EntryLayer(new ReminderBanner(), 30));
        builder.RegisterInstance(new ReviewConfig());
        builder.RegisterType<ReviewService>().As<IReviewService>().SingleInstance();
        // The route is the one that ReviewService pushes, so both must use the same constant.
        builder.RegisterPopup(ReviewApplicationPopup.Name, ReviewApplicationPopup.Build, ReviewService.Route);
        builder.RegisterInstance(new PlatformOptions());
        builder.RegisterType<PlatformLoginService>().As<IPlatformLoginService>().SingleInstance();
        // Reports itself as unavailable, which makes PlatformLoginService.Login return at once.
        builder.RegisterType<NoGamesPlatform>().As<IGamesPlatform>().SingleInstance();
        builder.RegisterType<AppTrackingService>().As<IAppTrackingService>().SingleInstance();
        builder.RegisterType<AdvertScreen>().SingleInstance();
        // Resolves the shared screen instead of making one, so the layer holds the same screen
        // that other services get.
        builder.Register(services => new EntryLayer(services.Resolve<AdvertScreen>(), 50));
        builder.RegisterType<IronSourceService>().As<IIronSourceService>().SingleInstance();
        builder.RegisterType<HelpdeskScreen>().SingleInstance();
        builder.RegisterType<HelpdeskChat>().AsSelf().As<IPlayerMemory>().SingleInstance();
        builder.Register(services => new EntryLayer(services.Resolve<HelpdeskScreen>(), 40));
        // Signs the player in before anybody asks for help.
        builder.RegisterType<HelpdeskService>().As<IHelpdeskService>().SingleInstance().AutoActivate();

        builder.RegisterType<CheatMenu>().SingleInstance();
        builder.Register(services => new EntryLayer(services.Resolve<CheatMenu>(), 1000));
        builder.Register(_ => new EntryLayer(new CheatMenuTapListener(), 1000));
        builder.RegisterScene(PerformanceOverlay.SceneName, PerformanceOverlay.Build);
        builder.Register(_ => PayPalFactory.CreateDefault()).SingleInstance();
    }
}
