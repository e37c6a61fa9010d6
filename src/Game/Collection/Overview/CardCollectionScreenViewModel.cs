/*
 * Lays out the cards page and fills it from one CardCollectionScreenModel at a time. The
 * constructor places the controls, the scrolling grid with its notice for an empty list, and the
 * drawers. Show then hands each control its part of the model, ShowCards refills the grid, and
 * Slide is called once per drawer to bring out the one that matches the model and hide the rest.
 * The tab and filter last shown stay in _listed, which decides whether the scroll place is kept.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Score;
using Fieldmark.Client.Ui.Seasons;
using Fieldmark.Game.Collection.Drawers;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>The grid of cards, below the controls that choose them and above the drawer of the present tab.</summary>
public sealed class CardCollectionScreenViewModel : ModelView<CardCollectionScreenModel>
{
    const int CardsInRow = 3;
    const float GridTop = 408, RowGap = 20, ScoreWidth = 186;

    readonly CardCollectionSeasonPickerViewModel _seasonPicker = new();
    readonly CardCollectionTabContainerViewModel _tabContainer = new();
    readonly CardCollectionFilterViewModel _searchBar = new();
    readonly CollectionValueViewModel _collectionValue = new();
    readonly CardCollectionDecksDrawerViewModel _decksDrawer = new();
    readonly CardCollectionReleaseDrawerViewModel _releaseDrawer = new();
    readonly CardCollectionPrintingDrawerViewModel _printingDrawer = new();
    readonly CardCollectionTransfersDrawerViewModel _transfersDrawer = new();
    readonly Label _emptyReasonText = Text("", Letters.Condensed(44, Palette.Quiet), TextAlign.Centre);
    readonly SceneObject _noCards;

    readonly SetRectTransformOffsetToOtherSideLength _cardListOffsetSetter = new()
    {
        MinOffset = Stage.Height - FrontendPage.Height,
        MaxOffset = DrawerParts.Height,
    };

    /// <summary>
    /// PrefabSize is missing here because the row height depends on the tab; ShowCards sets it
    /// before it hands over the cards.
    /// </summary>
    readonly CardCollectionCardRowContainerViewModel _cardRowContainer = new()
    {
        Template = CardRow,
        MinPoolSize = 4,
        // The selected tab of the home screen reaches above its bar.
        EndPadding = 56,
    };

    (CardCollectionTab Tab, CardFilterParameters? Filter)? _listed;

    public CardCollectionScreenViewModel()
    {
        _emptyReasonText.VerticalAlign = 0;
        _noCards = new SceneObject("No cards",
            Disc("cards", 200, Palette.Panel, Palette.Line, iconSize: 104).Centred(200, 200, y: -110),
            _emptyReasonText.Centred(800, 200, y: 130));
        this.Children(Page(
            Text("tabs.cards", Letters.Dela(76)).At(32, 40, 510, 88),
            _seasonPicker.At(560, 42, 488, 84),
            _tabContainer.At(32, 152, 1016, 132),
            _searchBar,
            _collectionValue.At(1048 - ScoreWidth, 308, ScoreWidth, 88),
            _cardRowContainer.And(new Mask()).And(new GroundEdge { List = _cardRowContainer }).And(_cardListOffsetSetter)
                .Fill(new Insets(0, GridTop, 0, 0)).Children(_noCards.Hidden()),
            _decksDrawer, _releaseDrawer, _printingDrawer, _transfersDrawer));
    }

    /// <summary>What opens by itself; each is switched on while the page shows what it explains.</summary>
    public IReadOnlyList<Tutorial> Tutorials { get; init; } = [];

    protected override void Show(CardCollectionScreenModel model)
    {
        _tabContainer.Model = model.TabContainerModel;
        _seasonPicker.Model = model.CardCollectionSeasonPickerModel;
        _collectionValue.Model = model.CollectionValueModel;
        // The bar makes room for the collection value when that is visible: 1016 - 186 - 20 = 810
        // wide, so it ends at 842, 20 short of the value at 862. Otherwise it takes the full 1016.
        _searchBar.At(32, 308, model.CollectionValueModel.IsVisible ? 1016 - ScoreWidth - 20 : 1016, 88);
        _searchBar.Model = model.CardCollectionFilterModel;
        ShowCards(model);
        Slide(_decksDrawer, model.Drawer);
        Slide(_releaseDrawer, model.Drawer);
        Slide(_printingDrawer, model.Drawer);
        Slide(_transfersDrawer, model.Drawer);
        foreach (var (popup, isDue) in Tutorials)
            popup.Enabled = isDue(model);
    }

    static CardCollectionCardContainerViewModel CardRow()
    {
        var row = CardCollectionCardContainerViewModel.Row();
        row.Object.Get<Row>()!.Padding = new Insets(32, RowGap, 32, 0);
        return row;
    }

    void ShowCards(CardCollectionScreenModel model)
    {
        // The player keeps his place as long as it is a place in the same list.
        var listed = (model.Mode, model.CardCollectionFilterModel.StartingFilterParameters);
        // RowGap is part of the height because CardRow pads the top of each row by that much.
        _cardRowContainer.PrefabSize = RowGap + CardCollectionCardViewModel.HeightOf(
            324, model.Mode == CardCollectionTab.View ? CardCollectionCardMode.View : null);
        // _listed is null on the first pass, which counts as another list and starts at the top.
        // Later, a new card list under the same tab and filter leaves the scroll place alone,
        // while a change of either goes back to 0.
        if (_listed != listed)
            _cardRowContainer.ScrollTo(Axis.Vertical, 0);
        _listed = listed;
        _cardRowContainer.Model = new(model.CardList, CardsInRow);
        _noCards.Active = model.EmptyReason != null;
        if (model.EmptyReason is { } reason)
            _emptyReasonText.LocText = reason;
    }

    /// <summary>
    /// T ties a drawer to its own model type, so one model can be offered to each drawer in turn. A
    /// null model matches no type and hides them all.
    /// </summary>
    void Slide<T>(CardCollectionDrawerViewModel<T> drawer, CardCollectionDrawerModel? model) where T : CardCollectionDrawerModel
    {
        if (model is not T)
        {
            drawer.Hide();
            return;
        }
        // Nothing clears Other when a drawer hides, so the offset setter goes on following the
        // drawer that was out last until another takes its place.
        if (_cardListOffsetSetter.Other != drawer.Object)
            _cardListOffsetSetter.Other = drawer.Object;
        // The with expression copies the record under its runtime type but is typed as the base
        // record, hence the cast, which the check above has already proved valid.
        drawer.TransitionToModel((T)(model with { Show = true })).RunOn();
    }
}
