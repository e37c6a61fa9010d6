using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Hud;

/// <summary>The goals that a team needs to win, and those of them that it has.</summary>
public sealed class GoalMarkerContainerModel : BaseContainerModel<GoalMarkerModel>
{
    public GoalMarkerContainerModel(int goals, int maxGoals) =>
        Models = [.. Enumerable.Range(0, maxGoals).Select(goal => new GoalMarkerModel(goal < goals))];
}
