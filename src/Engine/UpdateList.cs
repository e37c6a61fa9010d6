using System.Reflection;

namespace Fieldmark.Engine;

/// <summary>Calls start, update and late update of the live components that have them.</summary>
sealed class UpdateList(Runtime runtime)
{
    [Flags]
    enum Events { None = 0, Start = 1, Update = 2, LateUpdate = 4 }

    static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, Events> Known = new();

    readonly Calls _starts = new(), _updates = new(), _lateUpdates = new();

    public void Add(Component component)
    {
        var events = Known.GetOrAdd(component.GetType(), static type =>
            (Overrides(type, "Start") ? Events.Start : 0) |
            (Overrides(type, "Update") ? Events.Update : 0) |
            (Overrides(type, "LateUpdate") ? Events.LateUpdate : 0));
        if ((events & Events.Start) != 0 && !component.HasStarted)
            _starts.Add(component);
        if ((events & Events.Update) != 0)
            _updates.Add(component);
        if ((events & Events.LateUpdate) != 0)
            _lateUpdates.Add(component);
    }

    public void Remove(Component component)
    {
        _starts.Remove(component);
        _updates.Remove(component);
        _lateUpdates.Remove(component);
    }

    /// <summary>Starts whatever has come alive, and what that brings to life in turn.</summary>
    public void Start() => _starts.Run(runtime, static c => { c.HasStarted = true; c.CallStart(); }, once: true);

    public void Update() => _updates.Run(runtime, static c => c.CallUpdate());

    public void LateUpdate() => _lateUpdates.Run(runtime, static c => c.CallLateUpdate());

    static bool Overrides(Type type, string method) =>
        type.GetMethod(
            method, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public,
            Type.EmptyTypes)!.DeclaringType != typeof(Component);

    /// <summary>A list that may change while it is run: removed entries leave a gap that is closed afterwards.</summary>
    sealed class Calls
    {
        readonly List<Component?> _list = [];
        readonly Dictionary<Component, int> _places = [];
        bool _gaps;

        public void Add(Component component)
        {
            if (_places.TryAdd(component, _list.Count))
                _list.Add(component);
        }

        public void Remove(Component component)
        {
            if (!_places.Remove(component, out var place))
                return;
            _list[place] = null;
            _gaps = true;
        }

        public void Run(Runtime runtime, Action<Component> call, bool once = false)
        {
            // What comes alive on the way is started first, so its turn is the next phase.
            var count = _list.Count;
            for (var i = 0; i < (once ? _list.Count : count); i++)
            {
                if (_list[i] is not { } component)
                    continue;
                if (once)
                    Remove(component);
                runtime.Guard(component, call);
            }
            if (!_gaps)
                return;
            _gaps = false;
            _list.RemoveAll(static c => c == null);
            for (var i = 0; i < _list.Count; i++)
                _places[_list[i]!] = i;
        }
    }
}
