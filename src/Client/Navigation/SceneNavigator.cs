using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;

namespace Fieldmark.Client.Navigation;

/// <summary>
/// Turns every change of the location into a change of scenes, one after the other: a screen, a popup over it that takes its focus,
/// or an overlay that leaves it the focus.
/// </summary>
public sealed class SceneNavigator : Component, ISceneNavigator
{
    /// <summary>
    /// A parameter: the next popup is on its way already, so the popup that is left stays in sight as a picture until that one is there,
    /// or the player presses the back key.
    /// </summary>
    public const string KeepsPicture = "KeepsPicture";

    /// <summary>Seconds for which the next popup may let the player wait.</summary>
    const float LongestPicture = 3;

    /// <summary>How often the loading screen may say something else.</summary>
    static readonly TimeSpan ToolTipInterval = TimeSpan.FromSeconds(3);

    sealed record LocationOptions(string TargetSceneName, Uri Url, Parameters Parameters, bool IsWayOut);

    readonly Queue<LocationOptions> _locations = new();
    readonly Dictionary<SceneLayer, Scene> _scenes = [];
    readonly List<Button> _backButtons = [];
    readonly BehaviorSubject<bool> _isBusy = new(false), _isOverlayActive = new(false);
    IGameLogger _logger = null!;
    INavigationService _navigationService = null!;
    ISceneSelector _sceneSelector = null!;
    SceneLoader _sceneLoader = null!;
    ScreenRecovery _recovery = null!;
    List<ILocationLoader> _currentLocationLoaders = [];
    Scene? _front;
    IDisposable? _loadingScreenModels;
    BackButtonDisableReason _backButtonDisableReasons;
    bool _isChanging, _keepsPicture;

    public required LoadingScreenViewModel LoadingScreen { get; init; }

    /// <summary>Lies between the screen and its popup.</summary>
    public required ScreenshotBackgroundScreenViewModel Backdrop { get; init; }

    public bool BackButtonEnabled => _backButtonDisableReasons == BackButtonDisableReason.None;

    public IObservable<bool> IsBusy => _isBusy.DistinctUntilChanged();

    public IObservable<bool> IsOverlayActive => _isOverlayActive.DistinctUntilChanged();

    /// <summary>No change runs or waits, and no overlay is there.</summary>
    internal bool IsAtRest => !_isBusy.Value && !_isOverlayActive.Value;

    internal bool HasPopup => SceneOn(SceneLayer.Popup) != null;

    public void Close(Component part)
    {
        if (IsInFront(part))
            _recovery.Back();
    }

    public bool IsInFront(Component part) => _locations.Count == 0 && !part.IsDestroyed && _front != null && part.Object.Scene == _front;

    public IDisposable LendBackKey(Button button)
    {
        _backButtons.Add(button);
        return Disposable.Create(() => _backButtons.Remove(button));
    }

    public void DisableBackButton(BackButtonDisableReason reason, bool disable) =>
        _backButtonDisableReasons = disable ? _backButtonDisableReasons | reason : _backButtonDisableReasons & ~reason;

    void Initialise(
        IGameLogger logger, INavigationService navigationService, ISceneSelector sceneSelector, SceneLoader sceneLoader,
        ScreenRecovery recovery) =>
        (_logger, _navigationService, _sceneSelector, _sceneLoader, _recovery) =
            (logger, navigationService, sceneSelector, sceneLoader, recovery);

    protected override void OnEnable() => _navigationService.OnLocationChanged += LocationChanged;

    protected override void OnDisable()
    {
        _navigationService.OnLocationChanged -= LocationChanged;
        _loadingScreenModels?.Dispose();
    }

    protected override void Update()
    {
        if (BackButtonEnabled && !_isBusy.Value && Runtime.Input.WasPressed("Escape"))
            GoBack();
        if (!_isChanging && _locations.TryDequeue(out var location))
            Change(location);
    }

    void GoBack()
    {
        if (_keepsPicture && Backdrop.IsWhole)
            Backdrop.Reveal();
        else if (_backButtons.FindLast(IsInFront) is { } button)
            button.Click();
        else
            _navigationService.Back();
    }

    void LocationChanged(Uri url, Parameters? pushed)
    {
        var scene = _sceneSelector.GetRouteInfoForURL(url, out var inAddress, _logger).Scene;
        // The history keeps what was pushed. So a page that comes up again finds there what it had kept.
        var parameters = pushed ?? new();
        foreach (var (key, value) in inAddress ?? [])
            if (parameters.TryGetParam<object>(key, out var other) && !value!.Equals(other))
            {
                _logger.Error($"Navigating to URL: {url.AbsolutePath} - Failed to add parameter: {key}");
                parameters.Set(key, value);
            }
            else
                parameters.TryAdd(key, value);
        if (string.IsNullOrEmpty(scene))
        {
            _logger.Error($"SceneNavigator - Scene for url {url.AbsolutePath} not found");
            return;
        }
        _locations.Enqueue(new LocationOptions(scene, url, parameters, _recovery.IsLeaving));
        UpdateBusy();
    }

