using System.Reactive.Linq;
using Fieldmark.Art;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Finds live assets by what they show, and shares each between all who use it.</summary>
public sealed class AssetLoaderService : IBaseAssetLoaderService<AssetType>, IDisposable
{
    static readonly PictureFormat?[] Formats =
        [.. Enum.GetNames<AssetType>().Select(name => LivePictures.Formats.FirstOrDefault(format => $"{format.Kind}" == name))];

    /// <summary>Pictures as they are, then copies of half and of a quarter of that size.</summary>
    AssetLoadRequestContainer<SKImage>[] _textureRequests = [];
    AssetLoadRequestContainer<Mesh> _meshRequests = null!;
    AssetLoadRequestContainer<string> _textAssetRequests = null!;

    long _pictureBytes;

    /// <summary>Memory that the pixels of all live pictures take.</summary>
    public long PictureBytes => Interlocked.Read(ref _pictureBytes);

    void Initialise(IAssetDownloadService assetDownloadService, IGameLogger logger, Runtime runtime)
    {
        _textureRequests = [.. Enumerable.Range(0, 3).Select(halvings => new AssetLoadRequestContainer<SKImage>(
            runtime, logger, assetDownloadService, path => LoadTexture(path, halvings), UnloadTexture, maxLoadOperations: 4))];
        _meshRequests = new(runtime, logger, assetDownloadService, path => ObjImporter.Import(File.ReadAllText(path), flipX: true));
        _textAssetRequests = new(runtime, logger, assetDownloadService, File.ReadAllText);
    }

    public void Dispose()
    {
        foreach (var requests in _textureRequests)
            requests.Dispose();
        _meshRequests.Dispose();
        _textAssetRequests.Dispose();
    }

    public IObservable<Sprite> GetSprite(string assetID, AssetType type) =>
        GetTexture(assetID, type).Select(texture => new Sprite(texture));

    public IObservable<SKImage> GetTexture(string assetID, AssetType type, float width = float.PositiveInfinity)
    {
        var (filename, requests) = (GetFilename(assetID, type), _textureRequests[GetHalvings(type, width)]);
        var wanted = requests.LoadAsset(filename);
        if (float.IsInfinity(width))
            return wanted;
        return Observable.Defer(() => !requests.Has(filename) && Array.Find(_textureRequests, other => other.Has(filename)) is { } standIn
            ? wanted.Publish(arrived => standIn.LoadAsset(filename).TakeUntil(arrived).Merge(arrived))
            : wanted);
    }

    public IObservable<Mesh> GetMesh(string assetID, AssetType type) => _meshRequests.LoadAsset(GetFilename(assetID, type));

    public IObservable<string?> GetTextAsset(string assetID, AssetType type) => _textAssetRequests.LoadAsset(GetFilename(assetID, type));

    /// <summary>How often a picture can be halved and still be at least as wide as it is shown.</summary>
    public static int GetHalvings(AssetType type, float width) => (FormatOf(type).Width / width) switch { >= 4 => 2, >= 2 => 1, _ => 0 };

    /// <summary>How large the pictures of a type are, and how their files are named.</summary>
    public static PictureFormat FormatOf(AssetType type) =>
        Formats[(int)type] ?? throw new ArgumentOutOfRangeException(nameof(type), type, "There are no pictures of this type.");

    SKImage LoadTexture(string path, int halvings)
    {
        var texture = TextureDecoder.Load(path, halvings);
        Interlocked.Add(ref _pictureBytes, texture.Info.BytesSize64);
        return texture;
    }

    void UnloadTexture(SKImage texture)
    {
        Interlocked.Add(ref _pictureBytes, -texture.Info.BytesSize64);
        texture.Dispose();
    }

    static string GetFilename(string assetID, AssetType type) => type == AssetType.DataFile ? assetID : FormatOf(type).Name(assetID);
}
