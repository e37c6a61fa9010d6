using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.App.Entry;

/// <summary>Keeps the splash on the stage until its time has passed and the texts are there, then opens the first screen.</summary>
public sealed class Bootstrap(string firstUrl, GameOptions options) : Component
{
    INavigationService _navigationService = null!;
    ISceneNavigator _navigator = null!;

    void Initialise(INavigationService navigationService, ISceneNavigator navigator) =>
        (_navigationService, _navigator) = (navigationService, navigator);

    protected override async void Start()
    {
        try
        {
            var texts = Runtime.Texts.Initialise();
            await Runtime.Frames.Delay(options.SplashTimeSeconds, Destroyed);
            await texts;
            await options.Ready;
        }
        catch (OperationCanceledException) when (IsDestroyed)
        {
            return;
        }
        catch (Exception e)
        {
            // A game that can't say a word is no use to anybody.
            if (e is DamagedContentException)
                Runtime.Log.Error(e.Message);
            else
                Runtime.Log.Exception(e);
            Runtime.Quit();
            return;
        }
        // The splash stands before everything already.
        _navigationService.PushState(firstUrl, new Parameters { { "ShowLoadingScreen", false } });
        // The start screen shows the same picture, so the player sees no change.
        await _navigator.IsBusy.FirstAsync(isBusy => !isBusy);
        if (!IsDestroyed)
            Object.Destroy();
    }
}
