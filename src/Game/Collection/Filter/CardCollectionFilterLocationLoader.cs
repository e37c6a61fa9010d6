/*
 * Fits the shared filter dialog to the player's collection. The base class does the editing; the
 * overrides here tell it which filter to change, which orders to offer, what the defaults of a
 * season are, and to add a dropdown for cards in decks.
 */
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Filter;

/// <summary>Edits the filter of the cards page.</summary>
public sealed class CardCollectionFilterLocationLoader : BaseFilterLocationLoader
{
    ICardCollectionService _collection = null!;

    public static SceneObject Build() =>
        new CardCollectionFilterLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene("Filter");

    protected override ICardFilter Filter => _collection;

    /// <summary>
    /// Takes the orders in the sequence of CardOrder.All, less price and remaining time.
    /// </summary>
    protected override IReadOnlyList<SortType> AvailableSortTypes { get; } =
        [.. CardOrder.All.Select(order => order.Type).Except([SortType.Price, SortType.TimeRemaining])];

    void Initialise(ICardCollectionService collection) => _collection = collection;

    protected override CardFilterParameters DefaultOf(int? season) => CardFilterParameters.CardCollectionSeasonDefault(season);

    protected override IEnumerable<DropdownModel> FurtherFilters(CardFilterDropdowns dropdowns) => [dropdowns.CreateInDeckDropdownModel()];
}
