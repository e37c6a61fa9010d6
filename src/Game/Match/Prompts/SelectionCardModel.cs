/*
 * Joins a card's full details with its reference and whether the player has picked it.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>A card that is offered.</summary>
public sealed record SelectionCardModel(FullCardModel FullCardModel, CardReference CardReference, bool Selected)
{
    /// <summary>
    /// Comparing with true makes a missing InputState count as not picked.
    /// </summary>
    public SelectionCardModel(GameModel game, CardReference card) : this(
        new FullCardModel(game.Teams[card.Team].Cards[card.Card]), card, game.InputState?.SelectedCardsFromSelection.Contains(card) == true)
    {
    }

    public Action? OnPressed { get; set; }
}
