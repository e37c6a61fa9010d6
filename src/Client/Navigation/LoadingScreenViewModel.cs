using System.Reactive.Linq;
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Navigation;

/// <summary>Stands before everything while a screen loads: it takes all presses at once, and is seen when the wait becomes long.</summary>
public sealed class LoadingScreenViewModel : ModelView<LoadingScreenModel>
{
    static readonly LocalizedString DefaultLoadingString = "loading.loading";

    readonly Glide _shown;

    public LoadingScreenViewModel() => _shown = new Glide(this, Fade);

    public required Box Ground { get; init; }

    public required GroundRings Rings { get; init; }

    /// <summary>Keeps pointers from the screen behind, until that has loaded.</summary>
    public required HitArea Area { get; init; }

    public required Label LoadingText { get; init; }

    public required Label HintText { get; init; }

    public required Button CancelButton { get; init; }

    /// <summary>Whatever lies on the ground.</summary>
    public required Layer[] Content { get; init; }

    /// <summary>Whether it has come in, so that nothing else can be seen.</summary>
    public bool IsWhole => _shown.Value >= 1;

    /// <param name="patience">Seconds until it is seen. When it still is, since one screen leads straight to the next, it stays.</param>
    public void Enter(float patience)
    {
        Object.Active = Area.Enabled = true;
        _ = _shown.To(1, 0.2f, delay: _shown.Value > 0 ? 0 : patience);
    }

    /// <summary>The new screen can be used at once, and comes to light softly.</summary>
    public async void Leave()
    {
        if (!Area.Enabled)
            return;
        Area.Enabled = false;
        await _shown.To(0, _shown.Value > 0 ? 0.15f : 0);
        // Another screen may be loading by now.
        if (!Area.Enabled && !IsDestroyed)
            Object.Active = false;
    }

    protected override void Show(LoadingScreenModel model)
    {
        LoadingText.LocText = model.LoadingString.IsEmpty ? DefaultLoadingString : model.LoadingString;
        HintText.LocText = model.HintString;
        Follow(model.ShowCancel, isThere => CancelButton.Object.Active = isThere);
    }

    protected override void Awake() => CancelButton.Clicked += () => Model?.OnCancelClicked?.Invoke();

    void Fade(float shown)
    {
        // Part by part: to fade as one, it would need a picture as large as the window.
        Ground.Colour = Palette.Ground.At(shown);
        // They lie on the ground, and would hide more than it does if they didn't go first.
        Rings.Colour = Palette.GroundRing.At(MathF.Pow(shown, 4));
        foreach (var layer in Content)
            layer.Alpha = shown;
    }

    public static LoadingScreenViewModel Build()
    {
        var page = Loading(DefaultLoadingString);
        var text = page.FindAll<Label>().Single();
        var hint = Text(default(LocalizedString), Letters.Condensed(36, Palette.Quiet), TextAlign.Centre).Centred(900, 50, y: 160);
        var cancel = Button("common.cancel", ButtonLook.Raised).At(290, 1716, 500, 116).Hidden();
        page.Children(hint, cancel);
        return page.With(new LoadingScreenViewModel
        {
            Ground = page.Get<Box>()!,
            Rings = page.FindAll<GroundRings>().Single(),
            Area = page.With(new HitArea()),
            LoadingText = text,
            HintText = hint,
            CancelButton = cancel,
            Content = [.. new SceneObject[] { page.FindAll<LoadingBall>().Single(), text, hint, cancel }.Select(part => part.With(new Layer()))],
        });
    }

    [Ui.TestScene("loading-screen")]
    static SceneObject Sample()
    {
        var screen = Build();
        screen.Model = new(new() { LoadingText = "reconnecting.title", ShowCancel = Observable.Return(true) });
        screen.Enter(0);
        return screen;
    }
}
