using System.Reactive.Disposables;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Shows a live picture on its object: the default of its type until it is there, always the newest version, and as sharp as its size on
/// the screen asks for. One that comes late, to an empty place, fades in.
/// </summary>
/// <typeparam name="TImage">What shows it: the graphic on the object, or a new one.</typeparam>
/// <typeparam name="TFile">The kind of object that the picture is loaded as.</typeparam>
public abstract class BaseDownloadedAsset<T, TImage, TFile> : Component, ILivePicture
    where T : struct, Enum where TImage : PictureGraphic, new() where TFile : class
{
    /// <summary>What nobody can see yet waits this long, so that it keeps nobody else waiting.</summary>
    const double SecondsOffStage = 0.5;

    /// <summary>After so many seconds a picture is late: the player has seen its place without it.</summary>
    const double SecondsToBeLate = 0.1;

    const float FadeSeconds = 0.25f;

    /// <summary>
    /// Just outside the stage counts as on it: it may be scrolled in at any moment. So does a page that begins to slide in, or what comes
    /// into sight first would be asked for before what stands first.
    /// </summary>
    static readonly SKRect Near = SKRect.Inflate(new SKRect(0, 0, Stage.Width, Stage.Height), Stage.Width, 0.1f * Stage.Height);

    IBaseAssetLoaderService<T>? _assetLoaderService;
    IBaseAssetLoaderOptions<T>? _assetLoaderOptions;
    AssetLocationConfig<T, TFile>? _config;
    (string? Id, T Type) _asset;
    IDisposable? _shown, _next;
    int _halvings;
    double _waitsSince;
    bool _isPlaced;
    Glide? _fade;

    /// <summary>Keeps an <see cref="AspectRatioFitter"/> on the same object in step with the picture.</summary>
    public bool UpdateAspectRatio { get; init; }

    /// <summary>For a picture that something else stands in for until it comes: it takes that place in one moment.</summary>
    public bool AppearsAtOnce { get; init; }

    /// <summary>For a picture that will be needed soon: it doesn't wait until its place comes into sight.</summary>
    public bool IsNeededSoon { get; init; }

    public TImage Image => Object.GetOrAdd<TImage>();

    public bool IsMissing => _asset.Id != null && _shown == null;

    void Initialise(IBaseAssetLoaderService<T>? assetLoaderService, IBaseAssetLoaderOptions<T>? assetLoaderOptions)
    {
        (_assetLoaderService, _assetLoaderOptions) = (assetLoaderService, assetLoaderOptions);
        // Also reaches objects that were never shown.
        Destroyed.Register(Release);
        _config = FindConfig();
        if (_config?.DefaultValue is { } known && Image.IsEmpty)
            Show(known);
    }

    public void SetAsset(string? assetID, T type, bool hideIfEmptyOrNull = false)
    {
        Image.Enabled = !(hideIfEmptyOrNull && string.IsNullOrEmpty(assetID));
        var asset = (string.IsNullOrEmpty(assetID) ? null : assetID, type);
        if (EqualityComparer<(string?, T)>.Default.Equals(asset, _asset))
            return;
        _asset = asset;
        _waitsSince = double.NaN;
        Release();
        _config = FindConfig();
        Show(_config?.DefaultValue);
        if (IsLive && _isPlaced)
            Follow();
    }

    /// <summary>Lets go of the picture, which ends one frame later when nobody else shows it.</summary>
    public void UnloadResources() => SetAsset(null, _asset.Type);

    protected abstract AssetLocationConfig<T, TFile>? GetConfig(IBaseAssetLoaderOptions<T> options, T type);

    protected abstract IObservable<TFile> Load(IBaseAssetLoaderService<T> assetLoaderService, string assetID, T type, float width);

    protected abstract void Show(TFile? file);

    protected abstract Vector2 SizeOf(TFile file);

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

    /// <summary>What can't be seen any more keeps nobody else waiting for the line.</summary>
    protected override void OnDisable()
    {
        _next?.Dispose();
        (_next, _waitsSince) = (null, double.NaN);
    }

    AssetLocationConfig<T, TFile>? FindConfig() => _assetLoaderOptions == null ? null : GetConfig(_assetLoaderOptions, _asset.Type);

    /// <summary>Loads the picture, and a sharper copy when it has grown. Until that is here the old one stays.</summary>
    void Follow()
    {
        if (_assetLoaderService == null || _asset.Id == null)
            return;
        var place = Object.StageRect;
        var width = place.Width * Runtime.Stage.Scale;
        var halvings = _config?.GetHalvings(width) ?? 0;
        if ((_shown ?? _next) != null && halvings >= _halvings)
            return;
        if (double.IsNaN(_waitsSince))
            _waitsSince = Runtime.Time.Now;
        if (!IsNeededSoon && !place.IntersectsWith(Near) && Runtime.Time.Now < _waitsSince + SecondsOffStage)
            return;
        _halvings = halvings;
        Load(_assetLoaderService, width);
    }

    // Apart from the check that runs in every frame, which would otherwise allocate for the function in here.
    void Load(IBaseAssetLoaderService<T> assetLoaderService, float width)
    {
        _next?.Dispose();
        var next = new SingleAssignmentDisposable();
        _next = next;
        next.Disposable = Load(assetLoaderService, _asset.Id!, _asset.Type, width).Subscribe(file =>
        {
            // The default is there already, or something better.
            if (file.Equals(_config?.DefaultValue))
                return;
            if (_next == next)
            {
                _shown?.Dispose();
                (_shown, _next) = (next, null);
            }
            if (Image.IsEmpty && !AppearsAtOnce && Runtime.Time.Now > _waitsSince + SecondsToBeLate)
                FadeIn();
            Show(file);
            if (UpdateAspectRatio && Object.TryGet<AspectRatioFitter>(out var fitter) && SizeOf(file) is var size)
                fitter.Ratio = size.X / size.Y;
        });
    }

    void FadeIn()
    {
        _fade ??= new Glide(this, share => Image.Appearance = share);
        _fade.Set(0);
        _fade.To(1, FadeSeconds).RunOn();
    }

    void Release()
    {
        _fade?.Set(1);
        _shown?.Dispose();
        _next?.Dispose();
        (_shown, _next) = (null, null);
    }
}
