using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>The offered cards side by side. More than three scroll.</summary>
public sealed class SelectionCardContainerViewModel
    : BaseContainerViewModel<SelectionCardViewModel, SelectionCardContainerModel, SelectionCardModel>
{
    public static SelectionCardContainerViewModel Build(Action<SelectionCardModel> touched)
    {
        var row = new Row { Spacing = 32, Padding = new Insets(139, 0), Alignment = new Vector2(0.5f, 0) }.Wide(Stage.Width)
            .And(new LayoutElement { MinWidth = Stage.Width }).And(new ContentSizeFitter { HorizontalFit = FitMode.PreferredSize });
        return new ScrollView { Content = row, Horizontal = true, Vertical = false }.Children(row)
            .With(new SelectionCardContainerViewModel { Container = row, Template = () => new(touched) });
    }
}
