/*
 * Stores a deck after checking its id, season, size and cards against the world, then adds or
 * replaces it in the player's state. A client may name the versions it means to replace, which
 * keeps it from overwriting a deck it hasn't seen.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Fieldmark.Protocol;
using Games.Corvane.TesselMobilePresentation.Decks.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Keeps decks as the player leaves them, finished or not: whether one can be played is asked before a match.</summary>
sealed class DecksCalls(PlayerStore players, GameWorld world) : DecksService.DecksServiceBase
{
    /// <summary>
    /// These are slots within a season: a deck is found by id and season together, so each season
    /// has its own three.
    /// </summary>
    static readonly string[] Ids = ["deck-0", "deck-1", "deck-2"];

    public override Task<Empty> UpsertDeck(UpsertDeckRequest request, ServerCallContext call)
    {
        if (request.Deck is not { } deck || !Ids.Contains(deck.Id))
            throw new Refusal(ErrorCodes.DeckUnknown);
        if (!world.Seasons.Any(season => season.Number == deck.Season))
            throw new Refusal(ErrorCodes.SeasonUnknown);
        if (deck.CardIds.Count > DeckRules.LargestDraft)
            throw new Refusal(ErrorCodes.DeckSize);
        if (deck.CardIds.Distinct().Count() < deck.CardIds.Count)
            throw new Refusal(ErrorCodes.DeckDuplicate);
        // A card the world doesn't know has a null season, which never equals the deck's, so it is
        // refused here too.
        if (deck.CardIds.Any(id => world.Cards.GetValueOrDefault(id)?.Season != deck.Season))
            throw new Refusal(ErrorCodes.DeckSeason);

        // A name over 100 characters is dropped and the deck is still saved.
        var name = deck.Name.Length > 100 ? "" : deck.Name;
        // Versions are separated by spaces. Without the header this is null, and the check below
        // lets the deck through.
        var replaced = call.RequestHeaders.GetValue(DeckVersion.Header)?.Split(' ');
        return players.Act(call, player =>
        {
            var index = player.Decks.FindIndex(known => known.Id == deck.Id && known.Season == deck.Season);
            var version = DeckVersion.Of(index < 0 ? [] : player.Decks[index].CardIds);
            // A missing deck counts as an empty one. Cards that equal the stored ones pass
            // whatever the header says, so repeating a save that succeeded isn't refused as
            // outdated.
            if (replaced?.Contains(version) == false && version != DeckVersion.Of(deck.CardIds))
                throw new Refusal(ErrorCodes.DeckOutdated);
            if (index < 0)
                return player with { Decks = player.Decks.Add(new OwnedDeck(deck.Season, deck.Id, name, [.. deck.CardIds])) };
            var known = player.Decks[index];
            return known.Name == name && known.CardIds.SequenceEqual(deck.CardIds)
                ? player
                : player with { Decks = player.Decks.SetItem(index, known with { Name = name, CardIds = [.. deck.CardIds] }) };
        });
    }
}
