namespace Fieldmark.Client.Navigation;

/// <summary>Makes the button that it lies on lead somewhere; without an address, it closes what it is a part of.</summary>
public sealed class NavigationButton(string? url = null) : Component
{
    INavigationService _navigationService = null!;
    ISceneNavigator _navigator = null!;

    void Initialise(INavigationService navigationService, ISceneNavigator navigator) =>
        (_navigationService, _navigator) = (navigationService, navigator);

    protected override void Awake() => Object.Get<Button>()!.Clicked += () =>
    {
        if (url == null)
            _navigator.Close(this);
        else if (_navigator.IsInFront(this))
            _navigationService.PushState(url);
    };
}

public static class NavigationButtonExtensions
{
    /// <summary>For a popup that is a scene: its cross goes back.</summary>
    public static Popup Closable(this Popup popup)
    {
        popup.CloseButton.And(new NavigationButton());
        return popup;
    }
}
