/*
 * Sets up the poster of matches against the computer with one figure, a subtitle and a note; like
 * the friendlies it waits for the academy to be completed.
 */
using Fieldmark.Art;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>The poster of matches against the computer.</summary>
public sealed class TrainingMatchPanelViewModel : MatchPanelViewModel<TrainingMatchPanelModel>
{
    public TrainingMatchPanelViewModel() : base("home.modes.training", ColourRun.Training, new Figure(PosterCast.Shooter, 470, 560, 1.3f))
    {
        Subtitle(Text("home.training.line", Letters.Condensed(38, Palette.Quiet)));
        Note("barbell", "home.training.note");
        LockUntilAcademyIsCompleted();
    }
}
