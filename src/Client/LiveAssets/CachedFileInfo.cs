namespace Fieldmark.Client.LiveAssets;

/// <summary>A copy on this device, and which version it is.</summary>
public sealed record CachedFileInfo(string FilePath, string? Etag);
