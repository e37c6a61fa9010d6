namespace Fieldmark.Client.Core.Data;

/// <summary>Where the game's files lie on this device.</summary>
/// <param name="InternalStorage">The folder of everything that is saved; only this user's.</param>
/// <param name="InternalStreamingAssets">The folder of everything that came with the game; never written to.</param>
public sealed record PersistentStore(string InternalStorage, string InternalStreamingAssets);
