/*
 * Copies the items into Models at once, so a lazy query runs here.
 */
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>Offers in their order.</summary>
public sealed class SmallStoreItemContainerModel : BaseContainerModel<SmallStoreItemModel>
{
    public SmallStoreItemContainerModel(IEnumerable<SmallStoreItemModel> items) => Models = [.. items];
}
