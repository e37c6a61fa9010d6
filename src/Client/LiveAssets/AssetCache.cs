using System.Diagnostics.CodeAnalysis;

namespace Fieldmark.Client.LiveAssets;

/// <summary>A folder with a list of the live files in it.</summary>
public abstract class AssetCache(string folder)
{
    public const string ManifestFileName = "Manifest.json";

    protected string Folder { get; } = Path.GetFullPath(folder);

    protected abstract FileManifest Manifest { get; }

    /// <summary>The file of this name, in this version if one is named.</summary>
    public bool TryFind(string filename, string? etag, [NotNullWhen(true)] out CachedFileInfo? file)
    {
        file = Manifest.FileEntries.TryGetValue(filename, out var entry) && (etag == null || entry.Etag == etag)
            ? new CachedFileInfo(GetFilepath(filename), entry.Etag, entry.Sum)
            : null;
        return file != null;
    }

    protected string GetFilepath(string filename) => Path.Join(Folder, filename);
}
