/*
 * Shows the state of the turn from a TurnControlsModel and passes presses to the callbacks that
 * the model carries. Setting Model and calling TransitionToModel both end in Show, which stores
 * the model in _model and refreshes texts, buttons, tooltip and side. Update reads _model again
 * each frame for the countdown, the glow and the beat. Two things outlast a single Show: a press
 * that came too early waits in _isYieldDue, and a change of the buttons that was put off waits in
 * _offAt until Update finds it due.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Hud;

/// <summary>The row between pitch and hand: time, phase and turn, and the buttons, which make way while the opponent plays.</summary>
public sealed class TurnControlsViewModel : Component, IAnimatedViewModel<TurnControlsModel?>
{
    const float Top = 1222, Height = 112;

    /// <summary>How long an action may stay unanswered before the button shows that it waits.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);

    /// <summary>How long the buttons stay as they were after an action: most answers are there, and shown, by then.</summary>
    const float Unnoticed = 1;

    /// <summary>What the right of the row holds: the buttons, nothing, or word that the opponent plays.</summary>
    const float PlayersTurn = 0, NobodysTurn = 0.5f, OpponentsTurn = 1;

    readonly TimeRing _inputTimer = new();
    readonly Label _phaseText = Text("", Letters.Dela(40)), _turnText = Text("", Letters.Condensed(34, Palette.Quiet));

    /// <summary>For the help desk: nobody who plays needs to read it.</summary>
    readonly Label _matchIdText = Plain("", Letters.Condensed(24, Palette.Quiet.WithAlpha(130)), TextAlign.Right);

    readonly Box _glow = new() { Colour = Palette.Lamp, Radius = 38 };
    /// <summary>
    /// A child of the end-turn button; ShowWaiting swaps it with the button's label.
    /// </summary>
    readonly SceneObject _loadingImage = new LoadingBall(32).Centred(64, 64, y: -5).Hidden();
    /// <summary>
    /// Its Target doubles as the record of the side that the row shows, which Update and ShowSide
    /// read back.
    /// </summary>
    readonly Glide _whoseTurn;
    ITooltipService? _tooltipService;
    IFtueAnalyticsDataService? _ftueAnalytics;
    INetworkTimeService? _networkTime;
    IMatchService? _matchService;
    TurnControlsModel? _model;
    TooltipHandle? _tooltipHandle;
    /// <summary>
    /// The second that was beaten last. Update runs far more often than once a second and compares
    /// against it.
    /// </summary>
    int _lastBeat;

    /// <summary>The button to end the turn was pressed before the last action had been answered.</summary>
    bool _isYieldDue;

    /// <summary>What was asked last.</summary>
    string? _requestId;

    /// <summary>
    /// When the buttons take over the state of _model. Infinity means that nothing is pending, as
    /// the clock never reaches it.
    /// </summary>
    double _offAt = double.PositiveInfinity;

    public TurnControlsViewModel()
    {
        YieldButton = Button("hud.endTurn", textSize: 44).At(752, Top, 304, Height).Children(_loadingImage);
        YieldButton.Label().SmallestScale = 0.7f;
        YieldButton.Object.Get<ButtonAudio>()!.AudioEventOnClick = AudioIds.EVENTS.UI_BTN_ENDTURN_RELEASE;
        YieldButton.Clicked += Yield;
        SurrenderButton = IconButton("flag-pennant").At(632, Top, 104, Height);
        SurrenderButton.Clicked += () => _model?.SurrenderClicked?.Invoke();
        // The callbacks are looked up at the moment of the press, so they belong to the latest
        // model.
        YieldButton.And(new PanelSign(button => Refuse(YieldButton, button, _model?.YieldRefused)));
        SurrenderButton.And(new PanelSign(button => Refuse(SurrenderButton, button, _model?.SurrenderRefused)));
        (_phaseText.Wrap, _turnText.Wrap, _matchIdText.Wrap, _matchIdText.SmallestScale) = (false, false, false, 0.5f);

        var buttons = new SceneObject("Buttons", _glow.At(742, Top - 10, 324, Height + 20).Hidden(), SurrenderButton, YieldButton);
        var waiting = new Box { Colour = Palette.Sky, Radius = 56 }.At(632, Top + 8, 424, Height - 16).Hidden().Children(
            Text("hud.opponentTurn", Letters.Dela(36, Palette.Ink), TextAlign.Centre).Fill(new Insets(24, 0, 24, 4)));
        // Runs from 0 to 1. At 0.5 both halves are off: the buttons have moved by 460, so the
        // leftmost starts at 632 + 460 = 1092, and the sign for the opponent starts there too.
        _whoseTurn = new Glide(this, turn =>
        {
            // One leaves over the right edge, then the other comes.
            buttons.Moved(920 * Math.Min(turn, NobodysTurn), 0).Active = turn < NobodysTurn;
            // 844 is the middle of the sign, 632 + 424 / 2. It is reached at 1; at 0.5 and below
            // the sign stands 460 further right.
            waiting.Moved(844 + 920 * Math.Min(1 - turn, NobodysTurn), Top + Height / 2).Object.Active = turn > NobodysTurn;
        });
        this.Children(
            new Box { Colour = Palette.Ink, Radius = 56 }.At(24, Top, 440, Height).And(new HitArea()).And(new PanelSign(Explain)).Children(
                _inputTimer.At(6, 6, 100, 100),
                new Column { Alignment = new Vector2(0, 0.5f) }.Fill(new Insets(126, 0, 24, 0))
                    .Children(_phaseText.Tall(48), _turnText.Tall(40))),
            buttons, waiting, _matchIdText.At(752, Top + Height + 4, 304, 30));
    }

    public Button YieldButton { get; }

    public Button SurrenderButton { get; }

    /// <summary>
    /// Setting it jumps: with 0 seconds the buttons change at once and the side changes without a
    /// sound.
    /// </summary>
    public TurnControlsModel? Model
    {
        get => _model;
        set => Show(value, seconds: 0);
    }

    /// <summary>
    /// The task is complete before the slide has ended, so a caller that awaits it isn't held up by
    /// the animation.
    /// </summary>
    public Task TransitionToModel(TurnControlsModel? newModel)
    {
        Show(newModel, seconds: 0.35f);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Each service may be null. Without network time the local clock counts, and without the
    /// tooltip or analytics service no hint is shown.
    /// </summary>
    void Initialise(ITooltipService? tooltips, IFtueAnalyticsDataService? ftueAnalytics, INetworkTimeService? time, IMatchService? match) =>
        (_tooltipService, _ftueAnalytics, _networkTime, _matchService) = (tooltips, ftueAnalytics, time, match);

    protected override void Start() => _matchService?.LastActionTimestamp
        .Select(static sent => sent > 0).Lasting(Patience, Runtime).Subscribe(ShowWaiting, Destroyed);

    protected override void Update()
    {
        // A finite _offAt is set only in Show, after _model has been stored, so there is a model
        // here.
        if (Runtime.Time.Now >= _offAt)
            AllowButtons(_model!);
        var left = SecondsLeft();
        // A result above 0 implies a model with a deadline. With an alert time of 10, 10.4 seconds
        // left round up to 11 and don't press yet, while 10 do. An alert time of 0 can't be met.
        var presses = left > 0 && left <= _model!.AlertTimeSeconds;
        _inputTimer.Colour = presses ? Palette.Error : _whoseTurn.Target == OpponentsTurn ? Palette.Sky : Palette.Lamp;
        _glow.Object.Active = _model is { CanYield: true } && (presses || _model.Tooltip != null);
        // Swings between 0.3 and 1.
        if (_glow.Object.Active)
            _glow.Alpha = 0.65f + 0.35f * MathF.Cos(MathF.Tau * (float)Runtime.Time.Calm);
        if (!presses || left == _lastBeat)
            return;
        _lastBeat = left;
        _inputTimer.Beat();
        this.PostSound("TIME_RUNNING_OUT");
    }

    /// <summary>Of the player's own time; 0 when he has no deadline.</summary>
    int SecondsLeft() => _model is { IsPlayersTime: true, InputTimeModel.Deadline: { } deadline }
        ? (int)Math.Ceiling((deadline - (_networkTime?.Date ?? Runtime.TimeProvider.GetUtcNow().UtcDateTime)).TotalSeconds)
        : 0;

    void Show(TurnControlsModel? model, float seconds)
    {
        // Null leaves the row as it was, with the last model still in force.
        if (model == null)
            return;
        _model = model;
        // Not every server counts the turns of extra time by themselves.
        var text = model.ExtraTimeNow ? "hud.extraTurn" : model.IsBeforeBreak ? "hud.turnBeforeBreak" : "hud.turn";
        // In extra time the count starts over: turn 32 of 30 with 4 extra turns reads 2 of 4. With
        // 0 extra turns the other branch caps it at 30 of 30. The test for more than 0 also keeps
        // Clamp from getting an upper bound below 1, on which it throws.
        _turnText.LocText = model is { ExtraTimeNow: true, ExtraTurns: > 0 and var turns }
            ? Turn(text, Math.Clamp(model.TurnNumber - model.MaxTurns, 1, turns), turns)
            : Turn(text, Math.Min(model.TurnNumber, model.MaxTurns), model.MaxTurns);
        _phaseText.LocText = PhaseBannerViewModel.TitleOf(model.CurrentPhase);
        _phaseText.Object.Active = model is { ShowPhase: true, CurrentPhase: not GamePhase.Invalid };
        _matchIdText.Text = model.MatchId;
        _inputTimer.Model = model.InputTimeModel;
        // Only an animated change after an action is put off. Until then the button can still be
        // pressed, and Yield notes such a press. Any model that doesn't meet the condition applies
        // at once and drops the delay.
        if (model.HasActed && seconds > 0 && YieldButton.Interactable)
            _offAt = Runtime.Time.Now + Unnoticed;
        else
            AllowButtons(model);
        ShowTooltip(model);
        ShowSide(model, seconds);
        // The early press and the last request have to survive until a model without an unanswered
        // action arrives.
        if (model.HasActed)
            return;
        // Whoever is asked the same once more, because his move was refused, may want another one before his turn ends.
        var yields = _isYieldDue && model.CanYield && model.RequestId != _requestId;
        (_isYieldDue, _requestId) = (false, model.RequestId);
        // The flag is already cleared, so one early press ends at most one turn. Pressed after
        // request "a" was answered, it counts if "b" comes next and allows yielding, and lapses if
        // "a" returns.
        if (yields)
            Yield();
    }

    void AllowButtons(TurnControlsModel model)
    {
        // Without this Update would come back here each frame.
        _offAt = double.PositiveInfinity;
        (YieldButton.Interactable, SurrenderButton.Interactable) = (model.CanYield, model.CanSurrender);
    }

    /// <summary>
    /// Reached by a click and, for a press made too early, from Show.
    /// </summary>
    void Yield()
    {
        if (_model is { HasActed: true })
        {
            _isYieldDue = true;
            return;
        }
        // Blocks a second click until a model sets the button again.
        YieldButton.Interactable = false;
        _model?.YieldClicked?.Invoke();
    }

    void Refuse(Button button, SceneObject place, Action<SceneObject>? refuse)
    {
        // A button that is on is handled by its Clicked event, and outside the player's turn a
        // press stays silent.
        if (button.Interactable || _model is not { PlayerTurn: true })
            return;
        this.PostSound(AudioIds.EVENTS.NOT_ALLOWED);
        refuse?.Invoke(place);
    }

    void Explain(SceneObject phase)
    {
        if (_model is not { ShowPhase: true, PhaseRule: { } rule })
            return;
        this.PostSound(AudioIds.EVENTS.UI_CARD_TAP);
        _model.Explain?.Invoke(rule, phase);
    }

    static LocTextData Turn(LocalizedString text, int turn, int turns) => new(text, Values(("Turn", turn), ("MaxTurns", turns)));

    void ShowSide(TurnControlsModel model, float seconds)
    {
        // Between two requests neither turn flag is set, so the phase decides whether the row
        // empties or stays.
        var side = model switch
        {
            { PlayerTurn: true } => PlayersTurn,
            { OpponentTurn: true } => OpponentsTurn,
            { CurrentPhase: GamePhase.Invalid } => NobodysTurn,
            // Between two moves of one phase the row stays as it is: it would swing to and fro.
            _ => _whoseTurn.Target,
        };
        // Show runs for each model, so an unchanged side must neither start the slide again nor
        // repeat its sound.
        if (side == _whoseTurn.Target)
            return;
        if (seconds > 0 && side != NobodysTurn)
            this.PostSound(side == PlayersTurn ? AudioIds.EVENTS.UI_WIPEHUD_SMALL_IN : AudioIds.EVENTS.UI_WIPEHUD_SMALL_OUT);
        _whoseTurn.To(side, seconds, Ease.InOut).RunOn();
    }

    void ShowWaiting(bool isWaiting) => (_loadingImage.Active, YieldButton.Label().Object.Active) = (isWaiting, !isWaiting);

    void ShowTooltip(TurnControlsModel model)
    {
        if (_tooltipService == null || _ftueAnalytics == null)
            return;
        // The old hint goes first, even if the new model has the same text, so that one handle at
        // most is kept.
        _tooltipHandle?.Clear();
        _tooltipHandle = model.Tooltip is { } text
            ? _tooltipService.CreateTooltip(text, _ftueAnalytics.FtueEndTurn).WithTarget(YieldButton).Show()
            : null;
        if (!_tooltipService.ShouldSendFtueEvent())
            return;
        // Only the hints of this button raise the number; the event below is sent either way.
        if (TurnControlsModel.Tooltips.Values.Any(_tooltipService.LastTooltipHandleEquals))
            _ftueAnalytics.FtueEndTurnNumber++;
        _tooltipService.SendFtueEvent();
    }
}
