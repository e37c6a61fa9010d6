using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Moments;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Match.Tutorial;
using CrowdEnergy = Fieldmark.Client.Ui.Audio.AudioIds.STATES.CROWDENERGY;

namespace Fieldmark.Game.Match.Flow;

/// <summary>The whole screen of a match. The order in which its views get a state is the flow of a turn.</summary>
public sealed class MatchScreenViewModel : Component, IAnimatedViewModel<MatchScreenModel>
{
    /// <summary>How to tell a drag to each view that it changes, as far as they have been given the present state.</summary>
    readonly List<Action<MatchScreenModel>> _followingInput = [];

    /// <summary>The present state with the player's input, if that has changed since the state came.</summary>
    MatchScreenModel? _input;

    bool _isOwnBall;

    /// <summary>The goal that decided the match has been celebrated.</summary>
    bool _isDecided;

    public required PitchStage Pitch { get; init; }

    public required HandCardsContainerViewModel PlayerHand { get; init; }

    public required HandCardsContainerViewModel OpponentHand { get; init; }

    public required TeamPanelViewModel PlayerPanel { get; init; }

    public required TeamPanelViewModel OpponentPanel { get; init; }

    public required TurnControlsViewModel TurnControls { get; init; }

    public required PhaseBannerViewModel PhaseBanner { get; init; }

    public required HalfTimeBannerViewModel HalfTimeBanner { get; init; }

    public required DiscardingBannerViewModel DiscardBanner { get; init; }

    public required AttackSkippedBannerViewModel AttackSkippedBanner { get; init; }

    public required AbilityBannerViewModel AbilityBanner { get; init; }

    public required DiscardZoneViewModel DiscardZone { get; init; }

    public required ActiveCardSelectionViewModel ActiveCardSelection { get; init; }

    public required PickCardsSelectionViewModel PickCardsSelection { get; init; }

    public required DiscardSelectionViewModel OptionalDiscardSelection { get; init; }

    public required HandFullWarningViewModel HandFullWarning { get; init; }

    public required PossessionFlipScreenViewModel PossessionFlip { get; init; }

    public required AttackScreenViewModel Attack { get; init; }

    public required GoalScreenViewModel GoalScreen { get; init; }

    public required StrikeScreenViewModel StrikeScreen { get; init; }

    public required ConcededScreenViewModel ConcedeScreen { get; init; }

    public required MatchEndScreenViewModel EndScreen { get; init; }

    public required FtuePopupControllerViewModel FtuePopups { get; init; }

    public required MatchHud Hud { get; init; }

    /// <summary>Shows a state at once, without any of its events.</summary>
    public MatchScreenModel Model
    {
        set
        {
            _isDecided = false;
            Hud.Snap(isVisible: !value.AttackModel.ShowScreen);
            ShowPrompts(value);
            PlayerPanel.Model = value.PlayerPanelModel;
            OpponentPanel.Model = value.OpponentPanelModel;
            TurnControls.Model = value.TurnControlsModel;
            PhaseBanner.Model = value.PhaseBannerModel;
            HalfTimeBanner.Model = value.HalfTimeBannerModel;
            DiscardBanner.Model = value.DiscardingBannerModel;
            AttackSkippedBanner.Model = value.AttackSkippedBannerModel;
            AbilityBanner.Model = value.AbilityBannerModel;
            PossessionFlip.Model = value.PossessionFlipModel;
            value.AttackModel.PitchCards = Pitch.Cards.GetCards;
            Attack.Model = value.AttackModel;
            GoalScreen.Model = value.GoalModel;
            Pitch.Grid.Model = value.GridModel;
            Pitch.Field.Model = value.FieldModel;
            SetCrowdEnergyLevel(value.FieldModel.FieldPosition);
            Pitch.Ball.Model = value.BallModel;
            HandFullWarning.Model = value.HandFullWarningModel;
            PlayerHand.Model = value.PlayerHandModel;
            OpponentHand.Model = value.OpponentHandModel;
            Pitch.Cards.Model = value.PitchCardsModel;
            StrikeScreen.Model = value.StrikeModel;
            ConcedeScreen.Model = value.ConcedeModel;
            EndScreen.Model = value.EndModel;
            FtuePopups.Model = value.FtuePopupModel;
            ShowBallSide(value.BallModel);
            _followingInput.Clear();
            _followingInput.AddRange(ShowGridInput, ShowFieldInput, ShowHandInput, ShowPitchInput);
        }
    }

