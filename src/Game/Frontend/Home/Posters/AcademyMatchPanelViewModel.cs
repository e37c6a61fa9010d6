/*
 * Shows the lessons, the name of the chosen one and how many are done. Show hands the list to the
 * option row, counts the completed lessons and finds the selected one for the subtitle. With no
 * lesson chosen, the subtitle says closed and the play button is switched off.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Tables;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>The poster of the academy, with a button for each lesson.</summary>
public sealed class AcademyMatchPanelViewModel : MatchPanelViewModel<AcademyMatchPanelModel>
{
    readonly Label _matchTitle = Text("", Letters.Condensed(38, Palette.Quiet)), _done = Text("", Letters.Condensed(30, Palette.Quiet));
    readonly ProgressBar _progress = ProgressBar(Palette.Go);
    readonly AcademyMatchOptionContainerViewModel _options = new() { Template = static () => new() };

    public AcademyMatchPanelViewModel() : base(
        "home.modes.academy", ColourRun.Academy,
        new Figure(Footballer.Manager with { Mirrored = true }, 825, 690, 1.15f), new Figure(PosterCast.Pupil, 285, 540, 1.05f))
    {
        Subtitle(_matchTitle);
        this.Children(
            _options.And(new Row { Spacing = 12 }).At(36, 36, 840, 90), _progress.At(42, 972, 380, 32), _done.At(42, 1022, 410, 40));
    }

    protected override void Show(AcademyMatchPanelModel model)
    {
        var lessons = model.AcademyMatchOptionContainerModel.Models ?? [];
        var done = lessons.Count(lesson => lesson.Completed);
        _options.Model = model.AcademyMatchOptionContainerModel;
        // Both are needed: the name is looked up by the id, the number comes from the lesson.
        _matchTitle.LocText = model.SelectedMatchId is { } id && lessons.FirstOrDefault(lesson => lesson.Selected) is { } selected
            ? new LocTextData("home.academy.lesson", selected.Number, AcademyMatchNames.IdToLocalizedStringMapping.GetDataForId(id))
            : "home.academy.closed";
        // The floor of 1 keeps an empty list from dividing zero by zero: 3 of 8 done gives 0.375,
        // none of none gives 0.
        _progress.Value = (float)done / Math.Max(1, lessons.Count);
        _done.LocText = new("home.academy.done", done, lessons.Count);
        _progress.Object.Active = _done.Object.Active = MatchButton.Interactable = model.SelectedMatchId != null;
    }
}
