namespace Fieldmark.Game.Navigation;

/// <summary>Row of the route table: addresses that fit the pattern lead to the scene.</summary>
public sealed record SceneRouteInfo(string Url, string Scene)
{
    public NavigationPath NavigationPath { get; } = new(Url);
}
