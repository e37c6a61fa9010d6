using System.Reactive.Linq;

namespace Fieldmark.Client.Navigation;

/// <summary>Stands before everything while a screen loads.</summary>
public sealed class LoadingScreenViewModel : Component
{
    static readonly LocalizedString DefaultLoadingString = "loading.loading";

    readonly Glide _shown, _covers;
    IDisposable? _showCancel;
    Action? _onCancelClicked;

    public LoadingScreenViewModel()
    {
        _shown = new Glide(this, shown =>
        {
            foreach (var layer in Content)
                layer.Alpha = shown;
        });
        _covers = new Glide(this, covers => Cover!.Alpha = covers);
    }

    /// <summary>Over all of it.</summary>
    public required Layer Cover { get; init; }

    /// <summary>Keeps pointers from the screen behind, until that has loaded.</summary>
    public required HitArea Area { get; init; }

    public required Label LoadingText { get; init; }

    /// <summary>What comes in late, since most screens are there before anybody could read that they load.</summary>
    public Layer[] Content { get; init; } = [];

    public required Button CancelButton { get; init; }

    /// <param name="onCancel">Called after the action of the options, if they have one.</param>
    public void Show(LoadingScreenOptions? options, Action onCancel)
    {
        LoadingText.LocText = options?.LoadingText is { IsEmpty: false } text ? text : DefaultLoadingString;
        _onCancelClicked = options?.OnCancelClicked is { } cancel ? cancel + onCancel : null;
        _showCancel?.Dispose();
        _showCancel = (options?.ShowCancel ?? Observable.Return(false)).Subscribe(isThere => CancelButton.Object.Active = isThere);
        Object.Active = Area.Enabled = Cover.Interactable = true;
        _covers.Set(1);
        _shown.Set(0);
        _ = _shown.To(1, 0.2f, delay: 0.25f);
    }

    /// <summary>The new screen can be used at once, and comes to light softly.</summary>
    public async void Hide()
    {
        _showCancel?.Dispose();
        if (!Area.Enabled)
            return;
        Area.Enabled = Cover.Interactable = false;
        await _covers.To(0, 0.15f);
        // Another screen may be loading by now.
        if (!Area.Enabled && !IsDestroyed)
            Object.Active = false;
    }

    protected override void Awake() => CancelButton.Clicked += () => _onCancelClicked?.Invoke();

    protected override void OnDestroy() => _showCancel?.Dispose();

    public static LoadingScreenViewModel Build()
    {
        var page = Loading(DefaultLoadingString);
        var text = page.FindAll<Label>().Single();
        Layer[] content = [page.FindAll<LoadingBall>().Single().With(new Layer()), text.With(new Layer())];
        return page.And(new HitArea().Out(out var area)).And(new Layer().Out(out var cover))
            .Children(Button("common.cancel", ButtonLook.Raised).Out(out var cancel).At(290, 1716, 500, 116).Hidden())
            .With(new LoadingScreenViewModel { Cover = cover, Area = area, LoadingText = text, Content = content, CancelButton = cancel });
    }

    [Ui.TestScene("loading-screen")]
    static SceneObject Sample()
    {
        var screen = Build();
        screen.Show(
            new LoadingScreenOptions { LoadingText = "reconnecting.title", ShowCancel = Observable.Return(true) }, static () => { });
        return screen;
    }
}
