namespace Fieldmark.Client.Network;

/// <summary>Knows which of the configured backends the player is on.</summary>
public interface IClusterProvider
{
    /// <summary>Its name; null until one was chosen, and nothing until the saved data has been loaded.</summary>
    IObservable<string?> GetCluster();

    void SetCluster(string? cluster);
}
