namespace Fieldmark.Client.Navigation;

/// <summary>A component that fills its scene when the player comes to it. The navigator finds all of them in the scene.</summary>
public interface ILocationLoader
{
    /// <summary>Starts to load for this location; the screen is ready when all loaders of the scene have ended.</summary>
    Task NavigateTo(Uri url, Parameters? parameters);

    void OnLoaded(Uri url, Parameters? parameters);

    void OnFocusGained();

    void OnFocusLost();

    /// <summary>Some loader of the scene has failed.</summary>
    void OnError(Exception ex);
}
