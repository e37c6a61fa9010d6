namespace Fieldmark.Client.Navigation;

/// <summary>Gives the address that the first one is resolved against.</summary>
public interface INavigationCustomScheme
{
    string GetBaseUrl();
}

/// <summary>The game's own scheme. Routes look only at what comes after it.</summary>
public sealed class NavigationCustomScheme : INavigationCustomScheme
{
    public string GetBaseUrl() => "fieldmark://game/";
}
