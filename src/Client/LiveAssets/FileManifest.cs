namespace Fieldmark.Client.LiveAssets;

/// <summary>What a cache holds.</summary>
public sealed record FileManifest
{
    /// <summary>By name, with slashes between folders.</summary>
    public Dictionary<string, FileManifestEntry> FileEntries { get; init; } = [];
}

/// <summary>One file in a cache, as it was when it was put there. Whether an entry has a checksum or not, it counts.</summary>
public sealed record FileManifestEntry(string? Etag, long Size, DateTimeOffset DateModified, string? Sum = null);
