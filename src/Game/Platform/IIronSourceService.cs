namespace Fieldmark.Game.Platform;

/// <summary>Adverts that players watch for a reward.</summary>
public interface IIronSourceService
{
    void Initialise(IronSourceConfiguration config, string userId);
}

/// <param name="AppId">Names the game to whoever supplies the adverts.</param>
public readonly record struct IronSourceConfiguration(string AppId, bool DebugAdapters, bool EnableIntegrationHelper);
