namespace Fieldmark.Client.Navigation;

/// <summary>Makes the button that it lies on lead somewhere; without an address, back.</summary>
public sealed class NavigationButton(string? url = null, bool popup = false) : Component
{
    INavigationService _navigationService = null!;

    void Initialise(INavigationService navigationService) => _navigationService = navigationService;

    protected override void Awake() => Object.Get<Button>()!.Clicked += () =>
    {
        if (url == null)
            _navigationService.Back();
        else
            _navigationService.PushState(url, popup ? new Parameters { { "Dialog", true } } : null);
    };
}
