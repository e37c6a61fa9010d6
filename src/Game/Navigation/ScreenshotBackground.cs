using Fieldmark.Engine;

namespace Fieldmark.Game.Navigation;

/// <summary>Shows the screen under a popup blurred and dark.</summary>
public sealed class ScreenshotBackground : Component
{
    public void Show() => Object.Active = true;

    public void Hide() => Object.Active = false;
}
