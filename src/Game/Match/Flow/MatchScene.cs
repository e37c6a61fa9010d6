using Fieldmark.Client.MatchState;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Moments;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Match.Tutorial;
using static Fieldmark.Game.Match.Pitch.PitchLayout;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Everything that is seen of a match, from the turf up.</summary>
static class MatchScene
{
    public static MatchLocationLoader Build()
    {
        var analytics = new MatchAnalytics();
        var surrender = new SurrenderConfirmationScreenViewModel();
        var scene = new SceneObject("Match",
            new MatchPictures().Out(out var pictures),
            new MatchScreenViewModel().Out(out var screen),
            new DetailCardViewModel().Out(out var detail),
            new PlayCardChoiceViewModel().Out(out var playCard),
            new DiscardConfirmationScreenViewModel().Out(out var discard),
            new CoveredClock(screen.TurnControls, detail, playCard, discard),
            new TooltipViewModel { Covers = [detail, playCard, discard, surrender] },
            new RemarkViewModel().Out(out var remark),
            new ReconnectionScreenViewModel().Out(out var reconnect),
            // That screen asks as well, and the question hides the clock below it.
            surrender,
            new CoveredClock(screen.TurnControls, surrender),
            FirstSights().Out(out var firstSights));
        screen.Covering += remark.Hide;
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
            // Keys are meant for a popup while one lies over the match.
            .And(new EnableOnFocusLocationLoader(input))
            .With(new MatchLocationLoader
            {
                MatchScreen = screen,
                Pictures = pictures,
                FirstSights = firstSights,
                Input = input,
                Lessons = lessons,
                Analytics = analytics,
                ReconnectScreen = reconnect,
            });
    }

    /// <summary>
    /// What soon comes into view in every match. The driver learns to draw it while the loading screen covers it, or else the first match
    /// on a machine would stand still for up to a tenth of a second each time.
    /// </summary>
    static DrawnAhead FirstSights()
    {
        var slot = new SlotMark();
        slot.Show(isPlayer: true, guard: null);
        var things = new SceneObject("Things",
            new SkillDisc { Type = SkillType.Speed }.At(40, 40, 40, 40),
            Plain("1", Letters.Dela(44)).At(120, 40, 44, 52),
            Figures.Ball(50).At(200, 40, 100, 100).Turned(20),
            slot.At(40, 200, CardWidth, CardHeight),
            new Box { Colour = SKColors.Transparent, Edge = 9, EdgeColour = Palette.Lamp, Radius = CardRadius }
                .At(400, 200, CardWidth, CardHeight).Turned(3),
            new FullCardViewModel { Model = new(CardData.GetExampleWithTier(CardTier.Base) with { Id = "" }) }.At(234, 600, 612, 855),
            // As behind a card that is read: this one lies over the match itself.
            new BlurBehind { Alpha = 0.5f }.At(0, 2 * Stage.Height, Stage.Width, Stage.Height));
        var ahead = new DrawnAhead { Subject = things, Strips = 1 };
        ahead.Hidden().Children(things.At(0, -2 * Stage.Height, Stage.Width, Stage.Height));
        return ahead;
    }
}
