using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Moments;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Match.Tutorial;
using CrowdEnergy = Fieldmark.Client.Kit.Audio.AudioIds.STATES.CROWDENERGY;

namespace Fieldmark.Game.Match.Flow;

/// <summary>The whole screen of a match. The order in which its views get a state is the flow of a turn.</summary>
public sealed class MatchScreenViewModel : Component, IAnimatedViewModel<MatchScreenModel?>
{
    sealed record Ribbon(AnimatedBanner Banner, Func<MatchScreenModel, bool> HasNews, Func<MatchScreenModel, Task> Play);

    readonly MatchHud _hud = new();
    readonly HandFullWarningViewModel _handFullWarning = new();
    readonly StrikeScreenViewModel _strikeScreen;
    readonly ConcededScreenViewModel _concedeScreen = new();
    readonly FtuePopupControllerViewModel _ftuePopups;

    /// <summary>In the order in which they tell what is new.</summary>
    readonly List<Ribbon> _ribbons = [];

    /// <summary>How each view gets its part of a state that is shown at once, from the turf up.</summary>
    readonly List<Action<MatchScreenModel>> _views = [];

    /// <summary>How to tell a drag to each view that it changes, as far as they have been given the present state.</summary>
    readonly List<Action<MatchScreenModel>> _followingInput = [];

    /// <summary>The present state with the player's input, if that has changed since the state came.</summary>
    MatchScreenModel? _input;

    MatchScreenModel? _model, _scored;
    bool _isOwnBall;

    /// <summary>The goal that decided the match has been celebrated.</summary>
    bool _isDecided;

    /// <summary>All that is seen, from the turf up.</summary>
    public MatchScreenViewModel()
    {
        _strikeScreen = new() { PlayerStrikeLocation = PlayerPanel.StrikeLocation, OpponentStrikeLocation = OpponentPanel.StrikeLocation };
        _ftuePopups = new() { Target = Pitch.Highlight };
        GoalScreen.Counted += ShowScores;
        Shown(Pitch.Grid, static model => model.GridModel);
        Shown(Pitch.Field, static model => model.FieldModel);
        Shown(Pitch.Ball, static model => model.BallModel);
        Shown(Pitch.Cards, static model => model.PitchCardsModel);
        this.And(_hud).Children(
            Pitch.Object,
            _hud.UpperTable(Shown(OpponentHand, static model => model.OpponentHandModel)),
            OptionalDiscardSelection,
            DiscardZone,
            Announce(PhaseBanner, static model => model.PhaseBannerModel),
            _hud.LowerTable(
                Shown(TurnControls, static model => model.TurnControlsModel),
                Shown(_handFullWarning, static model => model.HandFullWarningModel),
                Shown(PlayerHand, static model => model.PlayerHandModel)),
            ActiveCardSelection,
            _hud.Lower(Shown(PlayerPanel, static model => model.PlayerPanelModel)),
            _hud.Upper(Shown(OpponentPanel, static model => model.OpponentPanelModel)),
            PickCardsSelection,

            Announce(new HalfTimeBannerViewModel(), static model => model.HalfTimeBannerModel),
            Announce(new DiscardingBannerViewModel(), static model => model.DiscardingBannerModel),
            Announce(new AttackSkippedBannerViewModel(), static model => model.AttackSkippedBannerModel),
            Announce(AbilityBanner, static model => model.AbilityBannerModel),

            Shown(PossessionFlip, static model => model.PossessionFlipModel),
            Shown(Attack, static model => model.AttackModel),
            Shown(GoalScreen, static model => model.GoalModel),
            Shown(_strikeScreen, static model => model.StrikeModel),
            Shown(_concedeScreen, static model => model.ConcedeModel),
            Shown(EndScreen, static model => model.EndModel),
            Shown(_ftuePopups, static model => model.FtuePopupModel));
    }

    /// <summary>A duel or a goal is about to fill the screen.</summary>
    public event Action? Covering;

    public PitchStage Pitch { get; } = new();

    public HandCardsContainerViewModel PlayerHand { get; } = new(isPlayer: true);

    public HandCardsContainerViewModel OpponentHand { get; } = new(isPlayer: false);

    public TeamPanelViewModel PlayerPanel { get; } = new(isPlayerPanel: true);

    public TeamPanelViewModel OpponentPanel { get; } = new(isPlayerPanel: false);

    public TurnControlsViewModel TurnControls { get; } = new();

    public PhaseBannerViewModel PhaseBanner { get; } = new();

    public AbilityBannerViewModel AbilityBanner { get; } = new();

    public DiscardZoneViewModel DiscardZone { get; } = new();

