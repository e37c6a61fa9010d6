using Fieldmark.Client.Core.Data;

namespace Fieldmark.Client.LiveAssets;

/// <summary>The live files that shipped with the game. They are used as long as the server has nothing newer.</summary>
public sealed class WebRequestAssetCache(PersistentStore store) : AssetCache(Path.Join(store.InternalStreamingAssets, "LiveAssets"))
{
    FileManifest _manifest = new();

    protected override FileManifest Manifest => _manifest;

    void Initialise(IFileIo fileIo)
    {
        try
        {
            _manifest = fileIo.LoadAtOnce<FileManifest>(GetFilepath(ManifestFileName)) ?? _manifest;
        }
        catch (Exception)
        {
            // It has been logged, and everything comes from the server.
        }
    }
}
