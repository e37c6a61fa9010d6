/*
 * Turns an asset's name and type into a stream of loaded pictures, meshes, texts or materials. The
 * getters look up the type's configuration for location and default, then ask a request container,
 * one for each kind of asset and three for pictures. Those containers call back into
 * ResolveAssetPath to find the file and into Load to read it. Initialise has to run before any
 * getter, since it builds the containers.
 */
using System.Reactive.Linq;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Finds live assets by what they show, and shares each between all who use it.</summary>
public abstract class BaseAssetLoaderService<T> : IBaseAssetLoaderService<T>, IDisposable where T : struct, Enum
{
    /// <summary>Pictures as they are, then copies of half and of a quarter of that size.</summary>
    AssetLoadRequestContainer<SKImage>[] _textureRequests = [];
    AssetLoadRequestContainer<Mesh> _meshRequests = null!;
    AssetLoadRequestContainer<string> _textAssetRequests = null!;
    IBaseAssetLoaderOptions<T> _assetLoaderOptions = null!;
    IAssetDownloadService _assetDownloadService = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    /// <summary>
    /// Changed from worker threads while pictures load, so access goes through Interlocked.
    /// </summary>
    long _pictureBytes;

    /// <summary>Memory that the pixels of all live pictures take.</summary>
    public long PictureBytes => Interlocked.Read(ref _pictureBytes);

    /// <summary>
    /// The fields are set first because Share hands the logger and the runtime on to each
    /// container.
    /// </summary>
    void Initialise(
        IBaseAssetLoaderOptions<T> assetLoaderOptions, IAssetDownloadService assetDownloadService, IGameLogger logger, Runtime runtime)
    {
        (_assetLoaderOptions, _assetDownloadService, _logger, _runtime) = (assetLoaderOptions, assetDownloadService, logger, runtime);
        // The index in this array is the number of halvings: 0 is full size, 1 half, 2 a quarter.
        // GetPicture relies on that order.
        _textureRequests = [.. Enumerable.Range(0, 3).Select(halvings =>
            Share("Unable to load texture.", file => LoadTexture(file, halvings), UnloadTexture, maxLoadOperations: 4))];
        _meshRequests = Share("Failed to load mesh.", static file => ObjImporter.ParseFile(file.ReadText(), flipX: true));
        _textAssetRequests = Share("Unable to load text asset.", static file => file.ReadText());
    }

    public virtual IObservable<Sprite> GetSprite(string assetID, T type, float width = float.PositiveInfinity)
    {
        var config = _assetLoaderOptions.GetSpriteConfig(type);
        // Each value gets a sprite of its own, but the picture inside comes from the shared
        // containers.
        return GetPicture(assetID, config, config?.DefaultValue?.Picture, width).Select(static texture => new Sprite(texture));
    }

    public virtual IObservable<Mesh> GetMesh(string assetID, T type) =>
        GetAsset(assetID, _assetLoaderOptions.GetMeshConfig(type), _meshRequests);

    public virtual IObservable<SKImage> GetTexture(string assetID, T type, float width = float.PositiveInfinity)
    {
        var config = _assetLoaderOptions.GetTextureConfig(type);
        return GetPicture(assetID, config, config?.DefaultValue, width);
    }

    public virtual IObservable<string?> GetTextAsset(string assetID, T type) =>
        GetAsset(assetID, _assetLoaderOptions.GetTextAssetConfig(type), _textAssetRequests);

    public virtual IObservable<Material> GetTextureMaterial(string assetID, T type, float width = float.PositiveInfinity)
    {
        // The default material serves as a template: each picture goes into a copy, so the
        // configured one keeps its own texture.
        if (_assetLoaderOptions.GetTextureMaterialConfig(type) is { DefaultValue: { } plain } config)
            return GetPicture(assetID, config, plain.MainTexture, width).Select(texture => plain with { MainTexture = texture });
        _logger.Error($"There is no material for {type} '{assetID}'.");
        // Subscribers get neither a value nor an end, so whatever they show meanwhile stays.
        return Observable.Never<Material>();
    }

