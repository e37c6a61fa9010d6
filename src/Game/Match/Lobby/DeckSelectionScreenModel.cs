using Fieldmark.Client.Ui.Decks;
using Fieldmark.Client.Ui.Seasons;

namespace Fieldmark.Game.Match.Lobby;

/// <summary>The deck that the player is about to play with, and the others that he could take.</summary>
public sealed record DeckSelectionScreenModel(
    MatchType MatchType,
    CardCollectionSeasonPickerModel CardCollectionSeasonPickerModel,
    DeckTabContainerModel DeckTabContainerModel,
    DeckSelectionCardContainerModel DeckSelectionCardContainerModel,
    DeckRulesetModel DeckRulesetModel)
{
    /// <summary>True only once the backend has accepted the deck for this kind of match.</summary>
    public required IObservable<bool> DeckIsValid { get; init; }

    public Action? OnEditDeckPressed { get; init; }

    public Action? OnFindMatchPressed { get; init; }
}
