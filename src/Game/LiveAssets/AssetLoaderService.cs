/*
 * Turns an asset's ID and type into a filename and asks one of three request containers for it,
 * for pictures, meshes or text. Each container is given the download service and a function that
 * makes the asset from a path. Initialise creates the containers, so it has to run before any
 * request and before Dispose.
 */
using System.Reactive.Linq;
using Fieldmark.Art;

namespace Fieldmark.Game.LiveAssets;

/// <summary>Finds live assets by what they show, and shares each between all who use it.</summary>
public sealed class AssetLoaderService : IBaseAssetLoaderService<AssetType>, IDisposable
{
    AssetLoadRequestContainer<SKImage> _textureRequests = null!;
    AssetLoadRequestContainer<Mesh> _meshRequests = null!;
    AssetLoadRequestContainer<string> _textAssetRequests = null!;

    /// <summary>
    /// Changed only through Interlocked, so that loads and unloads on different threads lose no
    /// update.
    /// </summary>
    long _pictureBytes;

    /// <summary>Memory that the pixels of all live pictures take.</summary>
    public long PictureBytes => Interlocked.Read(ref _pictureBytes);

    void Initialise(IAssetDownloadService assetDownloadService, IGameLogger logger, Runtime runtime)
    {
        _textureRequests = new(runtime, logger, assetDownloadService, LoadTexture, UnloadTexture, maxLoadOperations: 4);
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

    SKImage LoadTexture(string path)
    {
        var texture = TextureDecoder.Load(path);
        Interlocked.Add(ref _pictureBytes, texture.Info.BytesSize64);
        return texture;
    }

    void UnloadTexture(SKImage texture)
    {
        // The size is read before Dispose and has to equal what LoadTexture added, or the total
        // drifts.
        Interlocked.Add(ref _pictureBytes, -texture.Info.BytesSize64);
        texture.Dispose();
    }

    /// <summary>
    /// A data file's ID is already its filename; any other type's name must also be a PictureKind,
    /// or Enum.Parse throws.
    /// </summary>
    static string GetFilename(string assetID, AssetType type) => type == AssetType.DataFile ? assetID : LivePictures.Format(Enum.Parse<PictureKind>($"{type}")).Name(assetID);
}
