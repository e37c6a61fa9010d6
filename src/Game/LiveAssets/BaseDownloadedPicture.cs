using System.Reactive.Disposables;

namespace Fieldmark.Game.LiveAssets;

/// <summary>Shows a live picture on its object: nothing until it is there, and always the newest version.</summary>
/// <typeparam name="T">The graphic that shows it: the one on the object, or a new one.</typeparam>
public abstract class BaseDownloadedPicture<T> : Component where T : PictureGraphic, new()
{
    readonly SerialDisposable _subscription = new();
    IBaseAssetLoaderService<AssetType>? _assetLoaderService;
    (string Id, AssetType Type)? _asset;

    /// <summary>Keeps an <see cref="AspectRatioFitter"/> on the same object in step with the picture.</summary>
    public bool UpdateAspectRatio { get; init; }

    public T Image => Object.GetOrAdd<T>();

    void Initialise(IBaseAssetLoaderService<AssetType>? assetLoaderService)
    {
        _assetLoaderService = assetLoaderService;
        // Also reaches objects that were never shown.
        Destroyed.Register(_subscription.Dispose);
        Load();
    }

    public void SetAsset(string? assetID, AssetType type, bool hideIfEmptyOrNull = false)
    {
        Image.Enabled = !(hideIfEmptyOrNull && string.IsNullOrEmpty(assetID));
        (string, AssetType)? asset = string.IsNullOrEmpty(assetID) ? null : (assetID, type);
        if (asset == _asset)
            return;
        _asset = asset;
        Load();
    }

    /// <summary>Lets go of the picture, which ends one frame later when nobody else shows it.</summary>
    public void UnloadResources() => SetAsset(null, default);

    protected abstract void Show(SKImage? picture);

    void Load()
    {
        _subscription.Disposable = null;
        Show(null);
        if (_assetLoaderService == null || _asset is not { } asset)
            return;
        _subscription.Disposable = _assetLoaderService.GetTexture(asset.Id, asset.Type).Subscribe(picture =>
        {
            Show(picture);
            if (UpdateAspectRatio && Object.TryGet<AspectRatioFitter>(out var fitter))
                fitter.Ratio = (float)picture.Width / picture.Height;
        });
    }
}