    public virtual void Dispose()
    {
        foreach (var requests in _textureRequests)
            requests.Dispose();
        _meshRequests.Dispose();
        _textAssetRequests.Dispose();
    }

    /// <summary>
    /// Without a configured location the asset's ID itself is the file name.
    /// </summary>
    static IObservable<TFile> GetAsset<TFile>(
        string assetID, AssetLocationConfig<T, TFile>? config, AssetLoadRequestContainer<TFile> requests) where TFile : class =>
        requests.LoadAsset(config?.GetLocation(assetID) ?? assetID, config?.DefaultValue);

    /// <summary>Whatever kind of object shows a picture, there is one copy of each size.</summary>
    IObservable<SKImage> GetPicture<TFile>(string assetID, AssetLocationConfig<T, TFile>? config, SKImage? defaultValue, float width)
        where TFile : class
    {
        // Without a configuration the full size is used. GetHalvings has to stay within 0 to 2, or
        // the index throws here, before anyone subscribes.
        var (filename, requests) = (config?.GetLocation(assetID) ?? assetID, _textureRequests[config?.GetHalvings(width) ?? 0]);
        return Observable.Defer(() =>
            !requests.Has(filename) && Array.Find(_textureRequests, other => other.Has(filename)) is { } standIn
                ? requests.LoadAsset(filename).Publish(arrived => standIn.LoadAsset(filename).TakeUntil(arrived).Merge(arrived))
                : requests.LoadAsset(filename, defaultValue));
    }

    IObservable<CachedFileInfo> ResolveAssetPath(string assetId)
    {
        if (assetId.Length > 0)
            return _assetDownloadService.GetCachedFileInfo(assetId);
        _logger.Error("Unable to resolve asset path. Invalid parameters.");
        return Observable.Return(new CachedFileInfo());
    }

    /// <param name="problem">Begins the line in the log when an object can't be made.</param>
    AssetLoadRequestContainer<TFile> Share<TFile>(
        string problem, Func<CachedFileInfo, TFile> load, Action<TFile>? unload = null, int maxLoadOperations = 1) where TFile : class
    {
        var requests = new AssetLoadRequestContainer<TFile>(ResolveAssetPath, Load, unload, maxLoadOperations);
        requests.Initialise(_logger, _runtime);
        return requests;

        // Null tells the container that there is no object; exceptions end here as a line in the
        // log.
        async Task<TFile?> Load(CachedFileInfo file, string assetId)
        {
            try
            {
                // Hashing and decoding both run on a worker thread. A file with a checksum that
                // can't be opened also fails IsWhole, so it is replaced like a damaged one.
                if (await Task.Run(() => file.IsWhole() ? load(file) : null) is { } asset)
                    return asset;
                _logger.Warning($"'{assetId}' is damaged, and is downloaded again.");
                _assetDownloadService.Replace(file);
            }
            catch (FileNotFoundException e)
            {
                _logger.Error($"{problem} AssetPath: '{file.FilePath}' Error: {e.Message}");
            }
            catch (Exception e)
            {
                _logger.Error($"{problem} Error: {e.Message}");
            }
            return null;
        }
    }

    SKImage LoadTexture(CachedFileInfo file, int halvings)
    {
        var texture = TextureDecoder.Load(file, halvings);
        // Counted only once decoding has succeeded, so a failed load leaves the total as it was.
        Interlocked.Add(ref _pictureBytes, texture.Info.BytesSize64);
        return texture;
    }

    void UnloadTexture(SKImage texture)
    {
        // The size has to be read before Dispose, and takes off exactly what LoadTexture added.
        Interlocked.Add(ref _pictureBytes, -texture.Info.BytesSize64);
        texture.Dispose();
    }
}
