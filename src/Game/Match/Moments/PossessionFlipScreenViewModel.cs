/*
 * Plays the possession flip as one timed clip over the pitch and then closes a curtain on it.
 * TransitionToModel lays out the new model, waits for the clip and ends with TransitionOut. The
 * clip's tracks move the parts and its events fire sounds, the tutorial check and the verdict.
 * These callbacks read _shown, so Layout has to run before the clip starts. Skip cuts the clip
 * short but still goes through the verdict and the curtain.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Tutorial;

namespace Fieldmark.Game.Match.Moments;

/// <summary>Both teams turn a card, and the higher skill gets the ball. The player may skip it.</summary>
public sealed class PossessionFlipScreenViewModel : Component, IAnimatedViewModel<PossessionFlipScreenModel?>
{
    /// <summary>
    /// The ribbon rolls in from 1.55 to 1.95 seconds and then stands for one more second, until the
    /// clip ends at 2.95.
    /// </summary>
    const float TransitionHoldLength = 0.05f, VerdictTime = 1.55f, VerdictStands = 1.95f, FlipSeconds = 2.95f, BallRadius = 106;

    /// <summary>
    /// Each track lists times with the share at that time. The numbers finish counting at 1.3 and
    /// the tutorial check comes at 1.35, so its pause holds on finished numbers with the verdict at
    /// 1.55 still to come. The clip is static, so its callbacks get the view as an argument.
    /// </summary>
    static readonly Clip<PossessionFlipScreenViewModel> Flip = new Clip<PossessionFlipScreenViewModel>("flip", FlipSeconds)
        .Track(static (view, share) => view._ground.Close(share), (0, 0f), (0.3f, 1f, Ease.Out))
        .Track(static (view, share) => view.EnterNameplates(share), (0.15f, 0f), (0.45f, 1f, Ease.Out))
        .Track(static (view, share) => view.BothCards(card => card.Enter(share)), (0.15f, 0f), (0.5f, 1f, Ease.Spring))
        .Track(static (view, share) => view.BothCards(card => card.Turn(share)), (0.65f, 0f), (1f, 1f, Ease.InOut))
        .Track(static (view, share) => view.BothCards(card => card.CountUp(share)), (0.9f, 0f), (1.3f, 1f))
        .Track(static (view, share) => view.RollIn(share), (VerdictTime, -1f), (VerdictStands, 0f, Ease.Out))
        .Event(0, static view => view.PostSound(AudioIds.EVENTS.UI_MTCH_CONTEST_USERWHOOSHIN))
        .Event(0.1f, static view => view.PostSound(AudioIds.EVENTS.CWD_MTCH_CONTEST_POSSESSIONBUILDUP))
        .Event(0.3f, static view => view.PostSound(AudioIds.EVENTS.UI_MTCH_CONTEST_CARDWHOOSHIN))
        .Event(0.65f, static view => view.PostSound(AudioIds.EVENTS.CARDFLIP))
        .Event(1.35f, static view => view.CheckForFtue())
        .Event(VerdictTime, static view => view.ShowVerdict());

    readonly DuelGround _ground = new();
    readonly PlayerNameplateViewModel _playerNameplate = new(), _opponentNameplate = new();
    readonly PossessionFlipCardViewModel _playerCard = new(true), _opponentCard = new(false);
    readonly ResultRibbon _ribbon = new(958, 176, 72, indent: 240);
    readonly FtuePopupViewModel _ftuePopup = new("possession.tutorial.title", "possession.tutorial.text");
    readonly TransitionScreenViewModel _transitionScreen = Staging.Curtain();
    readonly Button _skipButton;
    readonly SceneObject _root, _ball;
    readonly ClipPlayer _animation;
    /// <summary>
    /// _model changes only when a transition is over, so while the clip runs the model on screen is
    /// in _shown.
    /// </summary>
    PossessionFlipScreenModel? _model, _shown;
    bool _hasVerdict;

    public PossessionFlipScreenViewModel()
    {
        _ball = Figures.Ball(BallRadius).Centred(2 * BallRadius, 2 * BallRadius);
        // The ball is a child of the ribbon, so it slides along with it and RollIn only has to
        // turn it.
        _ribbon.Ribbon.Children(new Box { Colour = Palette.Ink, Radius = 124 }.Centred(248, 248, 0, x: 182).Children(_ball));
        _skipButton = new Button().And(new ButtonAudio()).And(new PressLook()).And(new Box { Colour = Palette.Ink, Radius = 48 })
            .At(780, 1580, 260, 96).Children(new Row { Spacing = 14, Alignment = new Vector2(0.5f) }
                .Children(Text("possession.skip", Letters.Bold(44)), Icon("caret-right", 36)));
        _skipButton.Clicked += Skip;
        _root = new SceneObject("Possession flip",
            _ground, _opponentCard, _playerCard, _opponentNameplate.At(40, 36, 1000, 158), _playerNameplate.At(40, 1722, 1000, 158),
            _skipButton, _ribbon, _ftuePopup.Hidden()).Blocking().Hidden();
        _animation = new ClipPlayer(this, Flip);
        // The curtain is a sibling of _root, not a child, so it stays up when TransitionOut
        // switches _root off.
        this.And(_animation).Children(_root, _transitionScreen);
    }

    public PossessionFlipScreenModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            // A model assigned directly counts as already seen, so the screen is put away without
            // playing anything.
            if (value != null)
                _root.Active = false;
        }
    }

    /// <summary>
    /// Null is ignored and leaves the current model in place. A model without a decided flip is
    /// stored at once, with nothing shown.
    /// </summary>
    public async Task TransitionToModel(PossessionFlipScreenModel? newModel)
    {
        if (newModel == null)
            return;
        if (newModel.PossessionDecided)
        {
            Layout(newModel);
            await _animation.PlayThrough(Flip, VerdictStands, FlipSeconds);
            await TransitionOut();
        }
        _model = newModel;
    }

    /// <summary>
    /// The team that kicks off gets the winner's look, so a draw settled by the empty deck
    /// highlights one side too. Layout must have set _shown.
    /// </summary>
    public void TriggerSkillHighlight()
    {
        _playerCard.TriggerHighlightAnim(_shown!.PlayerKicksOff);
        _opponentCard.TriggerHighlightAnim(!_shown.PlayerKicksOff);
    }

    /// <summary>Holds the flip while the academy explains it.</summary>
    public void CheckForFtue()
    {
        if (_shown is not { ShowFtue: true })
            return;
        // The clip stands still at speed 0, and with it the wait in TransitionToModel, until
        // closing the popup sets the speed back to 1.
        _animation.Speed = 0;
        _ftuePopup.Model = new FtuePopupModel { OnClosed = () => (_ftuePopup.Object.Active, _animation.Speed) = (false, 1) };
        _ftuePopup.Object.Active = true;
    }

    public void PlayWinLoseAudio()
    {
        this.PostSound(AudioIds.EVENTS.UI_MTCH_CONTEST_RESULTWHOOSH);
        this.PostSound(_shown!.PlayerKicksOff
            ? AudioIds.EVENTS.CWD_MTCH_CONTEST_POSSESSIONCHEER
            : AudioIds.EVENTS.CWD_MTCH_CONTEST_POSSESSIONAWW);
    }

    void Layout(PossessionFlipScreenModel model)
    {
        (_shown, _hasVerdict) = (model, false);
        (_playerNameplate.Model, _opponentNameplate.Model) = (model.PlayerNameplate, model.OpponentNameplate);
        // The card views still carry the verdict of the flip before.
        BothCards(static card => card.ResetHighlight());
        (_playerCard.Model, _opponentCard.Model) = (model.PlayerCard, model.OpponentCard);
        // The draw cases hold only when no team won, so what falls through to the last arm is a
        // win for the opponent.
        var text = model switch
        {
            { PlayerWon: true } => "possession.playerWon",
            { PlayerHasPocessionOnDrew: true } => "possession.playerOnDraw",
            { OpponentHasPocessionOnDrew: true } => "possession.opponentOnDraw",
            _ => "possession.opponentWon",
        };
        var winner = model.PlayerWon ? model.PlayerNameplate : model.OpponentNameplate;
        // The colours go by who kicks off, so a draw in the player's favour looks like a win.
        _ribbon.Say(new(text, Values(("Name", winner?.Name))), BannerColours.Of(model.PlayerKicksOff));
        // With the tutorial due there is no skipping, or the player could jump past its check at
        // 1.35 seconds.
        _skipButton.Object.Active = !model.ShowFtue;
        _root.Active = true;
    }

    /// <summary>Ends only the wait for the clip: the result is shown as the curtain closes, and the match goes on as usual.</summary>
    void Skip()
    {
        // The button can still be pressed while the curtain closes, when the clip is already over.
        if (!_animation.IsPlaying)
            return;
        // Puts the tracks at their end values, with the ribbon fully in, before the clip is
        // stopped.
        _animation.NormalisedTime = 1;
        // Makes sure of the verdict even if the jump passes over its event. If the event has
        // fired, _hasVerdict makes this call do nothing.
        ShowVerdict();
        _animation.Stop();
    }

    async Task TransitionOut()
    {
        await _transitionScreen.Cover();
        // Switched off only once the curtain covers it, so the change to the pitch isn't seen.
        _root.Active = false;
        await this.Wait(TransitionHoldLength);
        await _transitionScreen.Uncover();
    }

    void ShowVerdict()
    {
        if (_hasVerdict)
            return;
        _hasVerdict = true;
        TriggerSkillHighlight();
        PlayWinLoseAudio();
    }

    void EnterNameplates(float share)
    {
        // At -170 the plate, 158 high, lies just above the top edge. The player's rises from below
        // and the skip button comes from the right.
        _opponentNameplate.Object.Corner = new Vector2(40, float.Lerp(-170, 36, share));
        _playerNameplate.Object.Corner = new Vector2(40, float.Lerp(1930, 1722, share));
        _skipButton.Object.Corner = new Vector2(float.Lerp(1090, 780, share), 1580);
    }

    void RollIn(float share)
    {
        _ribbon.Slide(share);
        // The share runs from -1 to 0, so the ball makes one and a half turns and comes to rest
        // upright.
        _ball.Angle = 540 * share;
    }

    void BothCards(Action<PossessionFlipCardViewModel> change)
    {
        change(_playerCard);
        change(_opponentCard);
    }
}
