using Autofac;
using Fieldmark.Engine;

namespace Fieldmark.Game.App;

/// <summary>Loads scenes whose components are given the game's services. Every scene has a scope of its own, which ends with it.</summary>
public sealed class SceneLoader(ILifetimeScope services, Runtime runtime)
{
    public Scene Load(string name, SceneObject root, Action<ContainerBuilder>? more = null)
    {
        var scope = services.BeginLifetimeScope(builder => more?.Invoke(builder));
        try
        {
            var scene = runtime.Scenes.Load(name, root, component => Injector.Initialise(component, scope));
            scene.Unloaded += scope.Dispose;
            return scene;
        }
        catch
        {
            scope.Dispose();
            throw;
        }
    }
}
