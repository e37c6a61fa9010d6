/*
 * Sets up the poster of friendly matches in its constructor alone; clicks, drawing and the lock
 * until the academy is completed come from MatchPanelViewModel.
 */
using Fieldmark.Art;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>The poster of matches that nothing hangs on.</summary>
public sealed class FriendlyMatchPanelViewModel : MatchPanelViewModel<FriendlyMatchPanelModel>
{
    public FriendlyMatchPanelViewModel() : base(
        "matchTypes.friendly", ColourRun.Friendly,
        new Figure(PosterCast.Friend, 740, 620, 1.3f), new Figure(PosterCast.Winner, 350, 630, 1.3f))
    {
        Subtitle(Text("home.friendly.line", Letters.Condensed(38, Palette.Quiet)));
        Note("list-checks", "home.friendly.note");
        LockUntilAcademyIsCompleted();
    }
}
