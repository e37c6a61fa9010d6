/*
 * Builds what the posters of the modes have in common: a baked picture, a hill with the title, a
 * lock, and buttons for play and information. Subclasses pass title, colours and figures to the
 * constructor, then add their subtitle and configuration in their own. Awake wires the clicks to
 * the model's actions, and Show is left to those whose model has more to display. The lock shares
 * the picture's Tone and dims it through that.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Configured;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>
/// The poster of a mode: footballers in front of rings, and the name and the way to play on a hill. All of it can be pressed.
/// </summary>
public abstract class MatchPanelViewModel<T> : ModelView<T> where T : MatchPanelModel
{
    /// <summary>Somebody on a poster, and where the hips are.</summary>
    protected readonly record struct Figure(Footballer Footballer, float X, float Y, float Scale);

    const float HillTop = 770;

    readonly Button _clickableArea = new();

    protected MatchPanelViewModel(LocalizedString title, IReadOnlyList<SKColor> colours, params Figure[] figures)
    {
        // The picture reaches to 772, two below the top of the hill, so that the two overlap.
        var picture = new BakedGraphic((canvas, _) => Draw(canvas, colours, figures)).At(0, 0, 1016, HillTop + 2);
        Lock = new PosterLock(picture.With(new Tone())).Hidden();
        MatchButton.Object.Get<ButtonAudio>()!.AudioEventOnClick = AudioIds.EVENTS.UI_BTN_TAB3_RELEASE;
        this.Children(
            _clickableArea.And(new ButtonAudio()).And(new PressLook { Target = MatchButton }).And(new Mask { Radius = 40 }).Children(
                picture,
                new Hill().At(0, HillTop, 1016, 322),
                Text(title, Letters.Dela(84)).At(40, 784, 936, 100)),
            Lock,
            InfoButton.Named("Info").At(896, 36, 84, 90),
            MatchButton.At(470, 946, 508, 116));
    }

    protected Button MatchButton { get; } = Button("home.play", textSize: 54, icon: "play");

    protected Button InfoButton { get; } = IconButton("info", ButtonLook.Chalk);

    protected PosterLock Lock { get; }

    /// <summary>Puts the line below the title.</summary>
    protected void Subtitle(SceneObject line) => Object.Add(line.At(42, 884, 934, 48));

    /// <summary>Says something short beside the button.</summary>
    protected void Note(string icon, LocalizedString text) => Object.Add(
        SideBySide(16, Disc(icon, 62, Palette.Panel, Palette.Quiet), Text(text, Letters.Condensed(32, Palette.Quiet)))
            .At(42, 946, 410, 110));

    /// <summary>Lets the configuration switch off both ways to play.</summary>
    protected void Configure(string key, params SceneObject[] whileDisabled) => MatchButton.And(
        new ConfigurableObject($"/frontend/buttons/{key}") { AdditionalButtons = [_clickableArea], ShowOnDisabledObjects = whileDisabled });

    protected void LockUntilAcademyIsCompleted()
    {
        Lock.Reason = "home.academyFirst";
        // The lock goes in as one of ShowOnDisabledObjects, so here the configuration brings it up
        // and not the model.
        Configure("disabled-until-academy-completed", Lock);
    }

    /// <summary>
    /// An override has to call this one, or play and info do nothing. The actions are looked up at
    /// the click, so a newer model needs no new wiring.
    /// </summary>
    protected override void Awake()
    {
        MatchButton.Clicked += () => Model?.OnMatchButtonClicked?.Invoke();
        // A press anywhere on the poster goes through the play button, so there is one place that
        // starts the match.
        _clickableArea.Clicked += MatchButton.Click;
        InfoButton.Clicked += () => Model?.OnInfoButtonClicked?.Invoke();
    }

    protected override void Show(T model) { }

    static void Draw(SKCanvas canvas, IReadOnlyList<SKColor> colours, Figure[] figures)
    {
        ColourRun.Draw(canvas, colours, 558, 470, 690, 190);
        foreach (var (footballer, x, y, scale) in figures)
        {
            // Save and Restore keep one figure's shift and scale from adding to the next. Shifting
            // first leaves x and y unscaled: a figure at 825, 690 with scale 1.15 has its origin
            // just there.
            canvas.Save();
            canvas.Translate(x, y);
            canvas.Scale(scale);
            footballer.Draw(canvas);
            canvas.Restore();
        }
    }
}
