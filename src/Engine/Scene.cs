namespace Fieldmark.Engine;

/// <summary>A loaded scene: root objects that live and end together.</summary>
public sealed class Scene
{
    readonly Action<Component>? _injector;
    readonly List<SceneObject> _roots = [];

    internal Scene(Runtime runtime, string name, Action<Component>? injector)
    {
        Runtime = runtime;
        Name = name;
        _injector = injector;
    }

    public Runtime Runtime { get; }

    public string Name { get; }

    /// <summary>Scenes of a higher layer are drawn over those of a lower one.</summary>
    public int Layer { get; internal init; }

    /// <summary>In drawing order: the last one lies on top.</summary>
    public IReadOnlyList<SceneObject> Roots => _roots;

    public bool IsLoaded { get; private set; } = true;

    /// <summary>Raised once, after everything in the scene was destroyed.</summary>
    public event Action? Unloaded;

    public SceneObject Add(SceneObject root)
    {
        if (!IsLoaded)
            throw new InvalidOperationException($"The scene {Name} is no longer loaded.");
        root.Remove();
        _roots.Add(root);
        root.UpdateSize();
        root.Join(this);
        return root;
    }

    public IEnumerable<T> FindAll<T>() where T : class => _roots.ToArray().SelectMany(root => root.FindAll<T>());

    internal void RemoveRoot(SceneObject root) => _roots.Remove(root);

    internal int IndexOfRoot(SceneObject root) => _roots.IndexOf(root);

    /// <summary>A component is injected once in its life, by the scene that it joins first: a borrowed widget keeps what it has.</summary>
    internal void Inject(Component component)
    {
        if (component.IsInjected)
            return;
        component.IsInjected = true;
        _injector?.Invoke(component);
    }

    internal void Unload()
    {
        IsLoaded = false;
        foreach (var root in _roots.ToArray())
            root.Destroy();
        _roots.Clear();
        Unloaded?.Invoke();
    }
}
