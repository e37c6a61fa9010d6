using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Moments;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Match.Tutorial;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Everything that is seen of a match, from the turf up.</summary>
static class MatchScene
{
    public static MatchLocationLoader Build()
    {
        var screen = Screen();
        var analytics = new MatchAnalytics();
        var surrender = new SurrenderConfirmationScreenViewModel();
        var scene = new SceneObject("Match",
            new MatchPictures().Out(out var pictures),
            screen,
            new DetailCardViewModel().Out(out var detail),
            new PlayCardChoiceViewModel().Out(out var playCard),
            new DiscardConfirmationScreenViewModel().Out(out var discard),
            new CoveredClock(screen.TurnControls, detail, playCard, discard, surrender),
            new TooltipViewModel { Covers = [detail, playCard, discard, surrender] },
            new RemarkViewModel().Out(out var remark),
            new ReconnectionScreenViewModel().Out(out var reconnect),
            // That screen asks as well.
            surrender);
        var input = new MatchInput
        {
            Detail = new MatchCardDetail(detail, analytics),
            PlayCardScreen = playCard,
            DiscardConfirmationScreen = discard,
            SurrenderConfirmationScreen = surrender,
            Remark = remark,
        };
        var lessons = new CardLessons(screen, input.Detail);
        return scene.And(new MatchInstaller(screen.Pitch.Grid)).And(new ScreenTimeoutDisabler()).And(analytics).And(input).And(lessons)
            .With(new MatchLocationLoader
            {
                MatchScreen = screen,
                Pictures = pictures,
                Input = input,
                Lessons = lessons,
                Analytics = analytics,
                ReconnectScreen = reconnect,
            });
    }

    public static MatchScreenViewModel Screen()
    {
        var hud = new MatchHud();
        var screen = new SceneObject("Screen",
            new PitchStage().Out(out var pitch).Object,
            hud.UpperTable(new HandCardsContainerViewModel(isPlayer: false).Out(out var opponentHand)),
            new DiscardSelectionViewModel().Out(out var discardSelection),
            new DiscardZoneViewModel().Out(out var discardZone),
            new PhaseBannerViewModel().Out(out var phaseBanner),
            hud.LowerTable(
                new TurnControlsViewModel().Out(out var turnControls),
                new HandFullWarningViewModel().Out(out var handFullWarning),
                new HandCardsContainerViewModel(isPlayer: true).Out(out var playerHand)),
            new ActiveCardSelectionViewModel().Out(out var activeCardSelection),
            hud.Lower(new TeamPanelViewModel(isPlayerPanel: true).Out(out var playerPanel)),
            hud.Upper(new TeamPanelViewModel(isPlayerPanel: false).Out(out var opponentPanel)),
            new PickCardsSelectionViewModel().Out(out var pickCardsSelection),

            new HalfTimeBannerViewModel().Out(out var halfTimeBanner),
            new DiscardingBannerViewModel().Out(out var discardBanner),
            new AttackSkippedBannerViewModel().Out(out var attackSkippedBanner),
            new AbilityBannerViewModel(AbilityBannerType.Normal).Out(out var abilityBanner),

            new PossessionFlipScreenViewModel().Out(out var possessionFlip),
            new AttackScreenViewModel().Out(out var attack),
            new GoalScreenViewModel().Out(out var goal),
            new StrikeScreenViewModel
            {
                PlayerStrikeLocation = playerPanel.StrikeLocation,
                OpponentStrikeLocation = opponentPanel.StrikeLocation,
            }.Out(out var strike),
            new ConcededScreenViewModel().Out(out var conceded),
            new MatchEndScreenViewModel().Out(out var end),
            new FtuePopupControllerViewModel { Target = pitch.Highlight }.Out(out var ftuePopups));

        return screen.And(hud).With(new MatchScreenViewModel
        {
            Hud = hud,
            Pitch = pitch,
            PlayerHand = playerHand,
            OpponentHand = opponentHand,
            PlayerPanel = playerPanel,
            OpponentPanel = opponentPanel,
            TurnControls = turnControls,
            HandFullWarning = handFullWarning,
            DiscardZone = discardZone,
            OptionalDiscardSelection = discardSelection,
            ActiveCardSelection = activeCardSelection,
            PickCardsSelection = pickCardsSelection,
            PhaseBanner = phaseBanner,
            HalfTimeBanner = halfTimeBanner,
            DiscardBanner = discardBanner,
            AttackSkippedBanner = attackSkippedBanner,
            AbilityBanner = abilityBanner,
            PossessionFlip = possessionFlip,
            Attack = attack,
            GoalScreen = goal,
            StrikeScreen = strike,
            ConcedeScreen = conceded,
            EndScreen = end,
            FtuePopups = ftuePopups,
        });
    }
}
