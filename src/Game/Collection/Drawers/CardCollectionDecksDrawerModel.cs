using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Decks;
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Drawers;

/// <summary>The deck that is being edited.</summary>
/// <param name="DeckKey">Tells this deck from those of all seasons.</param>
public sealed record CardCollectionDecksDrawerModel(
    string DeckKey,
    string DeckName,
    int MaxDeckSize,
    CardCollectionCardContainerModel CardCollectionCardContainerModel,
    DropdownModel DeckDropdownModel,
    DeckRulesetContainerModel DeckRulesetContainerModel) : CardCollectionDrawerModel
{
    public int DeckSize => CardCollectionCardContainerModel.Models?.Count ?? 0;

    public Action? OnHelpPressed { get; init; }
}
