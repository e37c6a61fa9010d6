using Fieldmark.Client.Core;

namespace Fieldmark.Client.Navigation;

/// <summary>Makes the button that it lies on lead to a page of the home screen.</summary>
public sealed class FrontendTabButton(FrontendTab tab = FrontendTab.Home) : Component
{
    INavigationService _navigationService = null!;
    ISceneNavigator _navigator = null!;

    void Initialise(INavigationService navigationService, ISceneNavigator navigator) =>
        (_navigationService, _navigator) = (navigationService, navigator);

    protected override void Awake() => Object.Get<Button>()!.Clicked += () =>
    {
        if (_navigator.IsInFront(this))
            _navigationService.PushState("/frontend", new Parameters { { "FrontendTab", tab } });
    };
}
