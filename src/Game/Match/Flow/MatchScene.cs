using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Match.Tutorial;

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
            // Keys are meant for a popup while one lies over the match.
            .And(new EnableOnFocusLocationLoader(input))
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
}
