/*
 * Registers one shared instance each of the history, the route mapping, the scene loader and the
 * recovery, and adds the fallback scene under the name that the route mapping gives it.
 */
using Autofac;

namespace Fieldmark.Client.Navigation;

/// <summary>Binds history, routes and the scene navigator.</summary>
public sealed class NavigationModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<NavigationCustomScheme>().As<INavigationCustomScheme>().SingleInstance();
        // AutoActivate creates it as soon as the container is built.
        builder.RegisterType<NavigationService>().As<INavigationService>().SingleInstance().AutoActivate();
        builder.RegisterType<SceneRouteMapping>().As<ISceneSelector>().SingleInstance();
        builder.RegisterType<SceneLoader>().SingleInstance();
        builder.RegisterType<ScreenRecovery>().SingleInstance();
        builder.RegisterScene(SceneRouteMapping.FallBackScene, FallbackScene.Build);
    }
}
