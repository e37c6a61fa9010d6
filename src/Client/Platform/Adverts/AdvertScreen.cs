/*
 * Plays one advert at a time on a screen that is built once, then shown and hidden. Play resets
 * the state and shows it, Update counts the time and finally swaps the countdown for the collect
 * button, and Close hides it. Ended is raised when the full time has run, Closed whenever the
 * screen is closed, so leaving early raises only Closed.
 */
using Fieldmark.Client.Navigation;

namespace Fieldmark.Client.Platform.Adverts;

/// <summary>
/// Shows an advert over the whole game for a few seconds. What the player gets for it is his already, so he may close it.
/// </summary>
public sealed class AdvertScreen : Component
{
    public const float Length = 8;

    static readonly Vector2 RingCentre = new(540, 660);

    readonly BakedGraphic _picture;
    readonly Label _title, _text, _rest;
    readonly ProgressBar _progress;
    readonly Button _close, _collect;
    Advert _advert = Advert.All[0];
    int _next, _shownRest;
    float _watched;

    public AdvertScreen()
    {
        new CoveringScreen(BackButtonDisableReason.Advert).With(this).Named("Advert").Hidden().Blocking().Children(
            new BakedGraphic(DrawPicture).Out(out _picture),
            new Hill().At(0, 1260, 1080, 660),
            new Box { Colour = Palette.Ink.WithAlpha(190), Radius = 22 }.At(32, 46, 190, 60)
                .Children(Text("adverts.label", Letters.Condensed(34), TextAlign.Centre)),
            CloseButton().Out(out _close).At(960, 36, 84, 84),
            Text("adverts.boots.title", Letters.Dela(88), TextAlign.Centre).Out(out _title).At(50, 1290, 980, 130),
            Text("adverts.boots.text", Letters.Condensed(44, Palette.Quiet), TextAlign.Centre).Out(out _text).At(110, 1424, 860, 110),
            ProgressBar().Out(out _progress).At(190, 1668, 700, 20),
            Text(new LocTextData("adverts.rest", (int)Length), Letters.Condensed(40), TextAlign.Centre).Out(out _rest)
                .At(60, 1712, 960, 50),
            Button("adverts.collect", textSize: 54).Out(out _collect).At(190, 1640, 700, 132));
        _text.VerticalAlign = 0;
        _title.Wrap = false;
    }

    public bool IsPlaying => Object.Active;

    /// <summary>The player has seen all of it.</summary>
    public event Action? Ended;

    public event Action? Closed;

    public void Play()
    {
        // The counter isn't wrapped; the remainder picks the advert, so the fourth showing (3 % 3
        // = 0) starts again with the first.
        _advert = Advert.All[_next++ % Advert.All.Length];
        (_title.LocText, _text.LocText) = ($"adverts.{_advert.Name}.title", $"adverts.{_advert.Name}.text");
        (_watched, _shownRest) = (0, 0);
        // DrawPicture reads _advert, so the picture is renewed only after that is set.
        _picture.Renew();
        _collect.Object.Active = false;
        _progress.Object.Active = _rest.Object.Active = _close.Object.Active = true;
        Object.Active = true;
    }

    protected override void Awake()
    {
        _close.Clicked += Close;
        _collect.Clicked += Close;
    }

    protected override void Update()
    {
        // Checked before the time, so that Escape also works while the collect button is waiting.
        if (Runtime.Input.WasPressed("Escape"))
        {
            Close();
            return;
        }
        // Once the time is up, nothing below runs until Play resets it, so Ended is raised once a
        // showing.
        if (_watched >= Length)
            return;
        _watched += Runtime.Time.Delta;
        _progress.Value = _watched / Length;
        // Rounded up, so 7.5 seconds left read as 8. The text is set only when this number
        // changes, and _shownRest starts at 0 so that the first frame sets it.
        var rest = (int)MathF.Ceiling(Length - _watched);
        if (rest != _shownRest)
            _rest.LocText = new LocTextData("adverts.rest", _shownRest = rest);
        if (_watched < Length)
            return;
        _progress.Object.Active = _rest.Object.Active = _close.Object.Active = false;
        _collect.Object.Active = true;
        Ended?.Invoke();
    }

    void Close()
    {
        // Hidden first, so IsPlaying is already false for whoever hears Closed.
        Object.Active = false;
        Closed?.Invoke();
    }

    void DrawPicture(SKCanvas canvas, Vector2 size)
    {
        canvas.DrawColor(_advert.Rings[0]);
        using var paint = new SKPaint { IsAntialias = true };
        for (var i = 1; i < _advert.Rings.Length; i++)
        {
            paint.Color = _advert.Rings[i];
            // Each circle covers the middle of the one before. Six colours give radii from 800
            // down to 240; an eighth would get a negative one (940 - 7 * 140 = -40).
            canvas.DrawCircle(RingCentre.X, RingCentre.Y, 940 - i * 140, paint);
        }
        _advert.Draw(canvas);
    }

    [TestScene("advert-boots")]
    static SceneObject Boots() => Try(0, 3);

    [TestScene("advert-ball")]
    static SceneObject Leather() => Try(1, 6);

    [TestScene("advert-tea")]
    static SceneObject Tea() => Try(2, Length - 0.1f);

    static SceneObject Try(int advert, float watched)
    {
        var screen = new AdvertScreen { _next = advert };
        screen.Play();
        // Set after Play, which puts it back to 0. With 3 seconds watched, the countdown goes on
        // from 5.
        screen._watched = watched;
        return new SceneObject("Scene", screen);
    }
}
