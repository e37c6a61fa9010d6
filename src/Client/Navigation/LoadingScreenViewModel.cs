using System.Reactive.Linq;
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Navigation;

/// <summary>Stands before everything while a screen loads: it takes all presses at once, and is seen when the wait becomes long.</summary>
public sealed class LoadingScreenViewModel : ModelView<LoadingScreenModel>
{
    static readonly LocalizedString DefaultLoadingString = "loading.loading";

    /// <summary>Keeps pointers from the screen behind, until that has loaded.</summary>
    readonly HitArea _area = new();
    readonly Label _hintText = Text("", Letters.Condensed(36, Palette.Quiet), TextAlign.Centre), _loadingText;
    readonly Box _ground;
    readonly GroundRings _rings;

    /// <summary>Whatever lies on the ground.</summary>
    readonly Layer[] _content;
    readonly Glide _shown;
    SceneObject? _question;

    public LoadingScreenViewModel()
    {
        _shown = new Glide(this, Fade);
        var page = Loading(DefaultLoadingString);
        (_ground, _rings, _loadingText) = (page.Get<Box>()!, page.FindAll<GroundRings>().Single(), page.FindAll<Label>().Single());
        _content = [.. new SceneObject[] { page.FindAll<LoadingBall>().Single(), _loadingText, _hintText, CancelButton }
            .Select(part => part.With(new Layer()))];
        page.Children(_hintText.Centred(900, 50, y: 160), CancelButton.At(290, 1716, 500, 116).Hidden());
        this.And(_area).Children(page);
        CancelButton.Clicked += Cancel;
    }

    public Button CancelButton { get; } = Button("", ButtonLook.Raised);

    /// <summary>Whether it has come in, so that nothing else can be seen.</summary>
    public bool IsWhole => _shown.Value >= 1;

    /// <param name="patience">Seconds until it is seen. When it still is, since one screen leads straight to the next, it stays.</param>
    public void Enter(float patience)
    {
        // It was about what loaded before, which has gone.
        CloseQuestion();
        Object.Active = _area.Enabled = true;
        _shown.To(1, 0.2f, delay: _shown.Value > 0 ? 0 : patience).RunOn();
    }

    /// <summary>The new screen can be used at once, and comes to light softly.</summary>
    public async void Leave()
    {
        if (!_area.Enabled)
            return;
        _area.Enabled = false;
        CloseQuestion();
        await _shown.To(0, _shown.Value > 0 ? 0.15f : 0);
        // Another screen may be loading by now.
        if (!_area.Enabled && !IsDestroyed)
            Object.Active = false;
    }

    protected override void Show(LoadingScreenModel model)
    {
        _loadingText.LocText = model.LoadingString.IsEmpty ? DefaultLoadingString : model.LoadingString;
        _hintText.LocText = model.HintString;
        CancelButton.Label().LocText = model.CancelText;
        Follow(model.ShowCancel, isThere => CancelButton.Object.Active = isThere);
    }

    /// <summary>While a screen loads, the back key is nobody else's.</summary>
    protected override void Update()
    {
        if (Runtime.Input.WasPressed("Escape"))
            CloseQuestion();
    }

    void Cancel()
    {
        // What has come meanwhile isn't cancelled any more.
        if (!_area.Enabled || _question != null || Model is not { OnCancelClicked: { } cancel } model)
            return;
        _question = model.Question?.Invoke(Confirm, CloseQuestion);
        if (_question == null)
        {
            cancel();
            return;
        }
        _question.Active = true;
        this.Children(_question);

        void Confirm()
        {
            CloseQuestion();
            cancel();
        }
    }

    void CloseQuestion()
    {
        _question?.Destroy();
        _question = null;
    }

    void Fade(float shown)
    {
        // Part by part: to fade as one, it would need a picture as large as the window.
        _ground.Colour = Palette.Ground.At(shown);
        // They lie on the ground, and would hide more than it does if they didn't go first.
        _rings.Colour = Palette.GroundRing.At(MathF.Pow(shown, 4));
        foreach (var layer in _content)
            layer.Alpha = shown;
    }

    [TestScene("loading-screen")]
    static SceneObject Sample()
    {
        var screen = new LoadingScreenViewModel();
        screen.Model = new(new()
        {
            LoadingText = "reconnecting.title", ShowCancel = Observable.Return(true), CancelText = "loading.giveUpMatch",
        });
        screen.Enter(0);
        return screen;
    }
}
