/*
 * Builds two faces for a challenge slot, a ticket and a dashed outline with a countdown, and keeps
 * both for the view's whole life. Show fills them from the model, picks one by its Active flag and
 * sets the height to match. It also remembers the last challenge's id, so that only a change of
 * challenge plays the unfolding. A press on the refresh button goes back through the model's
 * callback.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Challenges;

/// <summary>A challenge as a ticket with its experience on the stub, or the empty place where the next one will lie.</summary>
public sealed class ChallengeSlotViewModel : ModelView<ChallengeSlotModel>
{
    /// <summary>
    /// Stub is where the stub begins, measured from the left: 786 and the 230 of its labels make up
    /// the ticket's width of 1016.
    /// </summary>
    const float Stub = 786, ActiveHeight = 272, WaitingHeight = 188;

    static readonly ButtonLook Pale = new(Pieces.TrackOnChalk, ButtonLook.Chalk.Lip, Palette.Ink);
    /// <summary>
    /// Dashes of 16 with gaps of 10, shared by all slots since it never changes.
    /// </summary>
    static readonly SKPathEffect Dashes = SKPathEffect.CreateDash([16, 10], 0);

    readonly Label _activeTitleText = Plain("", Letters.Dela(48, Palette.Ink));
    readonly Label _descriptionText = Plain("", Letters.Condensed(40, Pieces.QuietOnChalk));
    readonly Label _progressText = Plain("", Letters.Figures(58, Palette.Ink));
    readonly Label _pointsText = Plain("", Letters.Figures(96, Palette.Ink), TextAlign.Centre);
    readonly ProgressBar _progressBar = new() { Track = Pieces.TrackOnChalk };
    readonly Countdown _nextChallengeTimer = new("plain", Letters.Dela(44));
    readonly Button _refreshButton = IconButton("arrows-clockwise", Pale, 44);
    readonly SceneObject _ticket, _waiting;
    readonly Glide _turn;
    string? _shownId;

    public ChallengeSlotViewModel()
    {
        _activeTitleText.Wrap = _descriptionText.Wrap = false;
        _ticket = Pieces.Ticket(Stub, 1016, ActiveHeight).Children(
            _activeTitleText.At(36, 28, 620, 64),
            _descriptionText.At(38, 104, 724, 54),
            _progressBar.At(36, 182, 560, 56),
            _progressText.At(616, 178, 150, 64),
            _refreshButton.Named("Replace").At(676, 24, 84, 88),
            _pointsText.At(Stub, 56, 230, 104),
            Text("challenges.xp", Letters.Bold(42, Palette.Ink), TextAlign.Centre).At(Stub, 160, 230, 52));
        _waiting = new CustomGraphic(DrawOutline).Children(
            new Row { Spacing = 32, Alignment = new Vector2(0.5f) }.Children(
                Icon("hourglass-simple-medium", 68, Palette.Line),
                new Column { Alignment = new Vector2(0, 0.5f) }.Children(
                    _nextChallengeTimer, Text("challenges.until", Letters.Condensed(36, Palette.Quiet)))));
        // Scales only the height: 0 is folded flat, 1 is full size.
        _turn = new Glide(this, turned => _ticket.Scale = new Vector3(1, turned, 1));
        this.Children(_ticket, _waiting);
    }

    /// <summary>
    /// Reads the model at the moment of the click, so one subscription serves every later model.
    /// </summary>
    protected override void Awake() => _refreshButton.Clicked += () => Model?.OnRefreshPressed?.Invoke();

    protected override void Show(ChallengeSlotModel model)
    {
        var challenge = model.Challenge;
        this.Tall(model.Active ? ActiveHeight : WaitingHeight);
        (_ticket.Active, _waiting.Active) = (model.Active, !model.Active);
        // Set for an active challenge too, though only the waiting face shows it.
        _nextChallengeTimer.Model = Countdown.Until(challenge.CooldownTime);
        _activeTitleText.Text = challenge.Title;
        _descriptionText.Text = challenge.Description;
        // At 3 of 5 the bar stands at 0.6. The cast keeps the fraction, and the lower bound of 1
        // avoids dividing by zero when the target is 0.
        _progressBar.Value = (float)challenge.Value / Math.Max(1, challenge.Target);
        _progressBar.Colour = challenge.Value >= challenge.Target ? Palette.Go : Palette.Flare;
        _progressText.Text = $"{challenge.Value}/{challenge.Target}";
        _pointsText.Text = $"+{challenge.RewardXp}";
        _refreshButton.Object.Active = model.CanRefresh;
        // While the replacement is under way the button stays visible but can't be pressed again.
        _refreshButton.Interactable = !model.IsRefreshing;
        // The first challenge appears without the effect, and so does mere progress on the same
        // one: going from 3/5 to 4/5 keeps the id.
        if (_shownId != null && _shownId != challenge.Id)
        {
            // Another challenge unfolds, or nobody would see that it is another.
            _turn.Set(0);
            _turn.To(1, 0.3f, Ease.Spring).RunOn();
        }
        // Must come after the comparison above, or no change would ever be noticed.
        _shownId = challenge.Id;
    }

    static void DrawOutline(Painter painter, Vector2 size)
    {
        var paint = painter.Stroke(Palette.Raised, 6);
        paint.PathEffect = Dashes;
        // Inset by 3, half the stroke's width of 6, so that the outline stays inside the slot.
        painter.Canvas.DrawRoundRect(3, 3, size.X - 6, size.Y - 6, 30, 30, paint);
        // Taken off again, so that the paint doesn't carry the dashes into another stroke.
        paint.PathEffect = null;
    }
}

/// <summary>The challenges one below the other.</summary>
public sealed class ChallengeSlotContainerViewModel
    : BaseContainerViewModel<ChallengeSlotViewModel, ChallengeSlotContainerModel, ChallengeSlotModel>;