    void UpdateBusy() => _isBusy.OnNext(_isChanging || _locations.Count > 0);

    /// <summary>Whatever happens on the way, the change ends, so that the next one can begin.</summary>
    async void Change(LocationOptions location)
    {
        _isChanging = true;
        UpdateBusy();
        Exception? failure = null;
        try
        {
            await ChangeScenes(location);
        }
        catch (Exception e)
        {
            failure = e;
        }
        if (IsDestroyed)
            return;
        _isChanging = false;
        if (failure != null)
        {
            _logger.Error($"SceneNavigator - The change to {location.Url.AbsolutePath} failed.");
            _recovery.Leave(failure, _recovery.Home);
        }
        // What is left again at once, as when it has failed, is never seen.
        if (_locations.Count == 0)
            Reveal();
        UpdateBusy();
    }

    void Reveal()
    {
        _loadingScreenModels?.Dispose();
        // The last screen must not shine through the loading screen as that goes.
        if (LoadingScreen.IsWhole)
            Backdrop.Model = new();
        Backdrop.Reveal(_keepsPicture ? LongestPicture : 0);
        LoadingScreen.Leave();
        Backdrop.SetBlurred(HasPopup).RunOn();
    }

    async Task ChangeScenes(LocationOptions location)
    {
        var (name, url, parameters, isWayOut) = location;
        _front = null;
        _keepsPicture = parameters.Take(KeepsPicture);
        var layer = parameters.GetParam<bool>("Dialog") ? SceneLayer.Popup
            : parameters.GetParam<bool>("DialogOverlay") ? SceneLayer.Overlay
            : SceneLayer.Screen;
        _recovery.Enter(url, isWayOut, isScreen: layer == SceneLayer.Screen);
        var isNew = SceneOn(layer)?.Name != name || parameters.GetParam<bool>("forceReload");
        // What lies under an overlay never lost its focus: when only the overlay goes, nothing is new for it.
        var isUntouched = !isNew && SceneOn(SceneLayer.Overlay) != null
            && SceneOn(layer) == (SceneOn(SceneLayer.Popup) ?? SceneOn(SceneLayer.Screen));

        var cancelled = new TaskCompletionSource();
        var loading = isNew && (parameters.TryGetParam<bool>("ShowLoadingScreen", out var wanted) ? wanted : layer == SceneLayer.Screen)
            ? parameters.GetParam<LoadingScreenOptions>("LoadingScreenOptions") ?? new()
            : null;
        if (loading != null)
            ShowLoadingScreen(loading, () => cancelled.TrySetResult());
        if (isNew && layer != SceneLayer.Overlay && SceneOn(SceneLayer.Screen) != null)
            await CaptureScreenshot();

        if (layer == SceneLayer.Popup)
            ShowPopup(name, isNew);
        else if (layer == SceneLayer.Overlay)
            ShowOverlay(name, isNew);
        else
            await ShowScreen(name, isNew);
        // No way leads back to an overlay that something else has displaced.
        if (layer != SceneLayer.Overlay)
            _navigationService.DeleteHistoryWhere(state => state.Parameters?.GetParam<bool>("DialogOverlay") == true);
        _front = SceneOn(layer)!;
        await Runtime.Frames.Next(Destroyed);
        // While the game was busy with the scene nobody waited for anything that the loading screen could tell of.
        if (loading != null)
            LoadingScreen.Enter(loading.Patience);

        Runtime.Scenes.Active = _front;
        if (isUntouched)
            return;
        var loaders = LoadersOf(_front);
        var failure = await Load(loaders, url, parameters, cancelled.Task);
        if (IsDestroyed)
            return;
        if (layer != SceneLayer.Overlay)
            _currentLocationLoaders = loaders;
        if (failure == null && layer == SceneLayer.Screen)
            _recovery.Loaded();
        foreach (var loader in loaders)
            Tell(failure != null ? () => loader.OnError(failure) : () =>
            {
                loader.OnLoaded(url, parameters);
                loader.OnFocusGained();
            });
    }

    /// <summary>Whatever is about to go stays in sight as a picture.</summary>
    async Task CaptureScreenshot()
    {
        if (!Backdrop.Keep())
        {
            await Runtime.Frames.End(Destroyed);
            Backdrop.Cover(() => Runtime.Screenshot(stopAt: LoadingScreen.Object));
        }
        await Runtime.Frames.Next(Destroyed);
    }

