/*
 * Brings the drawer its transfer list and the info button's action; the view model adds up the
 * copies itself.
 */
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Drawers;

namespace Fieldmark.Game.Collection.Drawers;

/// <summary>The transfer list.</summary>
public sealed record CardCollectionTransfersDrawerModel(LargeCapacityCardCollectionCardContainerModel CardCollectionCardContainerModel)
    : CardCollectionDrawerModel
{
    public Action? OnInfoPressed { get; init; }
}
