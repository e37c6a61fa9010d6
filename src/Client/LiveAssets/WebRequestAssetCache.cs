using Fieldmark.Client.Core.Data;

namespace Fieldmark.Client.LiveAssets;

/// <summary>The live files that shipped with the game. They are used as long as the server has nothing newer.</summary>
public sealed class WebRequestAssetCache(PersistentStore store) : AssetCache(Path.Join(store.InternalStreamingAssets, "LiveAssets"))
{
    FileManifest _manifest = new();
    IJSONService _jsonService = null!;
    IGameLogger _logger = null!;

    protected override FileManifest Manifest => _manifest;

    void Initialise(IJSONService jsonService, IGameLogger logger) => (_jsonService, _logger) = (jsonService, logger);

    public override void Initialise()
    {
        try
        {
            _manifest = _jsonService.Deserialise<FileManifest>(File.ReadAllBytes(GetFilepath(ManifestFileName))) ?? new();
        }
        catch (Exception e)
        {
            // Everything comes from the server then.
            _manifest = new();
            _logger.Info($"Failed to load package cache manifest. Error: {e.Message}");
        }
    }
}
