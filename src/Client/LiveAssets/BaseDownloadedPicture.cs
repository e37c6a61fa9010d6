using System.Reactive.Disposables;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Shows a live picture on its object: nothing until it is there, always the newest version, and as sharp as its size on the screen
/// asks for.
/// </summary>
/// <typeparam name="T">The graphic that shows it: the one on the object, or a new one.</typeparam>
public abstract class BaseDownloadedPicture<T> : Component, ILivePicture where T : PictureGraphic, new()
{
    /// <summary>What nobody can see yet waits this long, so that it keeps nobody else waiting.</summary>
    const double SecondsOffStage = 0.5;

    /// <summary>Just outside the stage counts as on it: it may be scrolled in at any moment.</summary>
    static readonly SKRect Near = SKRect.Inflate(new SKRect(0, 0, Stage.Width, Stage.Height), 0.1f * Stage.Width, 0.1f * Stage.Height);

    IBaseAssetLoaderService<AssetType>? _assetLoaderService;
    (string Id, AssetType Type)? _asset;
    IDisposable? _shown, _next;
    int _halvings;
    double _waitsSince;
    bool _isPlaced;

    /// <summary>Keeps an <see cref="AspectRatioFitter"/> on the same object in step with the picture.</summary>
    public bool UpdateAspectRatio { get; init; }

    public T Image => Object.GetOrAdd<T>();

    public bool IsMissing => _asset != null && _shown == null;

    void Initialise(IBaseAssetLoaderService<AssetType>? assetLoaderService)
    {
        _assetLoaderService = assetLoaderService;
        // Also reaches objects that were never shown.
        Destroyed.Register(Release);
    }

    public void SetAsset(string? assetID, AssetType type, bool hideIfEmptyOrNull = false)
    {
        Image.Enabled = !(hideIfEmptyOrNull && string.IsNullOrEmpty(assetID));
        (string, AssetType)? asset = string.IsNullOrEmpty(assetID) ? null : (assetID, type);
        if (asset == _asset)
            return;
        _asset = asset;
        _waitsSince = double.NaN;
        Release();
        Show(null);
        if (IsLive && _isPlaced)
            Follow();
    }

    /// <summary>Lets go of the picture, which ends one frame later when nobody else shows it.</summary>
    public void UnloadResources() => SetAsset(null, default);

    protected override async void Start()
    {
        // Where groups put it is known at the end of the frame.
        await Runtime.Frames.End();
        _isPlaced = true;
    }

    protected override void LateUpdate()
    {
        if (_isPlaced)
            Follow();
    }

    protected abstract void Show(SKImage? picture);

    /// <summary>Loads the picture, and a sharper copy when it has grown. Until that is here the old one stays.</summary>
    void Follow()
    {
        if (_assetLoaderService == null || _asset is not { } asset)
            return;
        var place = Object.StageRect;
        var width = place.Width * Runtime.Stage.Scale;
        var halvings = AssetLoaderService.GetHalvings(asset.Type, width);
        if ((_shown ?? _next) != null && halvings >= _halvings)
            return;
        if (double.IsNaN(_waitsSince))
            _waitsSince = Runtime.Time.Now;
        if (!place.IntersectsWith(Near) && Runtime.Time.Now < _waitsSince + SecondsOffStage)
            return;
        _halvings = halvings;
        Load(_assetLoaderService, asset, width);
    }

    // Apart from the check that runs in every frame, which would otherwise allocate for the function in here.
    void Load(IBaseAssetLoaderService<AssetType> assetLoaderService, (string Id, AssetType Type) asset, float width)
    {
        _next?.Dispose();
        var next = new SingleAssignmentDisposable();
        _next = next;
        next.Disposable = assetLoaderService.GetTexture(asset.Id, asset.Type, width).Subscribe(picture =>
        {
            if (_next == next)
            {
                _shown?.Dispose();
                (_shown, _next) = (next, null);
            }
            Show(picture);
            if (UpdateAspectRatio && Object.TryGet<AspectRatioFitter>(out var fitter))
                fitter.Ratio = (float)picture.Width / picture.Height;
        });
    }

    void Release()
    {
        _shown?.Dispose();
        _next?.Dispose();
        (_shown, _next) = (null, null);
    }
}
