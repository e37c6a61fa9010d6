/*
 * Keeps three flags, interactable, hovered and pressed, and raises StateChanged with the state
 * worked out from them. Pointer calls go through Set, which ignores a flag that stays the same.
 * The Interactable setter and OnDisable write the flags directly and then call Tell. Listeners may
 * hear the same state twice, as when the pointer leaves a widget that is still pressed.
 */
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Widgets;

/// <summary>What a widget looks like at the moment.</summary>
public enum WidgetState
{
    Normal,
    Hovered,
    Pressed,
    Off,
}

/// <summary>Something the player can use. It knows how it stands; its look listens.</summary>
public abstract class Widget : Component, ISelectable, IPointerEnter, IPointerExit, IPointerPress, IPointerRelease
{
    bool _interactable = true, _hovered, _pressed;

    public bool Interactable
    {
        get => _interactable;
        set
        {
            if (_interactable == value)
                return;
            _interactable = value;
            // Otherwise a widget switched on again would still look pressed.
            if (!value)
                _pressed = false;
            Tell();
        }
    }

    /// <summary>Switched on here and in every layer above.</summary>
    public bool CanBeUsed
    {
        get
        {
            if (!_interactable || !IsLive)
                return false;
            // Starts at the widget's own object. One enabled layer with Interactable off is enough
            // to block it; a disabled layer doesn't count.
            for (var at = Object; at != null; at = at.Parent)
                if (at.Get<Layer>() is { Enabled: true, Interactable: false })
                    return false;
            return true;
        }
    }

    /// <summary>
    /// Off hides pressed, and pressed hides hovered. Hovering is still tracked while off, so
    /// switching on under the pointer gives Hovered.
    /// </summary>
    public WidgetState State =>
        !_interactable ? WidgetState.Off : _pressed ? WidgetState.Pressed : _hovered ? WidgetState.Hovered : WidgetState.Normal;

    public event Action<WidgetState>? StateChanged;

    public virtual void OnEnter(PointerData pointer) => Set(ref _hovered, true);

    public virtual void OnExit(PointerData pointer) => Set(ref _hovered, false);

    public virtual void OnPress(PointerData pointer) => Set(ref _pressed, CanBeUsed);

    public virtual void OnRelease(PointerData pointer) => Set(ref _pressed, false);

    protected override void OnDisable()
    {
        if (!_hovered && !_pressed)
            return;
        // Both are cleared before the single Tell, so listeners never see a state in between.
        _hovered = _pressed = false;
        Tell();
    }

    void Set(ref bool field, bool value)
    {
        if (field == value)
            return;
        field = value;
        Tell();
    }

    void Tell() => StateChanged?.Invoke(State);
}
