/*
 * Lays out the filter popup: a grid of filter fields, a grid of sort fields, and the reset and
 * apply buttons. Each model hands its two container models on to the grids. The view keeps no
 * filter of its own; the presses go to the model's actions.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Client.Ui.Filters;

/// <summary>The popup in which lists of cards are narrowed and sorted.</summary>
public sealed class CardCollectionFilterScreenViewModel : ModelView<CardCollectionFilterScreenModel>
{
    readonly DropdownContainerViewModel _filterDropdownContainer = Fields(138, static () => new(isFilter: true));
    readonly DropdownContainerViewModel _sortingDropdownContainer = Fields(92, static () => new());
    readonly Button _resetButton = Button("search.reset", ButtonLook.RaisedOnPanel), _applyButton = Button("search.apply", textSize: 52);

    public CardCollectionFilterScreenViewModel()
    {
        this.Children(Popup("search.filter",
            _filterDropdownContainer,
            Perforation().Tall(56),
            Controls.SideBySide(16).Tall(64).Children(
                Icon("sort-ascending", 44, Palette.Quiet), Text("filters.sortOn", Letters.Dela(42))),
            _sortingDropdownContainer,
            Gap(40),
            new Row { Spacing = 24 }.Tall(132).Children(_resetButton.Wide(280), _applyButton.Wide(536))).Closable());
    }

    protected override void Awake()
    {
        // Model is looked up at the press and not here, so the button acts on the latest filter
        // although the handler is attached once. Without a model a press does nothing.
        _resetButton.Clicked += () => Model?.OnResetPressed();
        _applyButton.Clicked += () => Model?.OnApplyPressed();
    }

    protected override void Show(CardCollectionFilterScreenModel model)
    {
        _filterDropdownContainer.Model = model.FilterDropdownContainerModel;
        _sortingDropdownContainer.Model = model.SortingDropdownContainerModel;
    }

    /// <summary>
    /// Two cells of 410 and the 20 between them make 840, the same width as the buttons' row of 280
    /// + 24 + 536. Change these together. The template is a function, so that a container can make
    /// its fields as needed.
    /// </summary>
    static DropdownContainerViewModel Fields(float height, Func<DropdownViewModel> template) =>
        new DropdownContainerViewModel { Template = template }
            .And(new Grid { Columns = 2, CellSize = new Vector2(410, height), Spacing = new Vector2(20, 26) });
}
