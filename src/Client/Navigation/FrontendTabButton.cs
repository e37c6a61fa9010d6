using Fieldmark.Client.Core;

namespace Fieldmark.Client.Navigation;

/// <summary>Makes the button that it lies on lead to a page of the home screen.</summary>
public sealed class FrontendTabButton(FrontendTab tab = FrontendTab.Home) : Component
{
    INavigationService _navigationService = null!;

    void Initialise(INavigationService navigationService) => _navigationService = navigationService;

    protected override void Awake() =>
        Object.Get<Button>()!.Clicked += () => _navigationService.PushState("/frontend", new Parameters { { "FrontendTab", tab } });
}
