namespace Fieldmark.Engine;

/// <summary>Behaviour of a scene object. It is injected, then woken, when its object joins a live scene.</summary>
public abstract class Component
{
    bool _enabled = true;

    /// <summary>The object this belongs to; set by <see cref="SceneObject.Add{T}"/>, before anything else is called.</summary>
    public SceneObject Object { get; internal set; } = null!;

    /// <summary>The running game. Only there once the object has joined a live scene.</summary>
    public Runtime Runtime => Object.Scene?.Runtime ?? throw new InvalidOperationException($"{GetType().Name} is not in a live scene.");

    /// <summary>Cancelled when this is destroyed: whatever waits on behalf of this component should carry it.</summary>
    public CancellationToken Destroyed => (_destroyed ??= IsDestroyed ? Cancelled() : new()).Token;

    CancellationTokenSource? _destroyed;

    public bool IsDestroyed { get; private set; }

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            Refresh();
        }
    }

    /// <summary>Enabled on an object that is active in a live scene: the only state in which it is updated.</summary>
    public bool IsLive { get; private set; }

    internal bool IsAwake { get; private set; }
    internal bool HasStarted { get; set; }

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

    /// <summary>Brings the component to the state that its object and its own switch ask for.</summary>
    internal void Refresh()
    {
        var scene = Object.Scene;
        var shouldLive = _enabled && !IsDestroyed && scene != null && Object.IsActiveInScene;
        if (scene != null && !IsAwake && !IsDestroyed && Object.IsActiveInScene)
        {
            IsAwake = true;
            scene.Runtime.Guard(this, static c => c.Awake());
            // Waking may have switched the object or this component off.
            shouldLive = _enabled && !IsDestroyed && Object.Scene != null && Object.IsActiveInScene;
        }
        if (shouldLive == IsLive)
            return;
        IsLive = shouldLive;
        var runtime = (scene ?? Object.LastScene)!.Runtime;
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
        _destroyed?.Cancel();
        if (IsAwake && runtime != null)
            runtime.Guard(this, static c => c.OnDestroy());
    }

    static CancellationTokenSource Cancelled()
    {
        var source = new CancellationTokenSource();
        source.Cancel();
        return source;
    }
}
