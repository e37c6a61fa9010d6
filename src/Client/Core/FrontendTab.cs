namespace Fieldmark.Client.Core;

/// <summary>The pages of the home screen.</summary>
public enum FrontendTab
{
    Store = 0,
    Cards = 1,
    Home = 2,
    Trading = 3,
}
