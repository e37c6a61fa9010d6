using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The sections, one below the other.</summary>
public sealed class StoreCategoryContainerViewModel
    : BaseContainerViewModel<StoreCategoryViewModel, BaseContainerModel<StoreCategoryModel>, StoreCategoryModel>;