    public ActiveCardSelectionViewModel ActiveCardSelection { get; } = new();

    public PickCardsSelectionViewModel PickCardsSelection { get; } = new();

    public DiscardSelectionViewModel OptionalDiscardSelection { get; } = new();

    public PossessionFlipScreenViewModel PossessionFlip { get; } = new();

    public AttackScreenViewModel Attack { get; } = new();

    public GoalScreenViewModel GoalScreen { get; } = new();

    public MatchEndScreenViewModel EndScreen { get; } = new();

    public SceneObject PlayerEnergyRectTransform => PlayerPanel.EnergyRectTransform;

    /// <summary>The state that was last shown to its end. Setting it shows a state at once, without any of its events.</summary>
    public MatchScreenModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            if (value == null)
                return;
            _isDecided = false;
            SnapHudVisibility(!value.AttackModel.ShowScreen);
            UpdateLayout(value);
            foreach (var ribbon in _ribbons)
                ribbon.Banner.CancelAnimation();
            value.AttackModel.PitchCards = Pitch.Cards.GetCards;
            foreach (var show in _views)
                show(value);
            SetCrowdEnergyLevel(value.FieldModel.FieldPosition);
            FollowBall(value.BallModel);
            _followingInput.Clear();
            _followingInput.AddRange(ShowGridInput, ShowFieldInput, ShowHandInput, ShowPitchInput);
        }
    }

    /// <summary>
    /// One step after the other. Each ends as soon as its change can be read: what is only a flourish runs on inside its view, for all this
    /// is time in which the player can't act.
    /// </summary>
    public async Task TransitionToModel(MatchScreenModel? newModel)
    {
        if (newModel == null)
            return;
        _input = null;
        _followingInput.Clear();
        UpdateLayout(newModel);
        // Nobody wants to see the pitch made ready for a kick-off that won't come.
        _isDecided &= newModel.IsLast || newModel.EndModel.GameOver;
        if (!_isDecided)
        {
            await PossessionFlip.TransitionToModel(newModel.PossessionFlipModel);
            await TurnControls.TransitionToModel(newModel.TurnControlsModel);
            HurryRibbons(newModel);
            foreach (var ribbon in _ribbons)
                await ribbon.Play(newModel);
            await PlayAttack(newModel.AttackModel);
            await PlayGoal(newModel);
            _isDecided = newModel.GoalModel is { GoalScored: true, IsLast: true };
        }
        if (!_isDecided)
        {
            await Follow(Pitch.Grid.TransitionToModel(newModel.GridModel), ShowGridInput);
            await Follow(Pitch.Field.TransitionToModel(newModel.FieldModel), ShowFieldInput);
            SetCrowdEnergyLevel(newModel.FieldModel.FieldPosition);
            await PlayPanels(newModel.PlayerPanelModel, newModel.OpponentPanelModel);
            await Together(
                Follow(PlayerHand.TransitionToModel(newModel.PlayerHandModel), ShowHandInput),
                OpponentHand.TransitionToModel(newModel.OpponentHandModel),
                _handFullWarning.TransitionToModel(newModel.HandFullWarningModel));
            newModel.PitchCardsModel.IsScored = newModel.IsScored;
            await PlayPitchCards(newModel.PitchCardsModel);
            await Together(
                PlayerPanel.RemoveDiscard(newModel.PlayerPanelModel), OpponentPanel.RemoveDiscard(newModel.OpponentPanelModel));
            await _strikeScreen.TransitionToModel(newModel.StrikeModel);
            await _concedeScreen.TransitionToModel(newModel.ConcedeModel);
        }
        await EndScreen.TransitionToModel(newModel.EndModel);
        if (!_isDecided)
            await Pitch.Ball.TransitionToModel(newModel.BallModel);
        await PlayLesson(newModel);
        FollowBall(newModel.BallModel);
        _model = newModel;
    }

    /// <summary>Shows the present state with another input, also in the middle of a transition to it.</summary>
    public void ShowInput(MatchScreenModel model)
    {
        _input = model;
        UpdateLayout(model);
        foreach (var show in _followingInput.ToArray())
            show(model);
    }

    /// <summary>Shows what the player is asked. That waits for nothing.</summary>
    public void UpdateLayout(MatchScreenModel model)
    {
        DiscardZone.Model = model.DiscardZoneModel;
        ActiveCardSelection.Model = model.ActiveCardSelectionModel;
        PickCardsSelection.Model = model.PickCardsSelectionModel;
        OptionalDiscardSelection.Model = model.DiscardSelectionModel;
        _hud.ClearTable(model.ActiveCardSelectionModel.Show);
    }

    public void SnapHudVisibility(bool visible) => _hud.Snap(visible);

    /// <summary>Ends at once: a duel's curtain closes while the controls leave.</summary>
    public Task AnimateHudVisibility(bool visible)
    {
        if (visible == _hud.IsVisible)
            return Task.CompletedTask;
        PlayHUDSoundEffect(visible);
        _hud.Play(visible);
        return Task.CompletedTask;
    }

    public void PlayHUDSoundEffect(bool visible) =>
        this.PostSound(visible ? AudioIds.EVENTS.UI_WIPEHUD_BIG_IN : AudioIds.EVENTS.UI_WIPEHUD_BIG_OUT);

    /// <summary>The crowd grows louder as play nears a goal.</summary>
    public void SetCrowdEnergyLevel(int fieldPosition) =>
        Runtime.Sounds.SetState(CrowdEnergy.GROUP, fieldPosition == 0 ? CrowdEnergy.STATE.CALM : CrowdEnergy.STATE.ENERGETIC);

    /// <summary>Marks on all cards the number that counts while this side has the ball.</summary>
    public void OnBallChangeSide()
    {
        foreach (var card in Pitch.Cards.GetCards())
            card.HighlightState(_isOwnBall);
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

    /// <summary>Has the view show its part of every state that is shown at once.</summary>
    TView Shown<TView, TModel>(TView view, Func<MatchScreenModel, TModel> part) where TView : IViewModel<TModel?>
    {
        _views.Add(model => view.Model = part(model));
        return view;
    }

    /// <summary>Has the ribbon tell what is new on the way to each state, after those that were named before it.</summary>
    BannerViewModel<T> Announce<T>(BannerViewModel<T> ribbon, Func<MatchScreenModel, T> model) where T : class, IBannerModel
    {
        _ribbons.Add(new(ribbon.Banner, state => model(state).Show, state => ribbon.TransitionToModel(model(state))));
        return ribbon;
    }

    /// <summary>What passes while the match goes on makes way for the next ribbon or a duel.</summary>
    void HurryRibbons(MatchScreenModel model)
    {
        if (!model.AttackModel.ShowScreen && !_ribbons.Exists(ribbon => ribbon.HasNews(model)))
            return;
        foreach (var ribbon in _ribbons)
            ribbon.Banner.Hurry();
    }

    async Task PlayAttack(AttackScreenModel attack)
    {
        // The controls come back unseen, behind the duel.
        if (attack.ShowScreen)
        {
            Covering?.Invoke();
            await AnimateHudVisibility(false);
        }
        else if (!_hud.IsVisible)
            SnapHudVisibility(true);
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
        _scored = model;
        await Together(Pitch.Ball.AnimateScoring(model.PlayerScored), Pitch.Field.AnimateScoring(model.PlayerScored));
        Covering?.Invoke();
        await Together(Pitch.Ball.PlayGoalVfx(), GoalScreen.TransitionToModel(model.GoalModel));
    }

    /// <summary>The panels count a goal in the moment in which the celebration does.</summary>
    void ShowScores()
    {
        PlayerPanel.ShowScore(_scored!.PlayerPanelModel);
        OpponentPanel.ShowScore(_scored.OpponentPanelModel);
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

    Task PlayPitchCards(PitchCardsModel cards)
    {
        var arriving = Follow(Pitch.Cards.TransitionToModel(cards), ShowPitchInput);
        // The new ones must know as well.
        OnBallChangeSide();
        return arriving;
    }

    async Task PlayLesson(MatchScreenModel model)
    {
        if (model.IsLesson)
            await Pitch.Ball.Arrival;
        // Whatever speaks next would cover whose turn it is.
        if (model.FtuePopupModel.PopupId != null)
            await PhaseBanner.Banner.Passed;
        Pitch.Highlight.Active = model.PossessionIntroReworkFtue;
        await _ftuePopups.TransitionToModel(model.FtuePopupModel);
        Pitch.Highlight.Active = false;
        if (model.PreviewCardFtue || model.PreviewCardReworkFtue)
            await WaitForPreview(model.PlayerHandModel);
        if (model.ViewCardFtue is { } viewCard)
            await viewCard();
    }

    async Task WaitForPreview(HandCardsContainerModel hand)
    {
        // Without a card there is nothing to hold up.
        await Runtime.Frames.Until(() => hand.CardModels.Count == 0 || PlayerHand.IsPreviewing, Destroyed);
        await Runtime.Frames.Until(() => !PlayerHand.IsPreviewing, Destroyed);
    }

    void FollowBall(BallModel ball)
    {
        _isOwnBall = ball.PlayerHasPossession ?? _isOwnBall;
        OnBallChangeSide();
    }
}
