using Autofac;
using Fieldmark.Client.Core;

namespace Fieldmark.Client.Navigation;

/// <summary>A scene that can be loaded by its name.</summary>
public sealed record GameScene(string Name, Func<ISceneItem> Build);

/// <summary>How the modules of the areas name their scenes.</summary>
public static class GameSceneExtensions
{
    /// <summary>
    /// Registers a scene and the addresses that lead to it. The first address that fits wins, in the order of registration.
    /// </summary>
    public static void RegisterScene(this ContainerBuilder builder, string name, Func<ISceneItem> build, params string[] urls)
    {
        builder.RegisterInstance(new GameScene(name, build));
        foreach (var url in urls)
            builder.RegisterInstance(new SceneRouteInfo(url, name));
    }

    /// <summary>Registers a page of the home screen.</summary>
    public static void RegisterPage(this ContainerBuilder builder, FrontendTab tab, Func<ISceneItem> build) =>
        builder.RegisterInstance(new FrontendPage(tab, build));

    /// <summary>
    /// Registers a scene that lies over another one, unless whoever opens it says otherwise with "Dialog" or "DialogOverlay".
    /// </summary>
    public static void RegisterPopup(this ContainerBuilder builder, string name, Func<ISceneItem> build, string url)
    {
        builder.RegisterInstance(new GameScene(name, build));
        builder.RegisterInstance(new SceneRouteInfo(url, name, IsPopup: true));
    }
}
