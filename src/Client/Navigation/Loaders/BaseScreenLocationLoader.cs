using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Errors;

namespace Fieldmark.Client.Navigation.Loaders;

/// <summary>
/// The base of the screens' loaders: builds the stream of models, shows the screen when the first one is there, and leads away from
/// it when something fails. It lies on an object above the view, which it hides until then: the first model comes before the view wakes.
/// </summary>
public abstract class BaseScreenLocationLoader<TViewModel, TModel> : Component, ILocationLoader
    where TViewModel : Component, IViewModel<TModel>
{
    /// <summary>How long a load may take, in seconds of game time: while the game is minimised nobody waits.</summary>
    const double Limit = 15;

    ScreenRecovery _recovery = null!;
    ISceneNavigator _navigator = null!;
    CompositeDisposable _disposables = [];
    Uri? _url;
    Exception? _queued;
    bool _isLoaded;

    public required TViewModel ViewModel { get; init; }

    public ChangeModelType ChangeModelType { get; init; } = ChangeModelType.Set;

    /// <summary>What is shown and hidden; by default the view's own object.</summary>
    public SceneObject? Canvas { get; init; }

    /// <summary>Where a failure leads, if not home.</summary>
    public string NavigationOverrideOnError { get; init; } = "";

    /// <summary>Whether a failure leads back, unless there is an override.</summary>
    public bool NavigateBackOnError { get; init; }

    /// <summary>A scene with this loader above its view, and whatever else lies there.</summary>
    public SceneObject AsScene(string name, params ReadOnlySpan<SceneObject?> others) =>
        new SceneObject(name, ViewModel).And(this).Children(others);

    protected INavigationService NavigationService { get; private set; } = null!;

    protected IErrorService ErrorService { get; private set; } = null!;

    /// <summary>Whether no other screen, popup or change of the screen lies over this one.</summary>
    protected bool IsInFront => _navigator.IsInFront(this);

    void Initialise(INavigationService navigationService, IErrorService errorService, ScreenRecovery recovery, ISceneNavigator navigator) =>
        (NavigationService, ErrorService, _recovery, _navigator) = (navigationService, errorService, recovery, navigator);

    /// <summary>Goes back from this dialog. Does nothing when it has gone, is going, or lies under another one.</summary>
    protected void Close() => _navigator.Close(this);

    /// <summary>Opens a popup over this screen, or in the place of this popup; once, however often the player clicks.</summary>
    protected void OpenDialog(string url, Parameters? parameters = null)
    {
        if (IsInFront)
            NavigationService.PushState(url, parameters);
    }

    /// <summary>The stream of models for this location; none leaves the screen hidden.</summary>
    protected abstract Task<IObservable<TModel>?> CreateModel(Parameters? parameters);

    /// <summary>For a stream that needs no preparation.</summary>
    protected static Task<IObservable<TModel>?> AtOnce(IObservable<TModel> models) => Task.FromResult<IObservable<TModel>?>(models);

    /// <summary>For a model that never changes.</summary>
    protected static Task<IObservable<TModel>?> AtOnce(TModel model) => AtOnce(Observable.Return(model));

    protected virtual Task BeforeLoad(Parameters? parameters) => Task.CompletedTask;

    protected virtual Task AfterLoad(Parameters? parameters) => Task.CompletedTask;

    public virtual async Task NavigateTo(Uri url, Parameters? parameters)
    {
        _disposables.Dispose();
        _url = url;
        _queued = null;
        _isLoaded = false;
        // Ends with this load; what a load brings after that is no longer wanted.
        var disposables = _disposables = [];
        try
        {
            await InTime(Load(parameters, disposables));
        }
        catch (Exception e)
        {
            disposables.Dispose();
            throw new LoaderException(this, e);
        }
    }

    public virtual void OnLoaded(Uri url, Parameters? parameters)
    {
        _isLoaded = true;
        if (_queued is { } ex)
            QueueError(ex);
    }

    public virtual void OnFocusGained() { }

    public virtual void OnFocusLost() { }

    public virtual void OnError(Exception ex)
    {
        if (ex is not LoaderException loading || loading.SourceLoader == this)
            HandleError(ex);
    }

    /// <summary>Handles the error once the screen has loaded: now or then.</summary>
    protected void QueueError(Exception ex)
    {
        _queued = _isLoaded ? null : ex;
        if (_isLoaded)
            HandleError(ex);
    }

    /// <summary>Leads away from this screen, then reports the error.</summary>
    protected void HandleError(Exception ex)
    {
        _disposables.Dispose();
        var expired = ex as ExpiredDataException ?? (ex as LoaderException)?.InnerException as ExpiredDataException;
        // One step back from a dialog that the player has left already would leave the screen below as well.
        if (NavigateBackOnError && NavigationOverrideOnError.Length == 0 && !IsInFront)
        {
            // Whatever comes over it, such as the reason why it failed, must not lead back to it: it would fail again, without end.
            NavigationService.DeleteHistoryWhere(state => state.URL == _url && state.Parameters?.GetParam<bool>("Dialog") == true);
            if (expired == null)
                ErrorService.ReportException(ex);
            return;
        }
        // Whoever was looking on has seen the end. Whoever comes too late has to be told of it, once.
        var isKnown = expired != null && (expired == ex || expired.IsTold || _recovery.HasJustTold);
        _recovery.Leave(ex, LeadAway, Object.Scene?.Layer == (int)SceneLayer.Screen, report: !isKnown);
    }

    protected override void Awake()
    {
        if (!Screen.Contains(Object))
            Screen.Active = false;
    }

    protected override void OnDestroy() => _disposables.Dispose();

    SceneObject Screen => Canvas ?? ViewModel.Object;

    void LeadAway()
    {
        if (NavigationOverrideOnError.Length > 0)
            NavigationService.PushState(NavigationOverrideOnError);
        else if (NavigateBackOnError)
            _recovery.Back();
        else
            _recovery.Home();
    }

    async Task InTime(Task load)
    {
        using var over = new CancellationTokenSource();
        var limit = Runtime.Frames.Delay(Limit, over.Token).AsTask();
        if (await Task.WhenAny(load, limit) == limit)
            throw new TimeoutException($"The screen was not there after {Limit} seconds.");
        over.Cancel();
        await load;
    }

    async Task Load(Parameters? parameters, CompositeDisposable disposables)
    {
        await BeforeLoad(parameters);
        CheckWanted();
        var source = await CreateModel(parameters);
        CheckWanted();
        if (source == null)
        {
            Screen.Active = false;
            return;
        }
        var models = source.Do(Apply).Replay(1);
        var first = models.FirstAsync().ToTask();
        disposables.Add(models.Connect());
        await first;
        CheckWanted();
        disposables.Add(models.Subscribe(static _ => { }, QueueError));
        Screen.Active = true;
        await AfterLoad(parameters);

        void CheckWanted() => ObjectDisposedException.ThrowIf(disposables.IsDisposed, this);
    }

    void Apply(TModel model)
    {
        if (ChangeModelType == ChangeModelType.Transition && ViewModel is IAnimatedViewModel<TModel> animated)
            Transition(animated, model);
        else
            ViewModel.Model = model;
    }

    async void Transition(IAnimatedViewModel<TModel> view, TModel model)
    {
        try
        {
            await view.TransitionToModel(model);
        }
        catch (OperationCanceledException) when (IsDestroyed)
        {
            // The screen has gone while it moved.
        }
        catch (Exception e)
        {
            QueueError(e);
        }
    }
}
