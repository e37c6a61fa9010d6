using Fieldmark.Client.Core;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Score;
using Fieldmark.Client.Ui.Seasons;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>The cards page at one moment.</summary>
public sealed record CardCollectionScreenModel
{
    public required CardCollectionTab Mode { get; init; }

    public required CardCollectionTabContainerModel TabContainerModel { get; init; }

    public required CardCollectionFilterModel CardCollectionFilterModel { get; init; }

    public required CardCollectionSeasonPickerModel CardCollectionSeasonPickerModel { get; init; }

    public required CollectionValueModel CollectionValueModel { get; init; }

    public required IReadOnlyList<CardCollectionCardModel> CardList { get; init; }

    /// <summary>Why there is no card in the list, when there is none.</summary>
    public LocalizedString? EmptyReason { get; init; }

    /// <summary>The one drawer that is out, if any; its type says which.</summary>
    public CardCollectionDrawerModel? Drawer { get; init; }

    /// <summary>Whether there is a goalkeeper, or somebody else, whom the player can't list because his team needs him.</summary>
    public bool HoldsBack(bool goalkeepers) =>
        Mode == CardCollectionTab.Transfers && CardList.Any(card => !card.CanTransfer && card.IsGoalkeeper == goalkeepers);
}
