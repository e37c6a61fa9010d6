namespace Fieldmark.Engine;

/// <summary>A loaded scene: root objects that live and end together.</summary>
public sealed class Scene
{
    internal Scene(Runtime runtime, string name, Action<Component>? injector)
    {
        Runtime = runtime;
        Name = name;
        _injector = injector;
    }

    readonly Action<Component>? _injector;
    readonly HashSet<Component> _injected = [];

    public Runtime Runtime { get; }

    public string Name { get; }

    public List<SceneObject> Roots { get; } = [];

    public bool IsLoaded { get; internal set; } = true;

    /// <summary>Raised once, after everything in the scene was destroyed.</summary>
    public event Action? Unloaded;

    public SceneObject Add(SceneObject root)
    {
        root.Remove();
        Roots.Add(root);
        root.MoveTo(this);
        return root;
    }

    public IEnumerable<T> FindAll<T>() where T : class => Roots.ToArray().SelectMany(root => root.FindAll<T>());

    internal void Inject(Component component)
    {
        if (_injector != null && _injected.Add(component))
            _injector(component);
    }

    internal void Unload()
    {
        IsLoaded = false;
        foreach (var root in Roots.ToArray())
            root.Destroy();
        Roots.Clear();
        Unloaded?.Invoke();
    }
}
