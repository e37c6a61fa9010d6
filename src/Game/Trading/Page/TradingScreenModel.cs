using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Seasons;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.Page;

/// <summary>One side of the market.</summary>
/// <param name="CardList">Others' orders, or the player's own; none until the backend has answered.</param>
public sealed record TradingScreenModel(TradingTab Mode, IReadOnlyList<TradingCardModel>? CardList)
{
    public required TopBarModel TopBarModel { get; init; }

    public required TradingTabContainerModel TabContainerModel { get; init; }

    public required CardCollectionSeasonPickerModel CardCollectionSeasonPickerModel { get; init; }

    public required CardCollectionFilterModel CardCollectionFilterModel { get; init; }

    public required TradingSellDrawerModel TradingSellDrawerModel { get; init; }

    public Action? OnBuyingHelpPressed { get; init; }

    public CardFilterParameters Filter => CardCollectionFilterModel.StartingFilterParameters ?? default;

    /// <summary>Whether the player has asked for less than all of a season.</summary>
    public bool IsNarrowed => CardCollectionFilterModel.IsFilterOn || Filter.SearchTerm != null;
}
