/*
 * Plays the phrases of a ManagerModel one after another: TransitionToModel sets a phrase, fades
 * its text in and waits until a press sets _nextPressed. LateUpdate runs beside it and derives the
 * spotlight, the height of the speech and the figure from the fields that SetPhrase fills. After
 * the last phrase everything fades out and OnFinishedSequence is called. If the pointer was then
 * on the lit control, PressWhenGone passes the press on once this component is destroyed.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Manager;

/// <summary>The manager and his speech. A press anywhere brings the next phrase. He keeps clear of what he speaks of.</summary>
public sealed class ManagerViewModel : Component, IAnimatedViewModel<ManagerModel>
{
    const float SpeechTop = 1440, SpeechHeight = 372, FigureHeight = 710, Darkness = 0.66f;

    /// <summary>Whoever presses a control that is lit means it. On anything larger people press only to go on.</summary>
    const float LargestControl = 300;

    readonly Label _managerText = Plain("", Letters.Condensed(50, Palette.Ink));
    readonly Spotlight _spotlight = new(darkness: 0);
    readonly Layer _speaker = new() { Alpha = 0 };
    readonly SceneObject _managerBlock;
    readonly Glide _shown, _said, _speechTop;
    ManagerHighlightObject? _highlighted;
    ManagerPhrase? _phrase;
    ISceneNavigator? _navigator;
    bool _nextPressed;

    public ManagerViewModel()
    {
        // One value drives both fades: at 0.5 the spotlight has an alpha of 0.33 and the speaker
        // 0.5.
        _shown = new Glide(this, shown => (_spotlight.Alpha, _speaker.Alpha) = (Darkness * shown, shown));
        _said = new Glide(this, said => _managerText.Colour = Palette.Ink.WithAlpha((byte)(255 * said)));
        // Nothing happens on a change, because LateUpdate reads the value itself.
        _speechTop = new Glide(this, static _ => { }, SpeechTop);
        _managerText.VerticalAlign = 0;
        _managerBlock = new SceneObject("Manager",
            RingsAround(new Vector2(330, 1200), 470, 290, [Palette.Panel, Palette.Raised, Palette.Line]),
            new Mask().Tall(SpeechTop + 100).Children(new BakedGraphic(DrawManager).At(0, 940, Stage.Width, 600)));
        var anywhere = new Button().And(new ButtonAudio());
        var next = Button("manager.next", textSize: 36).At(740, 262, 220, 84);
        anywhere.Clicked += Next;
        next.Clicked += Next;
        this.Children(_spotlight, anywhere.And(new PressLook { Target = next }).Children(_speaker.Children(
            _managerBlock,
            new Box { Colour = Palette.Chalk, Radius = 48 }.At(40, SpeechTop, 1000, SpeechHeight).Children(
                new Box { Colour = Palette.Lamp, Radius = 28 }.At(44, -44, 480, 88).Children(
                    Text("manager.name", Letters.Dela(44, Palette.Ink), TextAlign.Centre).Fill(new Insets(20, 0))),
                _managerText.At(48, 70, 904, 186),
                next))));
    }

    public ManagerModel Model { get; set; } = null!;

    void Initialise(ISceneNavigator? navigator) => _navigator = navigator;

    public async Task TransitionToModel(ManagerModel newModel)
    {
        Model = newModel;
        await Runtime.Frames.Until(() => IsLive, Destroyed);
        foreach (var phrase in newModel.Phrases)
        {
            // A phrase without a text is passed over and asks for no press.
            if (newModel.TextOf(phrase) is not { } text)
                continue;
            SetPhrase(phrase, text);
            _shown.To(1, 0.25f).RunOn();
            // A double click must not skip a phrase unread.
            _said.Set(0);
            await _said.To(1, 0.3f);
            Destroyed.ThrowIfCancellationRequested();
            // Cleared only after the fade, so presses made during it are dropped.
            _nextPressed = false;
            await Runtime.Frames.Until(() => _nextPressed, Destroyed);
        }
        // Both are taken before the fade: _highlighted is cleared below, and the pointer may move
        // on meanwhile.
        var (lit, place) = (_highlighted, Runtime.Input.Position);
        if (lit?.Object.StageRect.Contains(place.X, place.Y) == true)
            PressWhenGone(lit, place);
        _highlighted = null;
        // The time shrinks with what is visible: 0.12 from full, and 0 when no phrase was shown.
        await _shown.To(0, 0.12f * _shown.Value);
        Destroyed.ThrowIfCancellationRequested();
        newModel.OnFinishedSequence();
    }

    // The page below may still be sliding into its place.
    protected override void LateUpdate()
    {
        _spotlight.Place = _highlighted is { IsLive: true } ? _highlighted.Object.StageRect : null;
        if (_phrase == null || _shown.Target == 0)
            return;
        // Without a lit place the comparison with null is false, so the speech keeps its usual
        // height.
        var isInTheWay = _spotlight.Place?.Bottom > SpeechTop - FigureHeight;
        // The limit is 1440 - 710 = 730. A place from 256 to 468 leaves the speech at 1440. One
        // from 1100 to 1300 is in the way, so the speech goes to 1100 - 56 - 372 = 672, which is
        // too high for the figure, and he is hidden. The lower bound of 60 keeps the speech on the
        // stage when the place begins near the top.
        var speechTop = isInTheWay ? Math.Clamp(_spotlight.Place!.Value.Top - 56 - SpeechHeight, 60, SpeechTop) : SpeechTop;
        // Compared with the target, not the value, so a glide under way isn't started anew in each
        // frame. While he is still appearing the speech jumps to its place.
        if (speechTop != _speechTop.Target)
            _speechTop.To(speechTop, _shown.Value < 1 ? 0 : 0.25f).RunOn();
        // The children are laid out for SpeechTop, so only the difference is applied, plus an
        // offset that falls from 60 to 0 as he appears.
        _speaker.Moved(0, _speechTop.Value - SpeechTop + 60 * (1 - _shown.Value));
        _managerBlock.Active = _phrase is { ImageVariant: > 0, Position: not ManagerPosition.Hidden } && speechTop > FigureHeight;
    }

    void Next() => _nextPressed = true;

    /// <summary>The press that ended his speech has met a control that he spoke of, so it does what it would have done there.</summary>
    async void PressWhenGone(ManagerHighlightObject lit, Vector2 place)
    {
        // Kept in locals, because the rest runs after this component is destroyed.
        var (runtime, navigator) = (Runtime, _navigator);
        await runtime.Frames.Until(() => IsDestroyed);
        if (navigator?.IsInFront(lit) == true && runtime.Input.FindAt(place)?.GetInParents<Button>() is { } button
            && button.Object.StageRect.Height <= LargestControl)
            button.Click();
    }

    /// <summary>
    /// Takes the first live mark that bears the phrase's name. An empty name or no match gives
    /// null, and LateUpdate then lights nothing.
    /// </summary>
    void SetPhrase(ManagerPhrase phrase, string text)
    {
        (_phrase, _managerText.Text) = (phrase, text);
        _managerBlock.Scale = new Vector3(phrase.Position == ManagerPosition.Right ? -1 : 1, 1, 1);
        _highlighted = string.IsNullOrEmpty(phrase.HighlightObject)
            ? null
            : Runtime.Scenes.FindAll<ManagerHighlightObject>()
                .FirstOrDefault(mark => mark.IsLive && mark.ObjectName == phrase.HighlightObject);
        _highlighted?.Highlighted?.Invoke();
    }

    static void DrawManager(SKCanvas canvas, Vector2 size)
    {
        canvas.Translate(330, 700);
        canvas.Scale(1.95f);
        Footballer.Manager.Draw(canvas);
    }
}
