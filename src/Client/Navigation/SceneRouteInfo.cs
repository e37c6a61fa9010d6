namespace Fieldmark.Client.Navigation;

/// <summary>Row of the route table: addresses that fit the pattern lead to the scene.</summary>
/// <param name="IsPopup">The scene lies over another one.</param>
public sealed record SceneRouteInfo(string Url, string Scene, bool IsPopup = false)
{
    public NavigationPath NavigationPath { get; } = new(Url);
}
