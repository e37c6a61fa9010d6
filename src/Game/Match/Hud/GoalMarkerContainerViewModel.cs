using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Hud;

/// <summary>Shows how far a team is from winning.</summary>
public sealed class GoalMarkerContainerViewModel : BaseContainerViewModel<GoalMarkerViewModel, GoalMarkerContainerModel, GoalMarkerModel>
{
    public static GoalMarkerContainerViewModel Build() =>
        new GoalMarkerContainerViewModel { Template = static () => new() }.And(new Row { Spacing = 10, Alignment = new Vector2(0.5f) });
}
