using System.Reactive.Linq;
using Fieldmark.Art;

namespace Fieldmark.Game.LiveAssets;

/// <summary>Finds live assets by what they show, and shares each between all who use it.</summary>
public sealed class AssetLoaderService : IBaseAssetLoaderService<AssetType>, IDisposable
{
    AssetLoadRequestContainer<SKImage> _textureRequests = null!;
    AssetLoadRequestContainer<Mesh> _meshRequests = null!;
    AssetLoadRequestContainer<string> _textAssetRequests = null!;

    void Initialise(IAssetDownloadService assetDownloadService, IGameLogger logger, Runtime runtime)
    {
        _textureRequests = new(runtime, logger, assetDownloadService, TextureDecoder.Load, texture => texture.Dispose(), maxLoadOperations: 4);
        _meshRequests = new(runtime, logger, assetDownloadService, path => ObjImporter.Import(File.ReadAllText(path), flipX: true));
        _textAssetRequests = new(runtime, logger, assetDownloadService, File.ReadAllText);
    }

    public void Dispose()
    {
        _textureRequests.Dispose();
        _meshRequests.Dispose();
        _textAssetRequests.Dispose();
    }

    public IObservable<Sprite> GetSprite(string assetID, AssetType type) => GetTexture(assetID, type).Select(texture => new Sprite(texture));

    public IObservable<SKImage> GetTexture(string assetID, AssetType type) => _textureRequests.LoadAsset(GetFilename(assetID, type));

    public IObservable<Mesh> GetMesh(string assetID, AssetType type) => _meshRequests.LoadAsset(GetFilename(assetID, type));

    public IObservable<string?> GetTextAsset(string assetID, AssetType type) => _textAssetRequests.LoadAsset(GetFilename(assetID, type));

    static string GetFilename(string assetID, AssetType type) => type == AssetType.DataFile ? assetID : LivePictures.Format(Enum.Parse<PictureKind>($"{type}")).Name(assetID);
}
