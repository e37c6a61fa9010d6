/*
 * Covers the screen while something loads, with a text, a ball and an optional cancel button.
 * Build assembles the page and hands its parts to the component. Show then sets the text, the
 * cancel action and the button's visibility for one load, and Hide ends it. The subscription that
 * switches the button lives from Show until Hide, the next Show or destruction.
 */
using System.Reactive.Linq;

namespace Fieldmark.Game.Navigation;

/// <summary>Stands before everything while a screen loads.</summary>
public sealed class LoadingScreenViewModel : Component
{
    static readonly LocalizedString DefaultLoadingString = "loading.loading";

    readonly Glide _shown;
    IDisposable? _showCancel;
    Action? _onCancelClicked;

    public LoadingScreenViewModel() => _shown = new Glide(this, shown =>
    {
        foreach (var layer in Content)
            layer.Alpha = shown;
    });

    public required Label LoadingText { get; init; }

    /// <summary>What comes in late, since most screens are there before anybody could read that they load.</summary>
    public Layer[] Content { get; init; } = [];

    public required Button CancelButton { get; init; }

    /// <param name="onCancel">Called after the action of the options, if they have one.</param>
    public void Show(LoadingScreenOptions? options, Action onCancel)
    {
        LoadingText.LocText = options?.LoadingText is { IsEmpty: false } text ? text : DefaultLoadingString;
        // The option's action runs first, then onCancel. Without an action in the options the
        // result is null, and onCancel is not called either.
        _onCancelClicked = options?.OnCancelClicked is { } cancel ? cancel + onCancel : null;
        // The subscription of an earlier Show must end first, or it could still switch the button
        // for this one.
        _showCancel?.Dispose();
        _showCancel = (options?.ShowCancel ?? Observable.Return(false)).Subscribe(isThere => CancelButton.Object.Active = isThere);
        Object.Active = true;
        // Starts from invisible even if an earlier fade had finished. With a delay of 0.25 and a
        // length of 0.2, the content is fully there at 0.45.
        _shown.Set(0);
        _ = _shown.To(1, 0.2f, delay: 0.25f);
    }

    public void Hide()
    {
        Object.Active = false;
        _showCancel?.Dispose();
    }

    protected override void Awake() => CancelButton.Clicked += () => _onCancelClicked?.Invoke();

    protected override void OnDestroy() => _showCancel?.Dispose();

    public static LoadingScreenViewModel Build()
    {
        var page = Loading(DefaultLoadingString);
        var text = page.FindAll<Label>().Single();
        Layer[] content = [page.FindAll<LoadingBall>().Single().With(new Layer()), text.With(new Layer())];
        return page.Blocking().Children(Button("common.cancel", ButtonLook.Raised).Out(out var cancel).At(290, 1716, 500, 116).Hidden())
            .With(new LoadingScreenViewModel { LoadingText = text, Content = content, CancelButton = cancel });
    }

    [Ui.TestScene("loading-screen")]
    static SceneObject Sample()
    {
        var screen = Build();
        screen.Show(new LoadingScreenOptions { LoadingText = "reconnecting.title", ShowCancel = Observable.Return(true) }, static () => { });
        return screen;
    }
}
