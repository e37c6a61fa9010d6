/*
 * Answers a press on its object with a sound and a tooltip, and notes when that tooltip is due to
 * go; Update compares the noted time with the clock, and disabling the component clears the
 * tooltip early.
 */
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Client.Ui.Configured;

/// <summary>Lies over a control while that is locked, and answers a press by saying what opens it.</summary>
public sealed class LockedHint(LocalizedString text) : Component, IPointerPress
{
    const double Seconds = 2.5;

    ITooltipService? _tooltips;
    TooltipHandle? _shown;
    double _end;

    public static LockedHint UntilAcademy() => new("academy.locked");

    public void OnPress(PointerData pointer)
    {
        this.PostSound("NOT_ALLOWED");
        _shown = _tooltips?.CreateTooltip(text).WithTarget(Object).Show();
        _end = Runtime.Time.Now + Seconds;
    }

    void Initialise(ITooltipService? tooltips) => _tooltips = tooltips;

    protected override void Update()
    {
        if (_shown != null && Runtime.Time.Now > _end)
            Clear();
    }

    protected override void OnDisable() => Clear();

    void Clear()
    {
        _shown?.Clear();
        // Null means that nothing is shown, so Update passes by.
        _shown = null;
    }
}
