using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Moments;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Match.Tutorial;

namespace Fieldmark.Game.Match.Flow;

/// <summary>One state of a match, as every control and overlay of the screen shows it.</summary>
public sealed class MatchScreenModel(GameModel game, int alertTimeSeconds, bool isScored)
{
    public BallModel BallModel { get; } = new(game);

    public FieldModel FieldModel { get; } = new(game);

    public PitchCardsModel PitchCardsModel { get; } = new(game);

    public CardGridModel GridModel { get; } = new(game);

    public HandCardsContainerModel PlayerHandModel { get; } = new(game.PlayerTeam);

    public HandCardsContainerModel OpponentHandModel { get; } = new(game.OpponentTeam);

    public TeamPanelModel PlayerPanelModel { get; } = Panel(game.PlayerTeam);

    public TeamPanelModel OpponentPanelModel { get; } = Panel(game.OpponentTeam);

    public TurnControlsModel TurnControlsModel { get; } = new(game, alertTimeSeconds);

    public PhaseBannerModel PhaseBannerModel { get; } = new(game);

    public HalfTimeBannerModel HalfTimeBannerModel { get; } = new(game);

    public DiscardingBannerModel DiscardingBannerModel { get; } = new(game);

    public AttackSkippedBannerModel AttackSkippedBannerModel { get; } = new(game);

    public AbilityBannerModel AbilityBannerModel { get; } = new(game, AbilityBannerType.Normal);

    public DiscardZoneModel DiscardZoneModel { get; } = new(game);

    public ActiveCardSelectionModel ActiveCardSelectionModel { get; } = new(game);

    public PickCardsSelectionModel PickCardsSelectionModel { get; } = new(game);

    public DiscardSelectionModel DiscardSelectionModel { get; } = new(game);

    public HandFullWarningModel HandFullWarningModel { get; } = new(game);

    public PossessionFlipScreenModel PossessionFlipModel { get; } = new(game);

    public AttackScreenModel AttackModel { get; } = new(game);

    public GoalScreenModel GoalModel { get; } = new(game);

    public StrikeScreenModel StrikeModel { get; } = new(game);

    public ConcededScreenModel ConcedeModel { get; } = new(game);

    public MatchEndScreenModel EndModel { get; } = new(game);

    public FtuePopupControllerModel FtuePopupModel { get; } = new(game);

    /// <summary>The match is decided: after this state comes only the result.</summary>
    public bool IsLast
    {
        get => GoalModel.IsLast;
        set => GoalModel.IsLast = value;
    }

    public bool PlayerScored => GoalModel is { GoalScored: true, IsPlayer: true };

    public bool OpponentScored => GoalModel is { GoalScored: true, IsPlayer: false };

    /// <summary>A goal has fallen, and play has not begun again.</summary>
    public bool IsScored { get; } = isScored;

    /// <summary>A lesson has something to say once everything has arrived.</summary>
    public bool IsLesson { get; } = game.Ftue.NewStage != null;

    /// <summary>A lesson speaks of the ball, and the pitch is lit meanwhile.</summary>
    public bool PossessionIntroReworkFtue { get; } = game.Ftue.NewStage == "possessionIntroRework";

    /// <summary>The player learns to hold a card of his hand up, to read it.</summary>
    public bool PreviewCardFtue { get; } = game.Ftue.NewStage == "previewCard";

    /// <inheritdoc cref="PreviewCardFtue"/>
    public bool PreviewCardReworkFtue { get; } = game.Ftue.NewStage == "previewCardRework";

    /// <summary>What a lesson has to show on a card, once all else has been played.</summary>
    public Func<Task>? ViewCardFtue { get; set; }

    static TeamPanelModel Panel(TeamModel team)
    {
        var state = team.Game.State;
        var screensVisible = state.PossessionFlip != null || state.Attack != null;
        return new(team, screensVisible, goalVisible: !state.HideScoreUI, energyVisible: !state.HideEnergyUI);
    }
}
