using Fieldmark.Game.Store.Tiles;

namespace Fieldmark.Game.Store.Shortfall;

/// <summary>What the player lacks, and the offers that would make up for it.</summary>
/// <param name="Missing">By currency; never empty.</param>
public sealed record NotEnoughCurrencyPopupModel(
    IReadOnlyDictionary<string, int> Missing, SmallStoreItemContainerModel CurrencySuggestionContainerModel, Action? OnCancelPressed)
{
    public bool NoUpsellItems => CurrencySuggestionContainerModel.Models!.Count == 0;
}
