/*
 * Shows one AwardItemViewModel for each award in a closable popup, by handing the base class a
 * grid and a factory for its items.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Awards;

/// <summary>A popup with the awards side by side.</summary>
public sealed class AwardItemContainerViewModel : BaseContainerViewModel<AwardItemViewModel, AwardItemContainerModel, AwardItemModel>
{
    public AwardItemContainerViewModel()
    {
        // Three cells and two gaps make a row 3 × 264 + 2 × 24 = 840 wide.
        var items = new Grid { CellSize = new Vector2(264, 264), Spacing = new Vector2(24), Columns = 3 };
        (Container, Template) = (items, static () => new());
        this.Children(Popup("awards.title", items).Closable());
    }
}
