/*
 * Finds the scene for an address by trying the fixed routes in their given order, then the added
 * ones in order of adding. An added route therefore can't take over an address that a fixed one
 * already fits. Both lookups walk the same sequence, so the popup answer belongs to the row that
 * the scene came from.
 */
namespace Fieldmark.Client.Navigation;

/// <summary>The route table: the first route that fits wins, and what fits none leads to the fallback scene.</summary>
public sealed class SceneRouteMapping(IEnumerable<SceneRouteInfo> routes) : ISceneSelector
{
    public const string FallBackScene = "Fallback";

    readonly SceneRouteInfo[] _routes = [.. routes];
    readonly List<SceneRouteInfo> _additional = [];

    public SceneRouteInfo GetRouteInfoForURL(Uri url, out Parameters? parameters, IGameLogger logger)
    {
        foreach (var route in _routes.Concat(_additional))
            if (route.NavigationPath.Match(url, out parameters, logger))
                return route;
        logger.ErrorFormat("Scene {0} missing, using fallback {1}", url.AbsolutePath, FallBackScene);
        // A failed match may have left something here, and an empty table sets nothing.
        parameters = null;
        return new SceneRouteInfo("", FallBackScene);
    }

    public bool IsPopup(Uri url) =>
        _routes.Concat(_additional).FirstOrDefault(route => route.NavigationPath.Match(url, out _))?.IsPopup == true;

    public void AddRoute(string url, string scene) => _additional.Add(new SceneRouteInfo(url, scene));

    public void RemoveRoute(string url, string scene)
    {
        // One call removes one row, the earliest added, so a route added twice needs two removals;
        // fixed routes stay.
        if (_additional.FindIndex(route => route.Url == url && route.Scene == scene) is >= 0 and var index)
            _additional.RemoveAt(index);
    }
}
