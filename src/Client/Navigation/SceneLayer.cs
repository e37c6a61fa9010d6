namespace Fieldmark.Client.Navigation;

/// <summary>Which scenes lie over which.</summary>
public enum SceneLayer
{
    Screen,
    Backdrop,
    Popup,
    Overlay,

    /// <summary>What stays for the whole run: the loading screen, errors, the developer menu.</summary>
    Entry,
}
