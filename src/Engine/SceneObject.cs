using System.Diagnostics.CodeAnalysis;

namespace Fieldmark.Engine;

/// <summary>A node of a scene: a name, an active flag, a place, children and components.</summary>
public sealed partial class SceneObject : ISceneItem
{
    readonly List<SceneObject> _children = [];
    readonly List<Component> _components = [];
    bool _active = true;

    /// <summary>Counts what has come and gone on this object, for whoever goes through it and calls others on the way.</summary>
    int _changes;

    public SceneObject(string name = "", params ReadOnlySpan<SceneObject> children)
    {
        Name = name;
        _size = ParentSize;
        foreach (var child in children)
            Add(child);
    }

    SceneObject ISceneItem.Object => this;

    public string Name { get; set; }

    public SceneObject? Parent { get; private set; }

    /// <summary>The live scene this is in, or none.</summary>
    public Scene? Scene { get; private set; }

    public bool IsDestroyed { get; private set; }

    /// <summary>Children in drawing order: the last one lies on top.</summary>
    public IReadOnlyList<SceneObject> Children => _children;

    public IReadOnlyList<Component> Components => _components;

    /// <summary>Where this is, for log lines: the names from the root down.</summary>
    public string Path => Parent == null ? $"{(Scene ?? LastScene)?.Name}/{Name}" : $"{Parent.Path}/{Name}";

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
            Parent?.ChildrenChanged();
        }
    }

    public bool IsActiveInScene { get; private set; }

    /// <summary>Place among the children of the parent: the higher, the later it is drawn.</summary>
    public int Index
    {
        get => Parent?._children.IndexOf(this) ?? Scene?.IndexOfRoot(this) ?? 0;
        set => Parent?.Insert(value, this);
    }

    /// <summary>Raised after this was put under another parent or taken out of one.</summary>
    public event Action? ParentChanged;

    internal Scene? LastScene { get; private set; }

    public SceneObject Add(SceneObject child) => Insert(_children.Count, child);

    /// <summary>Takes the child from where it was and puts it at this place among the children.</summary>
    public SceneObject Insert(int index, SceneObject child)
    {
        if (child.Contains(this))
            throw new InvalidOperationException($"{child.Name} can't be put into itself.");
        if (child.IsDestroyed)
            throw new InvalidOperationException($"{child.Path} was destroyed.");
        if (child.Parent == this)
        {
            var old = _children.IndexOf(child);
            index = Math.Clamp(index, 0, _children.Count - 1);
            if (old == index)
                return child;
            _children.RemoveAt(old);
            _children.Insert(index, child);
            ChildrenChanged();
            return child;
        }
        child.Detach();
        child.Parent = this;
        _children.Insert(Math.Clamp(index, 0, _children.Count), child);
        child.UpdateSize();
        ChildrenChanged();
        child.Join(Scene);
        child.ParentChanged?.Invoke();
        return child;
    }

    /// <summary>Takes this out of its parent and its scene without destroying it; it can be added again.</summary>
    public void Remove()
    {
        if (Parent == null && Scene == null)
            return;
        Detach();
        Join(null);
        ParentChanged?.Invoke();
    }

    /// <summary>Gives this object a component; <see cref="Add"/> would put the component's own object below this one.</summary>
    public T Attach<T>(T component) where T : Component
    {
        if (component.IsPlaced)
            throw new InvalidOperationException($"{component} already has an object.");
        component.PlaceOn(this);
        _components.Add(component);
        ComponentAdded(component);
        if (Scene != null)
        {
            Scene.Inject(component);
            component.Refresh();
        }
        return component;
    }

    /// <summary>Removes a component for good.</summary>
    public void Remove(Component component)
    {
        if (!_components.Contains(component))
            return;
        component.Destroy(Scene?.Runtime);
        _components.Remove(component);
        _changes++;
        ComponentSwitched(component);
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in _components)
            if (component is T found)
                return found;
        return null;
    }

    public bool TryGet<T>([NotNullWhen(true)] out T? component) where T : class => (component = Get<T>()) != null;

    /// <summary>The component of this type on this object; it is added if there is none.</summary>
    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Attach(new T());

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
        List<T> found = [];
        Collect(this);
        return found;

        void Collect(SceneObject thing)
        {
            foreach (var component in thing._components)
                if (component is T wanted)
                    found.Add(wanted);
            foreach (var child in thing._children)
                Collect(child);
        }
    }

    /// <summary>The first object of this name here or below, depth first, hidden ones too.</summary>
    public SceneObject? Find(string name)
    {
        if (Name == name)
            return this;
        foreach (var child in _children)
            if (child.Find(name) is { } found)
                return found;
        return null;
    }

    /// <summary>Whether the other object is this one or lies below it.</summary>
    public bool Contains(SceneObject? other)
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
        DestroyAll((Scene ?? LastScene)?.Runtime);
        Remove();
    }

    void DestroyAll(Runtime? runtime)
    {
        IsDestroyed = true;
        foreach (var component in _components.ToArray())
            component.Destroy(runtime);
        // A borrowed widget may go home while its borrower ends, so the list can shrink on the way.
        foreach (var child in _children.ToArray())
            if (child.Parent == this)
                child.DestroyAll(runtime);
    }

    void Detach()
    {
        if (Parent != null)
        {
            Parent._children.Remove(this);
            Parent.ChildrenChanged();
            Parent = null;
        }
        else
        {
            Scene?.RemoveRoot(this);
        }
        _driven = Driven.None;
    }

    /// <summary>Makes this and everything below it part of a scene, or of none.</summary>
    internal void Join(Scene? scene)
    {
        if (scene == null)
        {
            if (Scene != null)
                Refresh(false);
            // Somebody who heard of it may have given it another place already.
            if ((Parent?.Scene ?? Scene) is { } now && (Parent != null || now.IndexOfRoot(this) >= 0))
                return;
            SetScene(null);
            return;
        }
        if (Scene != scene)
        {
            SetScene(scene);
            InjectAll(scene);
        }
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
        var appeared = active && !IsActiveInScene;
        IsActiveInScene = active;
        if (appeared)
            Appeared();
        // Each of these may change the tree. Then it starts again, which does nothing to those that are as they should be.
        var changes = _changes;
        for (var i = 0; i < _components.Count && IsActiveInScene == active; i++)
        {
            _components[i].Refresh();
            if (changes != _changes)
                (changes, i) = (_changes, -1);
        }
        for (var i = 0; i < _children.Count && IsActiveInScene == active; i++)
        {
            _children[i].Refresh(active);
            if (changes != _changes)
                (changes, i) = (_changes, -1);
        }
    }

    public override string ToString() => Path;
}