    /// <param name="onCancel">Called after the action of the options, if they have one.</param>
    void ShowLoadingScreen(LoadingScreenOptions options, Action onCancel)
    {
        _loadingScreenModels?.Dispose();
        // Each model follows it anew, but the wait for the button goes on.
        var showCancel = options.ShowCancel?.Replay(1);
        options = options with
        {
            ShowCancel = showCancel,
            OnCancelClicked = options.OnCancelClicked is { } cancel ? cancel + onCancel : null,
        };
        LoadingScreen.Model = new(options);
        _loadingScreenModels = new CompositeDisposable(
            showCancel?.Connect() ?? Disposable.Empty,
            Observable.Interval(ToolTipInterval, Runtime.MainThread).Subscribe(_ => LoadingScreen.Model = new(options)));
        LoadingScreen.Enter(options.Patience);
    }

    Scene? SceneOn(SceneLayer layer) => _scenes.GetValueOrDefault(layer);

    void ShowPopup(string name, bool isNew)
    {
        RemoveOverlayScene();
        if (!isNew)
            return;
        Backdrop.SetBlurred(true).RunOn();
        LocationLoadersLoseFocus();
        var isFirst = !HasPopup;
        var popup = Replace(SceneLayer.Popup, name);
        // A panel comes in over the screen. All else takes the place of what was there, unless that lets the player wait for too long.
        Backdrop.Reveal(isFirst && PanelsOf(popup).Any() ? 0 : LoadingScreenOptions.UsualPatience);
    }

    void ShowOverlay(string name, bool isNew)
    {
        if (!isNew)
            return;
        RemoveOverlayScene();
        Replace(SceneLayer.Overlay, name);
        _isOverlayActive.OnNext(true);
    }

    async Task ShowScreen(string name, bool isNew)
    {
        if (isNew)
        {
            LocationLoadersLoseFocus();
            Replace(SceneLayer.Screen, name);
        }
        RemoveOverlayScene();
        if (SceneOn(SceneLayer.Popup) is { } popup)
        {
            LocationLoadersLoseFocus();
            if (!isNew && !_keepsPicture && PanelsOf(popup).ToList() is { Count: > 0 } panels)
                await Task.WhenAll([Backdrop.SetBlurred(false), .. panels.Select(static panel => panel.Leave())]);
            else if (!isNew)
                await CaptureScreenshot();
            Unload(SceneLayer.Popup);
        }
        _navigationService.DeleteHistoryWhere(state => state.Parameters?.GetParam<bool>("Dialog") == true);
    }

    /// <summary>Ends when all loaders have, when one has failed, or when the player no longer wants to wait.</summary>
    static async Task<Exception?> Load(IEnumerable<ILocationLoader> loaders, Uri url, Parameters? parameters, Task cancelled)
    {
        var running = loaders.Select(Start).ToList();
        while (running.Count > 0)
        {
            var ended = await Task.WhenAny([.. running, cancelled]);
            if (ended == cancelled)
                return null;
            if (!ended.IsCompletedSuccessfully)
                return ended.Exception?.InnerException ?? new OperationCanceledException();
            running.Remove(ended);
        }
        return null;

        async Task Start(ILocationLoader loader) => await loader.NavigateTo(url, parameters);
    }

    void RemoveOverlayScene()
    {
        if (SceneOn(SceneLayer.Overlay) is not { } overlay)
            return;
        foreach (var loader in LoadersOf(overlay))
            Tell(loader.OnFocusLost);
        _isOverlayActive.OnNext(false);
        Unload(SceneLayer.Overlay);
    }

    void LocationLoadersLoseFocus()
    {
        foreach (var loader in _currentLocationLoaders)
            Tell(loader.OnFocusLost);
        _currentLocationLoaders = [];
        // A field would go on taking what is typed, and the back key with it.
        Runtime.Input.Selected = null;
    }

    static IEnumerable<Popup> PanelsOf(Scene scene) => scene.FindAll<Popup>().Where(static popup => !popup.IsInside);

    static List<ILocationLoader> LoadersOf(Scene scene) =>
        [.. scene.FindAll<ILocationLoader>().Where(loader => loader is Component { Object.IsActiveInScene: true })];

    Scene Replace(SceneLayer layer, string name)
    {
        Unload(layer);
        return _scenes[layer] = _sceneLoader.Load(name, layer);
    }

    void Unload(SceneLayer layer)
    {
        // Forgotten first: should its end fail, it must not be taken for a scene that is still there.
        if (_scenes.Remove(layer, out var scene))
            Runtime.Scenes.Unload(scene);
    }

    /// <summary>One loader that fails when it is told something must not keep the others from hearing it.</summary>
    void Tell(Action call)
    {
        try
        {
            call();
        }
        catch (Exception e)
        {
            _logger.Exception(e);
        }
    }
}
