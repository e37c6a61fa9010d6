using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>The lessons, and the one that is chosen.</summary>
public sealed record AcademyMatchPanelModel : MatchPanelModel
{
    /// <param name="next">The lessons after it are locked; null when all are done.</param>
    /// <param name="picked">What the player has chosen; without it the next lesson is, or the first.</param>
    public AcademyMatchPanelModel(AcademyStage[] stages, AcademyStage? next, string? picked, Action<string> pick)
    {
        var selected = (stages.FirstOrDefault(stage => stage.Id == picked) ?? next ?? stages.FirstOrDefault())?.Id;
        var lastOpen = next == null ? stages.Length : Array.FindIndex(stages, stage => stage.Id == next.Id);
        SelectedMatchId = selected;
        AcademyMatchOptionContainerModel = new()
        {
            Models =
            [
                .. stages.Select((stage, index) => new AcademyMatchOptionItemModel(
                    index + 1, stage.Completed, Locked: index > lastOpen, Selected: stage.Id == selected, () => pick(stage.Id))),
            ],
        };
    }

    public AcademyMatchOptionContainerModel AcademyMatchOptionContainerModel { get; }

    /// <summary>Null while there are no lessons.</summary>
    public string? SelectedMatchId { get; }
}
