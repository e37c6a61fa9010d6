namespace Fieldmark.Client.LiveAssets;

/// <summary>What a cache holds.</summary>
public sealed record FileManifest
{
    /// <summary>By name, with slashes between folders.</summary>
    public Dictionary<string, FileManifestEntry> FileEntries { get; init; } = [];

    /// <summary>
    /// What the server called required when it was last heard of. With all of it here, the game can start without the server.
    /// </summary>
    public string[]? Required { get; set; }
}

/// <summary>One file in a cache, as it was when it was put there.</summary>
public sealed record FileManifestEntry(string? Etag, long Size, DateTimeOffset DateModified, string? Sum = null);
