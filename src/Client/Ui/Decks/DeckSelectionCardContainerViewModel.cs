using Fieldmark.Client.Ui.Collection;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>A whole deck in five columns, 1016 wide. Twenty cards are 1114 high; a deck with more scrolls.</summary>
public sealed class DeckSelectionCardContainerViewModel
    : FrontendCardContainerViewModel<DeckSelectionCardViewModel, DeckSelectionCardContainerModel, DeckSelectionCardModel>
{
    public DeckSelectionCardContainerViewModel()
    {
        var grid = new Grid { Columns = 5, CellSize = new Vector2(192, 268), Spacing = new Vector2(14) };
        (Container, Template) = (grid, static () => new());
        EmptyGoalkeeperSlot = GoalkeeperSlot.Build().Hidden();
        Scrolling(grid).With(this);
    }
}
