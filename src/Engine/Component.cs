using System.Diagnostics.CodeAnalysis;

namespace Fieldmark.Engine;

/// <summary>Behaviour of a scene object. It is injected, then woken, when its object joins a live scene.</summary>
public abstract class Component : ISceneItem
{
    bool _enabled = true;
    SceneObject? _object;
    CancellationTokenSource? _destroyed;

    /// <summary>The object this belongs to. A component that was placed on none gets one of its own when it is first asked.</summary>
    public SceneObject Object => _object ?? new SceneObject(GetType().Name).Attach(this)._object!;

    /// <summary>
    /// The running game. It is there as soon as the object has joined a live scene, and stays: an answer may find the screen that asked
    /// for it gone.
    /// </summary>
    public Runtime Runtime => (Object.Scene ?? Object.LastScene)?.Runtime
        ?? throw new InvalidOperationException($"{GetType().Name} has never been in a live scene.");

    /// <summary>Cancelled when this is destroyed: whatever waits on behalf of this component should carry it.</summary>
    public CancellationToken Destroyed
    {
        get
        {
            if (_destroyed == null)
            {
                _destroyed = new CancellationTokenSource();
                if (IsDestroyed)
                    _destroyed.Cancel();
            }
            return _destroyed.Token;
        }
    }

    public bool IsDestroyed { get; private set; }

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            if (_object == null)
                return;
            Refresh();
            _object.ComponentSwitched(this);
        }
    }

    /// <summary>Enabled on an object that is active in a live scene: the only state in which it is updated and drawn.</summary>
    public bool IsLive { get; private set; }

    internal bool IsPlaced => _object != null;
    internal bool IsInjected { get; set; }
    internal bool IsAwake { get; private set; }
    internal bool HasStarted { get; set; }

    [return: NotNullIfNotNull(nameof(component))]
    public static implicit operator SceneObject?(Component? component) => component?.Object;

    /// <summary>Called once, after injection, when the object first becomes active in a live scene.</summary>
    protected virtual void Awake() { }

    /// <summary>Called once, before the first update.</summary>
    protected virtual void Start() { }

    protected virtual void OnEnable() { }
    protected virtual void OnDisable() { }
    protected virtual void Update() { }
    protected virtual void LateUpdate() { }
    protected virtual void OnDestroy() { }

    internal void CallStart() => Start();
    internal void CallUpdate() => Update();
    internal void CallLateUpdate() => LateUpdate();

    internal void PlaceOn(SceneObject owner) => _object = owner;

    /// <summary>Brings the component to the state that its object and its own switch ask for.</summary>
    internal void Refresh()
    {
        var owner = _object!;
        if (!IsAwake && !IsDestroyed && owner is { Scene: not null, IsActiveInScene: true })
        {
            IsAwake = true;
            owner.Scene.Runtime.Guard(this, static c => c.Awake());
        }
        // Waking may have switched the object or this component off.
        var shouldLive = _enabled && !IsDestroyed && owner is { Scene: not null, IsActiveInScene: true };
        if (shouldLive == IsLive)
            return;
        IsLive = shouldLive;
        var runtime = Runtime;
        if (shouldLive)
        {
            runtime.Updates.Add(this);
            runtime.Guard(this, static c => c.OnEnable());
        }
        else
        {
            runtime.Updates.Remove(this);
            runtime.Guard(this, static c => c.OnDisable());
        }
    }

    internal void Destroy(Runtime? runtime)
    {
        if (IsDestroyed)
            return;
        IsDestroyed = true;
        if (IsLive)
            Refresh();
        if (runtime == null)
            return;
        // Whoever waits is told at once, and may fail.
        if (_destroyed != null)
            runtime.Guard(this, static c => c._destroyed!.Cancel());
        if (IsAwake)
            runtime.Guard(this, static c => c.OnDestroy());
    }

    public override string ToString() => _object == null ? GetType().Name : $"{_object.Path} ({GetType().Name})";
}
