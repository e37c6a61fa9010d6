using System.Collections;

namespace Fieldmark.Engine;

/// <summary>The loaded scenes of one game, in drawing order: by their layer, then as they came.</summary>
public sealed class Scenes(Runtime runtime) : IReadOnlyList<Scene>
{
    readonly List<Scene> _scenes = [];

    public int Count => _scenes.Count;

    public Scene this[int index] => _scenes[index];

    /// <summary>The scene that the player is in, as far as somebody said so.</summary>
    public Scene? Active { get => field is { IsLoaded: true } ? field : null; set; }

    /// <summary>
    /// Loads a scene beside the others, on top of its layer. The injector is called once for each component before it wakes.
    /// </summary>
    public Scene Load(string name, SceneObject root, Action<Component>? injector = null, int layer = 0)
    {
        var scene = new Scene(runtime, name, injector) { Layer = layer };
        _scenes.Insert(_scenes.FindLastIndex(other => other.Layer <= layer) + 1, scene);
        try
        {
            scene.Add(root);
        }
        catch
        {
            // What could not be injected must not stay behind half alive.
            Unload(scene);
            throw;
        }
        return scene;
    }

    public void Unload(Scene scene)
    {
        if (_scenes.Remove(scene))
            scene.Unload();
    }

    /// <summary>The newest scene of this name, or none.</summary>
    public Scene? Find(string name) => _scenes.FindLast(scene => scene.Name == name);

    /// <summary>Every component of this type in every loaded scene, hidden objects too.</summary>
    public IEnumerable<T> FindAll<T>() where T : class => _scenes.ToArray().SelectMany(scene => scene.FindAll<T>());

    public IEnumerator<Scene> GetEnumerator() => _scenes.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
