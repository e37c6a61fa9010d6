using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The bundles, one below the other.</summary>
public sealed class LargeStoreItemContainerViewModel
    : BaseContainerViewModel<LargeStoreItemViewModel, BaseContainerModel<LargeStoreItemModel>, LargeStoreItemModel>;
