/*
 * Sets up a scrolling row and the template from which the base class gets its card views, each
 * reporting presses to the given callback.
 */
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>The offered cards side by side. More than three scroll.</summary>
public sealed class SelectionCardContainerViewModel
    : BaseContainerViewModel<SelectionCardViewModel, SelectionCardContainerModel, SelectionCardModel>
{
    public SelectionCardContainerViewModel(Action<SelectionCardModel> touched)
    {
        // Three cards of 246, two gaps of 32 and a padding of 139 on both sides make 1080; a
        // fourth makes 1358. MinWidth keeps a shorter row as wide as the stage, so its cards stay
        // centred.
        var row = new Row { Spacing = 32, Padding = new Insets(139, 0), Alignment = new Vector2(0.5f, 0) }.Wide(Stage.Width)
            .And(new LayoutElement { MinWidth = Stage.Width }).And(new ContentSizeFitter { HorizontalFit = FitMode.PreferredSize });
        (Container, Template) = (row, () => new(touched));
        this.And(new ScrollView { Content = row, Horizontal = true, Vertical = false }).Children(row);
    }
}
