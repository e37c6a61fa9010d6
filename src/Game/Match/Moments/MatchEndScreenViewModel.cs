/*
 * Shows the final result of a match and sends the player on when the button is pressed. There are
 * two ways in: setting Model puts the result up at once, while TransitionToModel closes the
 * curtain, swaps the screen in and plays the Entry clip. Both fill the widgets through
 * LayoutScreen and record in _gameEnded what is shown, so that a result already on screen isn't
 * played again. End takes its handler from _model at the click. The nested TeamUI holds one
 * player's nameplate and strike cards.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Match.Duel;

namespace Fieldmark.Game.Match.Moments;

/// <summary>The result, both players with their new standing, and the way home.</summary>
public sealed class MatchEndScreenViewModel : Component, IAnimatedViewModel<MatchEndScreenModel?>
{
    static readonly Vector2 RingCentre = new(540, 760);
    static readonly SKColor[] DrawColours = Inks.Steps(Palette.Ground, new SKColor(0xff8f6cab));

    /// <summary>
    /// The parts arrive one after the other within a second. The last values are the resting
    /// places: the button's 40 and 1744 repeat those in the constructor, and a slide of 0 is the
    /// plate's own place, so a change of layout has to be made in both.
    /// </summary>
    static readonly Clip<MatchEndScreenViewModel> Entry = new Clip<MatchEndScreenViewModel>("entry", 1f)
        .Track(static (view, share) => view._footballer.Rise(share), (0.05f, 0f), (0.45f, 1f, Ease.Out))
        .Track(static (view, scale) => view._heading.Scaled(scale), (0.25f, 0f), (0.55f, 1f, Ease.Spring))
        .Track(static (view, x) => view._playerUI.Slide(x), (0.3f, -1080f), (0.6f, 0f, Ease.Out))
        .Track(static (view, x) => view._opponentUI.Slide(x), (0.4f, 1080f), (0.7f, 0f, Ease.Out))
        .Track(static (view, share) => view._scoreLayer.Alpha = share, (0.35f, 0f), (0.45f, 1f))
        .Track(static (view, scale) => view._score.Scaled(scale), (0.35f, 1.5f), (0.6f, 1f, Ease.In))
        .Track(static (view, y) => view._endButton.Object.Corner = new Vector2(40, y), (0.7f, 1930f), (1f, 1744f, Ease.Spring));

    readonly Rings _rings = new() { Centre = RingCentre };
    readonly PaperStrips _vfx = new PaperStrips().At(0, 0, Stage.Width, 1100);
    readonly LargeFootballer _footballer = new LargeFootballer(new Vector2(540, 660), 1.62f).At(0, 200, Stage.Width, 890);
    readonly Label _resultText = Text("matchEnd.draw", Letters.Dela(124), TextAlign.Centre);
    readonly Label _reasonText = Plain("", Letters.Bold(44), TextAlign.Centre);
    readonly ScoreLine _score = new(250);
    readonly Layer _scoreLayer = new();
    readonly SideLight _sides = new() { Shown = 1 };
    readonly TeamUI _playerUI = new(1372), _opponentUI = new(1550);
    readonly Button _endButton = Button("matchEnd.continue", textSize: 56);
    readonly TransitionScreenViewModel _transitionScreen = Staging.Curtain();
    readonly SceneObject _root, _heading;
    readonly ClipPlayer _animation;
    MatchEndScreenModel? _model;
    /// <summary>
    /// Whether a result is on show; TransitionToModel compares against it to tell a new ending from
    /// a repeated one.
    /// </summary>
    bool _gameEnded;

    public MatchEndScreenViewModel()
    {
        (_resultText.Wrap, _reasonText.Wrap) = (false, false);
        _endButton.Object.Get<ButtonAudio>()!.AudioEventOnClick = AudioIds.EVENTS.UI_BTN_ENDGAME_RELEASE;
        _endButton.Clicked += End;
        _heading = new SceneObject("Heading", _resultText.At(0, 0, 1000, 150), _reasonText.At(0, 146, 1000, 56)).At(40, 56, 1000, 200);
        _root = new SceneObject("Match end",
            new Mask().At(0, 0, Stage.Width, 1090).Children(_rings, _vfx), _footballer, _heading,
            new Hill().At(0, 1080, Stage.Width, 840), _score.At(0, 1100, Stage.Width, 250).And(_scoreLayer),
            _playerUI, _opponentUI, _endButton.At(40, 1744, 1000, 128)).And(new StageCover()).And(_sides).Blocking().Hidden();
        _animation = new ClipPlayer(this, Entry);
        this.And(_animation).Children(_root, _transitionScreen);
    }

    public MatchEndScreenModel? Model
    {
        get => _model;
        set
        {
            // Null only clears the stored model, and with it the button's handler; what is on
            // screen stays.
            _model = value;
            if (value == null)
                return;
            LayoutScreen(value);
            _root.Active = _gameEnded = value.GameOver;
            if (!value.GameOver)
                return;
            if (IsLive)
                this.PostSound(AudioIds.EVENTS.UI_GAME_END);
            UiUtils.SkipAnimation(_animation, Entry);
        }
    }

    public async Task TransitionToModel(MatchEndScreenModel? newModel)
    {
        if (newModel == null)
            return;
        // Stored before the comparison, so a repeated model of an ended match still supplies its
        // EndClicked, though the screen isn't laid out or animated again.
        _model = newModel;
        if (newModel.GameOver == _gameEnded)
            return;
        _root.Active = false;
        if (newModel.GameOver)
        {
            // The widgets are filled while the root is inactive, and the root comes on only once
            // the curtain has closed. The curtain's opening and the clip then run together, and
            // the method waits for both.
            LayoutScreen(newModel);
            await _transitionScreen.Cover();
            _root.Active = true;
            this.PostSound(AudioIds.EVENTS.UI_GAME_END);
            this.PostSound(newModel.PlayerWon switch { true => "MATCH_WON", false => "MATCH_LOST", null => "MATCH_DRAWN" });
            await Task.WhenAll(_transitionScreen.Uncover(), _animation.PlayThrough(Entry));
        }
        _gameEnded = newModel.GameOver;
    }

    /// <summary>A match ends once, however often the button is pressed.</summary>
    void End()
    {
        if (_model?.EndClicked is not { } end)
            return;
        // Switched off before the handler runs, and nothing in this class switches it on again.
        // Without a handler the method has already returned and the button stays usable.
        _endButton.Interactable = false;
        end();
    }

    void LayoutScreen(MatchEndScreenModel model)
    {
        // GameOver also tells the compiler that both states and the footballer aren't null, which
        // the lines below rely on.
        if (!model.GameOver)
            return;
        var (result, colours) = model.PlayerWon switch
        {
            true => ("matchEnd.won", ColourRun.Dusk),
            false => ("matchEnd.lost", DuelGround.Blues),
            null => ("matchEnd.draw", DrawColours),
        };
        _resultText.LocText = result;
        _reasonText.LocText = Reason(model, model.PlayerState.NameplateModel.Name, model.OpponentState.NameplateModel.Name);
        // The first colour is skipped and up to six follow. Only the discs of the new rings are
        // taken over, and the side light needs at least two of them.
        _rings.Discs = RingsAround(RingCentre, 1060, 330, [.. colours.Skip(1).Take(6)]).Discs;
        _sides.Colour = _rings.Discs[1].Colour;
        _vfx.Object.Active = model.PlayerWon == true;
        _footballer.Show(model.Footballer, model.PlayerWon == true ? Pose.Joy : Pose.Proud);
        _score.Show(model.PlayerState.Goals, model.OpponentState.Goals);
        _playerUI.Show(model.PlayerState);
        _opponentUI.Show(model.OpponentState);
    }

    /// <summary>None where the score says it all.</summary>
    static LocTextData? Reason(MatchEndScreenModel model, string player, string opponent)
    {
        // The new week goes first, whatever the result. Otherwise draws and matches decided by
        // goals get no text. A value in AwardedGoals picks the cup wording: -3 after the player
        // has conceded gives playerConcededCup, with 3 as the Difference.
        var text = (model.WinReason, model.PlayerWon) switch
        {
            _ when model.CountsForNewWeek => "matchEnd.newWeek",
            (WinReason.Concede, true) => model.AwardedGoals == null ? "matchEnd.opponentConceded" : "matchEnd.opponentConcededCup",
            (WinReason.Concede, false) => model.AwardedGoals == null ? "matchEnd.playerConceded" : "matchEnd.playerConcededCup",
            (WinReason.Strikes, true) => model.AwardedGoals == null ? "matchEnd.opponentStrikes" : "matchEnd.opponentStrikesCup",
            (WinReason.Strikes, false) => model.AwardedGoals == null ? "matchEnd.playerStrikes" : "matchEnd.playerStrikesCup",
            _ => null,
        };
        var (winner, difference) = (model.PlayerWon == true ? player : opponent, Math.Abs(model.AwardedGoals ?? 0));
        return text == null
            ? (LocTextData?)null
            : new LocTextData(
                text, Values(("Winner", winner), ("Player", player), ("Opponent", opponent), ("Difference", difference)));
    }

    /// <summary>A nameplate, with the cards of a team that was sent off at its right end.</summary>
    sealed class TeamUI : Component
    {
        readonly PlayerNameplateViewModel _nameplate = new();
        readonly SceneObject _strikes = new Row { Spacing = -14, Alignment = new Vector2(1, 0) }.At(780, 14, 196, 64);
        readonly float _top;

        public TeamUI(float top)
        {
            _top = top;
            this.At(40, top, 1000, 158).Children(_nameplate, _strikes);
        }

        /// <summary>
        /// At -1080 the left edge of the 1000 wide plate is at -1040 and its right edge at -40, so
        /// it waits wholly beyond the left side.
        /// </summary>
        public void Slide(float x) => Object.Corner = new Vector2(40 + x, _top);

        public void Show(MatchEndScreenModel.TeamState team)
        {
            _nameplate.Model = team.NameplateModel;
            // Cards of an earlier result go first; the loop walks over a copy because Destroy may
            // change the list.
            foreach (var card in _strikes.Children.ToArray())
                card.Destroy();
            // A team that wasn't sent off gets no cards, even if it has strikes. With 3 strikes,
            // the first two cards take the lamp colour and the third the final one.
            for (var strike = 1; team.IsSentOff && strike <= team.Strikes; strike++)
            {
                var colour = strike == team.Strikes ? StrikeScreenViewModel.FinalStrikeColour : Palette.Lamp;
                _strikes.Add(new Box { Colour = colour, Radius = 10, Edge = 4, EdgeColour = Palette.Ink }.Sized(52, 70).Turned(9));
            }
        }
    }
}
