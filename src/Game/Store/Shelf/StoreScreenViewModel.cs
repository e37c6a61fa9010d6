/*
 * Shows the store as a fixed header over one scrolling list, both built once in the constructor.
 * Show hands each part of a new model to its own view model and hides the season pass, the first
 * categories and the large offers when there are none. The loader calls ShowTop when the player
 * should start at the top of the list.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Store.Tiles;

namespace Fieldmark.Game.Store.Shelf;

/// <summary>The store: one long list below the player's money. Tiles stay where they are when the offers change.</summary>
public sealed class StoreScreenViewModel : ModelView<StoreScreenModel>
{
    /// <summary>
    /// The header ends above the list: the title reaches down to 36 + 96 = 132 and the top bar to
    /// 46 + 80 = 126, both less than 144.
    /// </summary>
    const float Top = 144, Gap = 24;

    readonly TopBarViewModel _topBar = new();
    readonly StoreBattlePassViewModel _battlePass = new();
    readonly LargeStoreItemContainerViewModel _largeItems = new() { Template = static () => new() };
    readonly StoreCategoryContainerViewModel _firstCategories = new() { Template = static () => new() };
    readonly StoreCategoryContainerViewModel _categories = new() { Template = static () => new() };
    readonly ScrollView _list;

    public StoreScreenViewModel()
    {
        var list = new Column { Spacing = Gap, Padding = new Insets(32, 12, 32, 80) }.Children(
            _battlePass.Hidden(),
            _firstCategories.And(new Column { Spacing = Gap }).Hidden(),
            _largeItems.And(new Column { Spacing = Gap }),
            _categories.And(new Column { Spacing = Gap }));
        this.Children(Page(
            Text("store.title", Letters.Dela(76)).At(32, 36, 420, 96),
            _topBar.At(470, 46, 578, 80),
            (_list = Scrolling(list)).At(0, Top, Stage.Width, FrontendPage.Height - Top)));
    }

    public void ShowTop() => _list.ScrollTo(Axis.Vertical, 0);

    protected override void Show(StoreScreenModel model)
    {
        _topBar.Model = model.TopBarModel;
        _battlePass.Object.Active = model.BattlePass != null;
        _battlePass.Model = model.BattlePass;
        _firstCategories.Object.Active = model.FirstCategories.Count > 0;
        _firstCategories.Model = new() { Models = model.FirstCategories };
        _largeItems.Object.Active = model.LargeItems.Count > 0;
        _largeItems.Model = new() { Models = model.LargeItems };
        // Unlike the sections above it this one is not switched off here; with no categories it is
        // merely given an empty list.
        _categories.Model = new() { Models = model.Categories };
    }
}
