using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Hud;

/// <summary>Shows how far a team is from winning.</summary>
public sealed class GoalMarkerContainerViewModel : BaseContainerViewModel<GoalMarkerViewModel, GoalMarkerContainerModel, GoalMarkerModel>
{
    public GoalMarkerContainerViewModel()
    {
        Template = static () => new();
        this.And(new Row { Spacing = 10, Alignment = new Vector2(0.5f) });
    }
}
