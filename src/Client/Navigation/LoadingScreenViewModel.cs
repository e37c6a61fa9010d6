using System.Reactive.Linq;
using Fieldmark.Art;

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
        _shown = new Glide(this, _ => Fade());
        _covers = new Glide(this, _ => Fade());
    }

    public required Box Ground { get; init; }

    public required GroundRings Rings { get; init; }

    /// <summary>Keeps pointers from the screen behind, until that has loaded.</summary>
    public required HitArea Area { get; init; }

    public required Label LoadingText { get; init; }

    /// <summary>What comes in late, since most screens are there before anybody could read that they load.</summary>
    public Layer[] Content { get; init; } = [];

    public required Button CancelButton { get; init; }

    public required Layer CancelLayer { get; init; }

    /// <param name="onCancel">Called after the action of the options, if they have one.</param>
    public void Show(LoadingScreenOptions? options, Action onCancel)
    {
        LoadingText.LocText = options?.LoadingText is { IsEmpty: false } text ? text : DefaultLoadingString;
        _onCancelClicked = options?.OnCancelClicked is { } cancel ? cancel + onCancel : null;
        _showCancel?.Dispose();
        _showCancel = (options?.ShowCancel ?? Observable.Return(false)).Subscribe(isThere => CancelButton.Object.Active = isThere);
        Object.Active = Area.Enabled = CancelLayer.Interactable = true;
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
        Area.Enabled = CancelLayer.Interactable = false;
        await _covers.To(0, 0.15f);
        // Another screen may be loading by now.
        if (!Area.Enabled && !IsDestroyed)
            Object.Active = false;
    }

    protected override void Awake() => CancelButton.Clicked += () => _onCancelClicked?.Invoke();

    protected override void OnDestroy() => _showCancel?.Dispose();

    /// <summary>Part by part: to fade as one, it would need a picture as large as the window at every change of the screen.</summary>
    void Fade()
    {
        var covers = _covers.Value;
        Ground.Colour = Palette.Ground.At(covers);
        // They lie on the ground, and would hide more than it does if they didn't go first.
        Rings.Colour = Palette.GroundRing.At(MathF.Pow(covers, 4));
        CancelLayer.Alpha = covers;
        foreach (var layer in Content)
            layer.Alpha = covers * _shown.Value;
    }

    public static LoadingScreenViewModel Build()
    {
        var page = Loading(DefaultLoadingString);
        var text = page.FindAll<Label>().Single();
        Layer[] content = [page.FindAll<LoadingBall>().Single().With(new Layer()), text.With(new Layer())];
        var cancel = Button("common.cancel", ButtonLook.Raised);
        page.Add(new Layer().Out(out var cancelLayer).At(290, 1716, 500, 116).Children(cancel.Hidden()));
        return page.With(new LoadingScreenViewModel
        {
            Ground = page.Get<Box>()!,
            Rings = page.FindAll<GroundRings>().Single(),
            Area = page.With(new HitArea()),
            LoadingText = text,
            Content = content,
            CancelButton = cancel,
            CancelLayer = cancelLayer,
        });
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