    public async Task TransitionToModel(MatchScreenModel model)
    {
        _input = null;
        _followingInput.Clear();
        ShowPrompts(model);
        // Nobody wants to see the pitch made ready for a kick-off that won't come.
        _isDecided &= model.IsLast || model.EndModel.GameOver;
        if (_isDecided)
        {
            await EndScreen.TransitionToModel(model.EndModel);
            await PlayLesson(model);
            return;
        }
        await PossessionFlip.TransitionToModel(model.PossessionFlipModel);
        await TurnControls.TransitionToModel(model.TurnControlsModel);
        await PlayBanners(model);
        await PlayAttack(model.AttackModel);
        await PlayGoal(model);
        _isDecided = model.GoalModel is { GoalScored: true, IsLast: true };
        if (_isDecided)
            return;

        await Follow(Pitch.Grid.TransitionToModel(model.GridModel), ShowGridInput);
        // Neither the hand nor the cards in play lie on the turf that slides.
        var pitchArrives = Follow(Pitch.Field.TransitionToModel(model.FieldModel), ShowFieldInput);
        SetCrowdEnergyLevel(model.FieldModel.FieldPosition);
        await PlayPanels(model.PlayerPanelModel, model.OpponentPanelModel);
        await Together(
            Follow(PlayerHand.TransitionToModel(model.PlayerHandModel), ShowHandInput),
            OpponentHand.TransitionToModel(model.OpponentHandModel),
            HandFullWarning.TransitionToModel(model.HandFullWarningModel));
        var cardsArrive = Follow(Pitch.Cards.TransitionToModel(model.PitchCardsModel), ShowPitchInput);
        MarkCountingStats();
        await Together(cardsArrive, pitchArrives);
        await Together(PlayerPanel.RemoveDiscard(model.PlayerPanelModel), OpponentPanel.RemoveDiscard(model.OpponentPanelModel));

        await StrikeScreen.TransitionToModel(model.StrikeModel);
        await ConcedeScreen.TransitionToModel(model.ConcedeModel);
        await EndScreen.TransitionToModel(model.EndModel);
        var ballArrives = PassBall(model.BallModel);
        if (model.IsLesson)
            await ballArrives;
        else
            ballArrives.RunOn();
        await PlayLesson(model);
    }

    /// <summary>Shows the present state with another input, also in the middle of a transition to it.</summary>
    public void ShowInput(MatchScreenModel model)
    {
        _input = model;
        ShowPrompts(model);
        foreach (var show in _followingInput.ToArray())
            show(model);
    }

    protected override void Start() => this.PostSound(AudioIds.EVENTS.CWD_AMBIENCE_BED);

    protected override void OnDestroy() => this.PostSound(AudioIds.EVENTS.STOP_CWD_AMBIENCE_BED);

    /// <summary>Ends with the last of them, or with the first that fails; the others then run on.</summary>
    static async Task Together(params List<Task> running)
    {
        while (running.Count > 0)
        {
            var ended = await Task.WhenAny(running);
            await ended;
            running.Remove(ended);
        }
    }

    void ShowGridInput(MatchScreenModel model) => Pitch.Grid.Model = model.GridModel;

    void ShowFieldInput(MatchScreenModel model) => Pitch.Field.TransitionToModel(model.FieldModel).RunOn();

    void ShowHandInput(MatchScreenModel model) => PlayerHand.ShowInput(model.PlayerHandModel);

    void ShowPitchInput(MatchScreenModel model) => Pitch.Cards.ShowInput(model.PitchCardsModel);

    /// <summary>A view that drags change has just been given the state: from here on it hears of each at once.</summary>
    Task Follow(Task transition, Action<MatchScreenModel> showInput)
    {
        _followingInput.Add(showInput);
        if (_input != null)
            showInput(_input);
        return transition;
    }

