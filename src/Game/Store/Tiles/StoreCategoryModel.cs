using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>A section of the store with its offers.</summary>
public sealed record StoreCategoryModel(StoreCategoriesData Category, SmallStoreItemContainerModel SmallStoreItemContainerModel)
{
    public SeasonButtonModel? SeasonButtonModel { get; init; }

    public bool ShowOdds { get; init; }
}
