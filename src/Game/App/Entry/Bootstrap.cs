using Fieldmark.Engine;
using Fieldmark.Game.Navigation;

namespace Fieldmark.Game.App.Entry;

/// <summary>Keeps the splash on the stage for its time, then opens the first screen.</summary>
public sealed class Bootstrap : Component
{
    INavigationService _navigationService = null!;

    public double SplashTimeSeconds { get; init; } = 3;

    void Initialise(INavigationService navigationService) => _navigationService = navigationService;

    protected override async void Start()
    {
        await Runtime.Frames.Delay(SplashTimeSeconds, Destroyed);
        Object.Active = false;
        _navigationService.PushState("/init");
    }
}
