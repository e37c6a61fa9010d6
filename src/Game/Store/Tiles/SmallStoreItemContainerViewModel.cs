using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>Tiles in a grid or a row.</summary>
public sealed class SmallStoreItemContainerViewModel
    : BaseContainerViewModel<SmallStoreItemViewModel, SmallStoreItemContainerModel, SmallStoreItemModel>;
