using System.Diagnostics.CodeAnalysis;

namespace Fieldmark.Engine;

/// <summary>A node of a scene: a name, an active flag, a transform, children and components.</summary>
public sealed partial class SceneObject
{
    readonly List<SceneObject> _children = [];
    readonly List<Component> _components = [];
    bool _active = true;

    public SceneObject(string name = "", params ReadOnlySpan<SceneObject> children)
    {
        Name = name;
        foreach (var child in children)
            Add(child);
    }

    public string Name { get; set; }

    public SceneObject? Parent { get; private set; }

    /// <summary>The live scene this is in, or none.</summary>
    public Scene? Scene { get; private set; }

    public bool IsDestroyed { get; private set; }

    /// <summary>Children in drawing order: the last one lies on top.</summary>
    public IReadOnlyList<SceneObject> Children => _children;

    public IReadOnlyList<Component> Components => _components;

    /// <summary>Where this is, for log lines: the names from the root down.</summary>
    public string Path => Parent == null ? $"{Scene?.Name}/{Name}" : $"{Parent.Path}/{Name}";

    /// <summary>This object's own switch. It only counts while every parent is active too.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            if (_active == value)
                return;
            _active = value;
            if (Parent?.IsActiveInScene ?? Scene != null)
                Refresh();
            Parent?.LayoutChanged();
        }
    }

    public bool IsActiveInScene { get; private set; }

    internal Scene? LastScene { get; private set; }

    public SceneObject Add(SceneObject child) => Insert(_children.Count, child);

    /// <summary>Takes the child from where it was and puts it at this place among the children.</summary>
    public SceneObject Insert(int index, SceneObject child)
    {
        if (child == this || child.Contains(this))
            throw new InvalidOperationException($"{child.Name} can't be put into itself.");
        if (child.Parent == this)
        {
            var old = _children.IndexOf(child);
            _children.RemoveAt(old);
            _children.Insert(Math.Min(index, _children.Count), child);
            LayoutChanged();
            return child;
        }
        child.Parent?._children.Remove(child);
        child.Parent?.LayoutChanged();
        child.Scene?.Roots.Remove(child);
        child.Parent = this;
        _children.Insert(index, child);
        child.MoveTo(Scene);
        LayoutChanged();
        return child;
    }

    /// <summary>Takes this out of its parent and its scene without destroying it; it can be added again.</summary>
    public void Remove()
    {
        Parent?._children.Remove(this);
        Parent?.LayoutChanged();
        if (Parent == null)
            Scene?.Roots.Remove(this);
        Parent = null;
        MoveTo(null);
    }

    public T Add<T>(T component) where T : Component
    {
        if (component.Object != null)
            throw new InvalidOperationException($"{component.GetType().Name} already belongs to {component.Object.Path}.");
        component.Object = this;
        _components.Add(component);
        ComponentAdded(component);
        if (Scene != null)
        {
            Scene.Inject(component);
            component.Refresh();
        }
        return component;
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in _components)
            if (component is T found)
                return found;
        return null;
    }

    public bool TryGet<T>([NotNullWhen(true)] out T? component) where T : class => (component = Get<T>()) != null;

    /// <summary>The first component of this type on this object or the nearest parent that has one.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var at = this; at != null; at = at.Parent)
            if (at.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>All components of this type here and below, depth first, hidden objects too.</summary>
    public IEnumerable<T> FindAll<T>() where T : class
    {
        foreach (var component in _components.ToArray())
            if (component is T found)
                yield return found;
        foreach (var child in _children.ToArray())
            foreach (var found in child.FindAll<T>())
                yield return found;
    }

    public bool Contains(SceneObject other)
    {
        for (var at = other; at != null; at = at.Parent)
            if (at == this)
                return true;
        return false;
    }

    /// <summary>Removes this and everything below it for good. Parents hear of it before their children.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        var runtime = Scene?.Runtime ?? LastScene?.Runtime;
        DestroyAll(runtime);
        Remove();
    }

    void DestroyAll(Runtime? runtime)
    {
        IsDestroyed = true;
        for (var i = 0; i < _components.Count; i++)
            _components[i].Destroy(runtime);
        // A borrowed widget may go home while its borrower ends, so the list can shrink on the way.
        foreach (var child in _children.ToArray())
            if (child.Parent == this)
                child.DestroyAll(runtime);
    }

    internal void MoveTo(Scene? scene)
    {
        if (Scene == scene && scene != null)
        {
            Refresh();
            return;
        }
        if (Scene != null && scene == null)
        {
            LastScene = Scene;
            Refresh(false);
        }
        SetScene(scene);
        if (scene == null)
            return;
        InjectAll(scene);
        Refresh();
    }

    void SetScene(Scene? scene)
    {
        LastScene = Scene ?? LastScene;
        Scene = scene;
        foreach (var child in _children)
            child.SetScene(scene);
    }

    void InjectAll(Scene scene)
    {
        for (var i = 0; i < _components.Count; i++)
            scene.Inject(_components[i]);
        for (var i = 0; i < _children.Count; i++)
            _children[i].InjectAll(scene);
    }

    void Refresh() => Refresh(Scene != null && (Parent?.IsActiveInScene ?? true));

    void Refresh(bool parentActive)
    {
        var active = parentActive && _active && !IsDestroyed;
        if (!active && !IsActiveInScene)
            return;
        IsActiveInScene = active;
        for (var i = 0; i < _components.Count; i++)
            _components[i].Refresh();
        for (var i = 0; i < _children.Count && IsActiveInScene == active; i++)
            _children[i].Refresh(active);
    }

    public override string ToString() => Path;
}
