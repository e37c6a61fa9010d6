using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine;

/// <summary>Where the window hands in what the player does; the scenes are told in the next frame.</summary>
public sealed class Input
{
    enum Kind { Move, Press, Release, Leave, Scroll, Key, Text }

    readonly record struct Raw(Kind Kind, int Pointer, SKPoint Pixels, Vector2 Scroll, string Name, bool Down, bool Repeated);

    readonly Runtime _runtime;
    readonly Dictionary<int, PointerData> _pointers = [];
    readonly HashSet<string> _down = [], _pressed = [];
    readonly DoubleClick _doubleClick;
    List<Raw> _arrived = [], _current = [];
    SceneObject? _selected;

    internal Input(Runtime runtime)
    {
        _runtime = runtime;
        _doubleClick = new DoubleClick(place => PointerModule.FindPressed(FindAt(place)));
    }

    /// <summary>What turns presses and moves into clicks and drags. A game can put in its own.</summary>
    public PointerModule Module { get; set; } = new();

    /// <summary>Where the pointer was last seen, in units of the stage.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>Number of fingers or buttons that are down.</summary>
    public int Touches { get; private set; }

    /// <summary>Whether a finger or button went down in this frame, wherever.</summary>
    public bool WasTouched { get; private set; }

    /// <summary>Whether the wheel was turned in this frame, wherever.</summary>
    public bool WasScrolled { get; private set; }

    /// <summary>What the player chose last by pressing it: a widget that can be selected, or none after a press on anything else.</summary>
    public SceneObject? Selected
    {
        get => _selected is { IsDestroyed: true } ? null : _selected;
        set
        {
            var before = Selected;
            _selected = value;
            if (before != value && before?.Get<ITextTarget>() is { } target)
                _runtime.Guard(target.OnTurnedFrom);
        }
    }

    /// <summary>What typed text goes to, so that the window can show a keyboard or the window of an input method.</summary>
    public ITextTarget? TextFocus => Selected?.Get<ITextTarget>() is { WantsText: true } target ? target : null;

    /// <summary>A finger or the mouse, in pixels of the window. The mouse is pointer 0.</summary>
    public void Move(int pointer, SKPoint pixels)
    {
        // Only the last of several moves in a row matters.
        if (_arrived.Count > 0 && _arrived[^1] is { Kind: Kind.Move } last && last.Pointer == pointer)
            _arrived.RemoveAt(_arrived.Count - 1);
        _arrived.Add(new Raw(Kind.Move, pointer, pixels, default, "", false, false));
    }

    public void Press(int pointer, SKPoint pixels) => _arrived.Add(new Raw(Kind.Press, pointer, pixels, default, "", true, false));

    public void Release(int pointer, SKPoint pixels) => _arrived.Add(new Raw(Kind.Release, pointer, pixels, default, "", false, false));

    /// <summary>The mouse left the window, or the finger was taken away by the system.</summary>
    public void Leave(int pointer) => _arrived.Add(new Raw(Kind.Leave, pointer, default, default, "", false, false));

    /// <summary>Turns of the wheel, or fingers on a touch pad. Up and right are positive.</summary>
    public void Scroll(SKPoint pixels, float x, float y) =>
        _arrived.Add(new Raw(Kind.Scroll, 0, pixels, new Vector2(x, y), "", false, false));

    /// <summary>A key by its name, such as "Escape" or "F12".</summary>
    public void Key(string name, bool down, bool repeated = false) =>
        _arrived.Add(new Raw(Kind.Key, 0, default, default, name, down, repeated));

    /// <summary>Text typed into whatever has the focus.</summary>
    public void Text(string text) => _arrived.Add(new Raw(Kind.Text, 0, default, default, text, false, false));

    /// <summary>Whether this key went down in this frame.</summary>
    public bool WasPressed(string key) => _pressed.Contains(key);

    public bool IsDown(string key) => _down.Contains(key);

    /// <summary>What a pointer at this place of the stage would meet; nothing beside the stage, where nothing can be seen.</summary>
    public SceneObject? FindAt(Vector2 point)
    {
        if (point is not { X: >= 0 and <= Stage.Width, Y: >= 0 and <= Stage.Height })
            return null;
        for (var i = _runtime.Scenes.Count - 1; i >= 0; i--)
        {
            var roots = _runtime.Scenes[i].Roots;
            for (var j = roots.Count - 1; j >= 0; j--)
                if (Find(roots[j], Matrix4x4.Identity, point) is { } found)
                    return found;
        }
        return null;
    }

