using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Store.Tiles;

namespace Fieldmark.Game.Store.Shelf;

/// <summary>All that is for sale, from the top of the page down, and what the player has to pay with.</summary>
/// <param name="FirstCategories">What stands above all offers but the season pass.</param>
public sealed record StoreScreenModel(
    TopBarModel TopBarModel,
    StoreBattlePassModel? BattlePass,
    IReadOnlyList<StoreCategoryModel> FirstCategories,
    IReadOnlyList<LargeStoreItemModel> LargeItems,
    IReadOnlyList<StoreCategoryModel> Categories);
