using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Widgets;

/// <summary>Is on or off.</summary>
public sealed class Toggle : Widget, IPointerClick
{
    ToggleGroup? _group;
    bool _isOn;

    public bool IsOn
    {
        get => _isOn;
        set
        {
            if (_isOn == value || (!value && _group is { } group && !group.MayTurnOff(this)))
                return;
            Put(value);
            // The others of the group speak first, so that whoever listens to all of them hears of the new one last.
            if (value)
                _group?.TurnOffOthers(this, notify: true);
            Changed?.Invoke(value);
        }
    }

    public ToggleGroup? Group
    {
        get => _group;
        set
        {
            _group?.Toggles.Remove(this);
            _group = value;
            _group?.Toggles.Add(this);
        }
    }

    public event Action<bool>? Changed;

    /// <summary>For the look: told also when nobody else is.</summary>
    public event Action<bool>? Shown;

    /// <summary>Changes the state without telling anybody but the look.</summary>
    public void SetWithoutNotify(bool isOn)
    {
        if (_isOn == isOn)
            return;
        Put(isOn);
        if (isOn)
            _group?.TurnOffOthers(this, notify: false);
    }

    public void OnClick(PointerData pointer)
    {
        if (CanBeUsed)
            IsOn = !IsOn;
    }

    protected override void OnDestroy() => Group = null;

    internal void TurnOff(bool notify)
    {
        Put(false);
        if (notify)
            Changed?.Invoke(false);
    }

    void Put(bool isOn)
    {
        _isOn = isOn;
        Shown?.Invoke(isOn);
    }
}

/// <summary>Toggles of which at most one is on.</summary>
public sealed class ToggleGroup
{
    internal List<Toggle> Toggles { get; } = [];

    /// <summary>Whether the player may turn off the one that is on.</summary>
    public bool AllowsNone { get; init; }

    public Toggle? Active => Toggles.Find(static toggle => toggle.IsOn);

    internal bool MayTurnOff(Toggle toggle) => AllowsNone || Toggles.Exists(other => other != toggle && other.IsOn);

    internal void TurnOffOthers(Toggle active, bool notify)
    {
        foreach (var toggle in Toggles.ToArray())
            if (toggle != active && toggle.IsOn)
                toggle.TurnOff(notify);
    }
}
