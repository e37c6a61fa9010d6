namespace Fieldmark.Client.Navigation;

/// <summary>Finds the scene for an address.</summary>
public interface ISceneSelector
{
    SceneRouteInfo GetRouteInfoForURL(Uri url, out Parameters? parameters, IGameLogger logger);

    /// <summary>Whether the scene lies over another one, unless whoever opens it says otherwise.</summary>
    bool IsPopup(Uri url);

    void AddRoute(string url, string scene);

    /// <summary>Removes a route that was added while the game runs; the others stay.</summary>
    void RemoveRoute(string url, string scene);
}