    internal void Run()
    {
        if (_pressed.Count > 0)
            _pressed.Clear();
        WasTouched = WasScrolled = false;
        // It would keep its whole screen in memory.
        if (_selected is { IsDestroyed: true })
            _selected = null;
        _doubleClick.Watch(_runtime.Time.UnscaledNow);
        if (_arrived.Count > 0)
        {
            (_arrived, _current) = (_current, _arrived);
            foreach (var raw in _current)
                Take(raw);
            _current.Clear();
        }
        // Things may have come or gone under a pointer that rests.
        foreach (var pointer in _pointers.Values)
            if (pointer.IsPresent)
                Module.Hover(pointer, FindAt(pointer.Position));
    }

    void Take(in Raw raw)
    {
        switch (raw.Kind)
        {
            case Kind.Key when raw.Down:
                // Whoever types leaves the field with this key, not the screen.
                if ((_down.Add(raw.Name) || !raw.Repeated) && !(raw.Name == "Escape" && TextFocus != null))
                    _pressed.Add(raw.Name);
                if (Selected?.Get<ITextTarget>() is { } target)
                {
                    var key = raw.Name;
                    _runtime.Guard(() => target.OnKey(key));
                }
                break;
            case Kind.Key:
                _down.Remove(raw.Name);
                break;
            case Kind.Text:
                if (TextFocus is { } focus)
                {
                    var text = raw.Name;
                    _runtime.Guard(() => focus.OnText(text));
                }
                break;
            case Kind.Leave:
                if (_pointers.TryGetValue(raw.Pointer, out var leaving))
                {
                    if (leaving.IsDown)
                        Touches--;
                    Module.Leave(leaving);
                }
                break;
            default:
                TakePointer(raw);
                break;
        }
    }

    void TakePointer(in Raw raw)
    {
        var pointer = Find(raw.Pointer);
        if (pointer == null)
            return;
        var at = _runtime.Stage.FromWindow(raw.Pixels);
        var position = new Vector2(at.X, at.Y);
        pointer.Delta = pointer.IsPresent ? position - pointer.Position : default;
        pointer.Position = Position = position;
        pointer.IsPresent = true;
        _doubleClick.Move(position);
        Module.Hover(pointer, FindAt(position));
        switch (raw.Kind)
        {
            case Kind.Move when pointer.IsDown:
                Module.Drag(pointer);
                break;
            case Kind.Press when !pointer.IsDown:
                Touches++;
                WasTouched = true;
                if (_doubleClick.IsAstray(position, _runtime.Time.UnscaledNow))
                {
                    PointerModule.PressNothing(pointer);
                    break;
                }
                Selected = pointer.Over?.GetInParents<ISelectable>() is Component { Object: var chosen } ? chosen : null;
                Module.Press(pointer);
                break;
            case Kind.Release when pointer.IsDown:
                Touches--;
                if (pointer.Delta != default)
                {
                    Module.Drag(pointer);
                    // Some targets come to life only once a drag has begun, which may be now.
                    Module.Hover(pointer, FindAt(position));
                }
                Module.Release(pointer);
                // A finger is gone once it is lifted; the mouse stays where it is.
                if (raw.Pointer != 0)
                {
                    Module.Leave(pointer);
                    _pointers.Remove(raw.Pointer);
                }
                break;
            case Kind.Scroll:
                WasScrolled = true;
                pointer.Scroll = raw.Scroll;
                Module.Scroll(pointer);
                pointer.Scroll = default;
                break;
        }
    }

    PointerData? Find(int id)
    {
        if (_pointers.TryGetValue(id, out var pointer))
            return pointer;
        // A second finger counts for nothing while the first one is down.
        if (Touches > 0)
            return null;
        return _pointers[id] = new PointerData();
    }

    static SceneObject? Find(SceneObject at, in Matrix4x4 parent, Vector2 point)
    {
        if (!at.IsActiveInScene)
            return null;
        at.GetMatrix(parent, out var matrix);
        if (!Projection.Unmap(matrix, point, out var local) || !at.Bounds.Contains(local.X, local.Y))
            return null;
        foreach (var effect in at.Effects)
            if (effect.IsLive && !effect.LetsThrough(local))
                return null;
        if (at.Perspective is { IsLive: true } perspective)
        {
            var world = perspective.Matrix * matrix;
            var items = perspective.Sort();
            for (var i = items.Count - 1; i >= 0; i--)
                if (Find(items[i].Object, items[i].Frame * world, point) is { } found)
                    return found;
        }
        else
        {
            var children = at.ChildList;
            for (var i = children.Count - 1; i >= 0; i--)
                if (Find(children[i], matrix, point) is { } found)
                    return found;
        }
        return at.IsTarget && HitArea.Contains(at, local) ? at : null;
    }
}
