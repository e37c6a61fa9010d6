namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Whatever lies in a folder, in place of what the server has: for whoever draws pictures and wants to see them in the game. To use it, put
/// it before the other caches.
/// </summary>
public sealed class LocalAssetCache(string folder) : AssetCache(folder)
{
    IGameLogger _logger = null!;

    protected override FileManifest Manifest { get; } = new();

    void Initialise(IGameLogger logger) => _logger = logger;

    public override void Initialise()
    {
        _logger.Info("Creating local asset cache manifest");
        Directory.CreateDirectory(Folder);
        Manifest.FileEntries.Clear();
        foreach (var (filename, file) in FindFiles())
            Manifest.FileEntries.Add(filename, new FileManifestEntry($"{file.LastWriteTime:T}", file.Length, file.LastWriteTime));
    }

    public override bool IsOverride() => true;

    /// <summary>Its files have no versions.</summary>
    public override bool FileExists(string filename, string? etag) => base.FileExists(filename, null);
}
