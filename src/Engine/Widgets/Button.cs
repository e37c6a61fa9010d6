using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Widgets;

/// <summary>Does something when it is pressed and let go.</summary>
public sealed class Button : Widget, IPointerClick
{
    public event Action? Clicked;

    public void OnClick(PointerData pointer) => Click();

    /// <summary>As if the player had pressed it. A button that is off does nothing.</summary>
    public void Click()
    {
        if (CanBeUsed)
            Clicked?.Invoke();
    }
}
