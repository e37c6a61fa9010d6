/*
 * Shows the season's ticket with a bar whose experience climbs to a new value instead of jumping
 * there. Show fills in the texts and decides where the experience should go, RiseTo starts, skips
 * or replaces the movement, and the Glide reports its value to ShowExperience, which works out
 * milestones, hint and bar afresh from that number. The season and experience of the last model
 * are remembered, so that Show can tell another pass from a gain in the same one.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Client.Ui.Localisation;
using Fieldmark.Client.Ui.Rewards;
using Fieldmark.Game.Frontend.Manager;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The ticket of the season at home. Its stub leads to the pass and to the challenges.</summary>
public sealed class SeasonPassSummaryViewModel : ModelView<SeasonPassSummaryModel>
{
    const float Stub = 760, StubWidth = 256, Height = 212, RiseSeconds = 0.6f;

    /// <summary>Seconds by which the command that lets experience fly here may come after the state that has it already.</summary>
    const float CommandLag = 0.3f;

    /// <summary>Part of the bar that holds its figure. With less progress than this the figure stands beside it.</summary>
    const float RoomForFigure = 0.3f;

    /// <summary>The least of the bar that is filled, however little there is.</summary>
    const float LeastFilled = 0.08f;

    readonly Label _seasonTitle = Plain("", Letters.Dela(44, Palette.Ink));
    readonly Label _previousMilestoneText = Plain("", Letters.Figures(46)), _nextMilestoneText = Plain("", Letters.Figures(46));
    readonly Label _experience = Text("", Letters.Figures(36, Palette.Ink)), _hint = Text("", Letters.Condensed(30, Pieces.QuietOnChalk));
    readonly Label _passTitle = StubText("pass.title");
    readonly ProgressBar _milestoneProgressBar = new() { Colour = Palette.Flare, Track = Pieces.TrackOnChalk };
    readonly Countdown _seasonTimer = new("left", Letters.Condensed(32, Pieces.QuietOnChalk), "clock-countdown");
    readonly SceneObject _badge = Disc("gift", 52, Palette.Flare, Palette.Ink).Centred(52, 52, 1, 0, -10, 4).Hidden();
    readonly Button _passButton, _challengesButton;
    readonly Glide _shownExperience;
    string? _shownSeason;
    /// <summary>
    /// The full CurrentXP of the last model, not the number on the bar. Only a model that exceeds
    /// it makes the rise wait for CommandLag.
    /// </summary>
    int _knownExperience;

    public SeasonPassSummaryViewModel()
    {
        _seasonTitle.Wrap = false;
        _shownExperience = new Glide(this, ShowExperience);
        _passButton = StubButton("home-pass", "gift", _passTitle, _badge);
        _challengesButton = StubButton("home-challenges", "list-checks", StubText("challenges.title"));
        _milestoneProgressBar.Sized(0, 44).Grow().And(RewardTarget.ForExperience()).Children(_experience.Fill(new Insets(24, 0)));
        this.Children(
            Pieces.Ticket(Stub, Stub + StubWidth, Height),
            new Box { Colour = Palette.LampLip }.At(Stub + 12, Height / 2 - 2, StubWidth - 12, 4),
            SideBySide(16, _seasonTitle.Grow(), _seasonTimer).At(32, 20, 704, 62),
            SideBySide(20, _previousMilestoneText, _milestoneProgressBar, _nextMilestoneText).At(32, 102, 704, 48),
            _hint.At(32, 158, 704, 40),
            _passButton.At(Stub, 0, StubWidth, Height / 2),
            _challengesButton.At(Stub, Height / 2, StubWidth, Height / 2),
            _badge);
    }

    protected override void Awake()
    {
        _passButton.Clicked += () => Model?.OnPassClicked?.Invoke();
        _challengesButton.Clicked += () => Model?.OnChallengesClicked?.Invoke();
    }

    /// <summary>
    /// The bar's target is the shown value, held between CountedXP and CurrentXP and rounded up.
    /// Say it shows 100 and the state brings 150 with nothing under way: both bounds are 150, so a
    /// rise to 150 is set to start after 0.3 seconds. If the command then reports 50 under way,
    /// CountedXP falls to 100, the target is 100 again and the bar stays. Once the 50 have arrived,
    /// both bounds are 150 and it rises without delay.
    /// </summary>
    protected override void Show(SeasonPassSummaryModel model)
    {
        _seasonTitle.MaybeLocalise(model.Name, model.HasSeason ? "pass.title" : "pass.none");
        _seasonTimer.Wording = model.IsComing ? "starts" : "left";
        _seasonTimer.Model = model.TimeRemaining;
        _passTitle.LocText = model.HasUnclaimedRewards ? "pass.claim" : "pass.title";
        // What is known from the beginning, and another pass, are simply there.
        if (_shownSeason != model.Name)
            _shownExperience.Set(model.CountedXP);
        else
            RiseTo(
                MathF.Ceiling(Math.Clamp(_shownExperience.Value, model.CountedXP, model.CurrentXP)),
                delay: model.CurrentXP > _knownExperience ? CommandLag : 0);
        (_shownSeason, _knownExperience) = (model.Name, model.CurrentXP);
    }

    /// <summary>The state and the command tell of the same experience, in either order, and the bar must not run back between them.</summary>
    void RiseTo(float experience, float delay)
    {
        // A model with the same target may come in the middle of a rise. Starting again would
        // stretch the movement and repeat its delay.
        if (_shownExperience.IsMoving && _shownExperience.Target == experience)
            return;
        if (experience > _shownExperience.Value)
            _shownExperience.To(experience, RiseSeconds, Ease.InOut, delay).RunOn();
        else
            _shownExperience.Set(experience);
    }

    void ShowExperience(float experience)
    {
        if (Model is not { } model)
            return;
        // Texts and milestones use the whole number, cut off rather than rounded, so a level
        // counts as reached only when the glide gets there. The bar's share below takes the
        // fraction too and moves smoothly.
        var xp = (int)experience;
        var (previous, next) = model.MilestonesAround(xp);
        _experience.LocText = new("pass.xp", xp);
        // With levels at 100 and 200, 120 experience leaves 80 missing. The next milestone is no
        // longer ahead only when the last level has been passed and none repeats.
        _hint.LocText = !model.HasSeason ? "pass.soon" : next > xp ? new LocTextData("pass.missing", next - xp) : "pass.reached";
        ShowMilestone(_previousMilestoneText, previous, xp);
        ShowMilestone(_nextMilestoneText, next, xp);
        var share = SeasonPassLevelModel.Share(previous, next, experience);
        _milestoneProgressBar.Value = share;
        // The left edge of the figure, as a part of the bar. A share of 0.2 starts it at 0.2,
        // beside the filled part, and 0.02 starts it at 0.08; at 0 or from 0.3 on it has the whole
        // bar.
        _experience.Tied(new Vector2(share is > 0 and < RoomForFigure ? Math.Max(share, LeastFilled) : 0, 0), Vector2.One);
        model.OnExperienceShown?.Invoke(xp);
    }

    static void ShowMilestone(Label label, int milestone, int xp)
    {
        label.Text = Counts.InThousands(milestone);
        // A milestone that is met exactly counts as behind the player and goes quiet.
        label.Colour = milestone > xp ? Palette.Ink : Pieces.QuietOnChalk;
    }

    static Label StubText(LocalizedString text)
    {
        var label = Text(text, Letters.Bold(36, Palette.Ink));
        label.Wrap = false;
        return label;
    }

    /// <summary>
    /// The key names the button, its path in the configuration and its manager highlight, so all
    /// three change together. The highlights are switched by the configuration.
    /// </summary>
    static Button StubButton(string key, string icon, Label title, params SceneObject[] highlights)
    {
        // The hint is left out of the row's layout, so that icon and title stay centred, and is
        // hidden until the configuration shows it for a disabled button.
        var locked = LockedHint.UntilAcademy().And(new LayoutElement { Ignore = true }).Hidden();
        var configured = new ConfigurableObject($"/frontend/buttons/{key}")
        {
            DisabledAlpha = 0.35f,
            HighlightObjects = highlights,
            ShowOnDisabledObjects = [locked],
        };
        return new Button().Named(key).And(new Layer()).And(new ButtonAudio()).And(new PressLook())
            .And(configured).And(new ManagerHighlightObject(key))
            .And(new Row { Spacing = 10, Padding = new Insets(20, 0, 10, 0), Alignment = new Vector2(0.5f) })
            .Children(Icon(icon, 42, Palette.Ink), title, locked);
    }
}
