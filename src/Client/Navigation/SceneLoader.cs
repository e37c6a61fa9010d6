/*
 * Builds a scene by its name, or takes a finished root, and loads it on a layer while the injector
 * initialises its components from a new child scope. Installers found in the scene add their own
 * bindings to that scope before any component is initialised.
 */
using Autofac;
using Fieldmark.Client.Core;

namespace Fieldmark.Client.Navigation;

/// <summary>Loads scenes whose components are given the game's services. Every scene has a scope of its own, which ends with it.</summary>
public sealed class SceneLoader(ILifetimeScope services, Runtime runtime, IEnumerable<GameScene> scenes)
{
    /// <summary>
    /// Two scenes with the same name make this throw when the loader is created.
    /// </summary>
    readonly Dictionary<string, Func<ISceneItem>> _scenes = scenes.ToDictionary(scene => scene.Name, scene => scene.Build);

    public Scene Load(string name, SceneLayer layer) =>
        _scenes.TryGetValue(name, out var build)
            ? Load(name, build().Object, layer)
            : throw new InvalidOperationException($"There is no scene {name}.");

    public Scene Load(string name, SceneObject root, SceneLayer layer)
    {
        var installers = root.FindAll<ISceneInstaller>().ToArray();
        var scope = installers.Length == 0 ? services.BeginLifetimeScope() : services.BeginLifetimeScope(container =>
        {
            foreach (var installer in installers)
                installer.InstallBindings(container);
        });
        try
        {
            var scene = runtime.Scenes.Load(name, root, component => Injector.Initialise(component, scope), (int)layer);
            scene.Unloaded += scope.Dispose;
            return scene;
        }
        catch
        {
            // After a failed load no unloading would end the scope, so it ends here.
            scope.Dispose();
            throw;
        }
    }
}