    void ShowPrompts(MatchScreenModel model)
    {
        DiscardZone.Model = model.DiscardZoneModel;
        ActiveCardSelection.Model = model.ActiveCardSelectionModel;
        PickCardsSelection.Model = model.PickCardsSelectionModel;
        OptionalDiscardSelection.Model = model.DiscardSelectionModel;
    }

    async Task PlayBanners(MatchScreenModel model)
    {
        // What passes while the match goes on makes way for the next news.
        if (model.HasNews)
        {
            PhaseBanner.Banner.Hurry();
            DiscardBanner.Banner.Hurry();
            AbilityBanner.Banner.Hurry();
        }
        await PhaseBanner.TransitionToModel(model.PhaseBannerModel);
        await HalfTimeBanner.TransitionToModel(model.HalfTimeBannerModel);
        await DiscardBanner.TransitionToModel(model.DiscardingBannerModel);
        await AttackSkippedBanner.TransitionToModel(model.AttackSkippedBannerModel);
        await AbilityBanner.TransitionToModel(model.AbilityBannerModel);
    }

    async Task PlayAttack(AttackScreenModel attack)
    {
        // The controls come back unseen, behind the duel.
        if (attack.ShowScreen)
            Hud.Leave();
        else
            Hud.Snap(isVisible: true);
        attack.PitchCards = Pitch.Cards.GetCards;
        await Attack.TransitionToModel(attack);
    }

    async Task PlayGoal(MatchScreenModel model)
    {
        if (!model.PlayerScored && !model.OpponentScored)
        {
            await GoalScreen.TransitionToModel(model.GoalModel);
            return;
        }
        await Together(Pitch.Ball.AnimateScoring(model.PlayerScored), Pitch.Field.AnimateScoring(model.PlayerScored));
        PlayerPanel.ShowScore(model.PlayerPanelModel);
        OpponentPanel.ShowScore(model.OpponentPanelModel);
        await Together(Pitch.Ball.PlayGoalVfx(), GoalScreen.TransitionToModel(model.GoalModel));
    }

    Task PlayPanels(TeamPanelModel player, TeamPanelModel opponent)
    {
        // A pile is shuffled back only after the cards that leave have arrived on it.
        PlayerPanel.AutoRemoveDiscard = OpponentPanel.AutoRemoveDiscard = false;
        player.StealEnergy = opponent.StealEnergy = PlayerPanel.GetEnergyChange(player) + OpponentPanel.GetEnergyChange(opponent) == 0;
        PlayerPanel.OpponentEnergyIconPosition = OpponentPanel.EnergyIconPosition;
        OpponentPanel.OpponentEnergyIconPosition = PlayerPanel.EnergyIconPosition;
        return Together(PlayerPanel.TransitionToModel(player), OpponentPanel.TransitionToModel(opponent));
    }

    async Task PlayLesson(MatchScreenModel model)
    {
        Pitch.Highlight.Active = model.PossessionIntroReworkFtue;
        await FtuePopups.TransitionToModel(model.FtuePopupModel);
        Pitch.Highlight.Active = false;
        if (model.ViewCardFtue is { } viewCard)
            await viewCard();
    }

    /// <summary>The match goes on while the ball flies: the next state sends it on from wherever it is.</summary>
    async Task PassBall(BallModel ball)
    {
        await Pitch.Ball.TransitionToModel(ball);
        ShowBallSide(ball);
    }

    void ShowBallSide(BallModel ball)
    {
        _isOwnBall = ball.PlayerHasPossession ?? _isOwnBall;
        MarkCountingStats();
    }

    void MarkCountingStats()
    {
        foreach (var card in Pitch.Cards.GetCards())
            card.HighlightState(_isOwnBall);
    }

    void SetCrowdEnergyLevel(int fieldPosition) =>
        Runtime.Sounds.SetState(CrowdEnergy.GROUP, fieldPosition == 0 ? CrowdEnergy.STATE.CALM : CrowdEnergy.STATE.ENERGETIC);
}
