using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Drawers;

/// <summary>The release of all spare copies up to a tier.</summary>
/// <param name="Estimate">Null while the server has not said what the present choice would release.</param>
public sealed record CardCollectionReleaseDrawerModel(
    DropdownModel UnwantedTierDropdownModel, int BulkReleaseBatchNum, ReleaseInfo? Estimate, bool IsBulkReleasing)
    : CardCollectionDrawerModel
{
    public Action? OnReleaseUnwantedPressed { get; init; }

    public Action? OnInfoPressed { get; init; }
}
