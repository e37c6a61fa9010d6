using Newtonsoft.Json;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Every file that the server offers, by name.</summary>
public sealed record AssetList([property: JsonProperty("FileEntries"), JsonRequired] Dictionary<string, AssetEntry> Files);

/// <summary>One file on the server.</summary>
/// <param name="ETag">Which version it is, exactly as the server will say when it sends the file.</param>
/// <param name="Required">The game can't start without it.</param>
/// <param name="Size">In bytes; an estimate is enough.</param>
public readonly record struct AssetEntry(
    [property: JsonProperty("Etag")] string? ETag, [property: JsonProperty("Required")] bool Required,
    [property: JsonProperty("size")] int Size);
