/*
 * Builds a deck of up to twenty cards from the active season and puts it in place of the player's
 * deck-0. The cards are chosen from the card data, cheap ones first, the old ones are removed and
 * the new ones added, and the method returns once the frontend service reports the saved deck.
 */
using System.Reactive.Linq;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Seasons;
using PlayerPosition = Fieldmark.Client.PlayerState.PlayerPosition;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>A deck that brings up every prompt of a match soon: cheap cards that ask something, and twins to boost with.</summary>
static class EveryMoveDeck
{
    static readonly string[] Asking = ["_STUN", "_BOOST", "_DEPLOY", "_PLAYMAKER"];

    /// <summary>Makes it the first deck of a player who owns every card.</summary>
    public static void TakeEveryMoveDeck(this TestGame game)
    {
        var season = game.First(game.Get<ISeasonsService>().ActiveSeason)!.SeasonNumber;
        // Ties in cost are broken by id, so the same card data gives the same deck.
        var cards = game.First(game.Get<ICardDataService>().OnCardDataUpdated).Values
            .Where(card => card.Season == season && card.Variant == null && card.Cost.Value > 0)
            .OrderBy(card => card.Cost.Value).ThenBy(card => card.Id, StringComparer.Ordinal)
            .ToLookup(card => card.Position == PlayerPosition.Goalkeeper);
        var asking = Asking
            .SelectMany(kind => cards[false].Where(card => card.Abilities.Any(ability => ability.Id.EndsWith(kind))).Take(3));
        var twins = cards[false].GroupBy(card => (card.FirstName, card.SecondName))
            .OrderByDescending(versions => versions.Count()).SelectMany(versions => versions);
        // One goalkeeper and at most 3 × 4 = 12 asking cards leave at least seven places to the
        // twins. Distinct comes before Take, so a card chosen twice costs no place.
        string[] deck = [.. cards[true].Take(1).Concat(asking).Concat(twins).Select(card => card.Id).Distinct().Take(20)];

        var decks = game.Get<IDecksService>();
        foreach (var card in game.First(decks.OnDecksChanged).Single(IsFirst).CardIds)
            decks.RemoveCard("deck-0", card, season);
        foreach (var card in deck)
            decks.AddCard("deck-0", card, season);
        decks.SaveChanges();
        // Waits until no chosen card is missing from the deck as it was kept.
        game.First(game.Get<IFrontendService>().OnDecksChanged.Where(kept => !deck.Except(kept!.Single(IsFirst).CardIds).Any()));

        bool IsFirst(Deck some) => some.Id == "deck-0" && some.Season == season;
    }
}
