using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Hud;

/// <summary>A ring under the score, filled once its goal is scored.</summary>
public sealed class GoalMarkerViewModel : ModelView<GoalMarkerModel>
{
    readonly Box _icon = new() { Radius = 8, Edge = 3, EdgeColour = Palette.Ink };

    public GoalMarkerViewModel() => this.And(_icon).Sized(16, 16);

    protected override void Show(GoalMarkerModel model) => _icon.Colour = model.Scored ? Palette.Ink : SKColors.Transparent;
}
