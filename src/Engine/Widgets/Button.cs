using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Widgets;

/// <summary>Does something when it is pressed and let go.</summary>
public sealed class Button : Widget, IPointerClick
{
    public event Action? Clicked;

    /// <summary>Raised before that, while the button is certainly still there.</summary>
    public event Action? Clicking;

    public void OnClick(PointerData pointer) => Click();

    /// <summary>As if the player had pressed it. A button that is off does nothing.</summary>
    public void Click()
    {
        if (!CanBeUsed)
            return;
        Clicking?.Invoke();
        Clicked?.Invoke();
    }
}
