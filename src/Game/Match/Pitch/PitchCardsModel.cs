using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>All cards that lie on the pitch.</summary>
public sealed class PitchCardsModel
{
    public PitchCardsModel(GameModel game)
    {
        foreach (var team in game.Teams)
        {
            var cards = team.ActiveCards.SelectMany(static column => column).Select(static slot => slot.Card);
            foreach (var card in cards.Append(team.GoalkeeperSlot.Card).OfType<CharacterModel>())
                PitchCardModels[card.State.Uid] = new PitchCardModel(card);
        }
        DiscardedCards = [.. game.State.Teams.SelectMany(static team => team.DiscardPile.Select(card => team.Cards[card].Uid))];
    }

    /// <summary>By the cards' unique ids.</summary>
    public Dictionary<string, PitchCardModel> PitchCardModels { get; } = [];

    /// <summary>The unique ids of the cards in both discard piles.</summary>
    public string[] DiscardedCards { get; }

    /// <summary>The pitch is cleared after a goal: those who leave were not beaten.</summary>
    public bool IsScored { get; set; }

    /// <summary>How a card leaves that is no longer among these.</summary>
    public PitchCardExit ExitOf(string uid, PitchCardModel card)
    {
        var inDiscard = DiscardedCards.Contains(uid);
        var replaced = PitchCardModels.Values.Any(other => other.IsPlayerCard == card.IsPlayerCard && other.Position == card.Position);
        return new PitchCardExit(inDiscard, replaced, IsStunned: inDiscard && !IsScored && !replaced && !card.Position.Goalkeeper);
    }
}

/// <summary>Why a card leaves the pitch. One that is not discarded returns to the hand.</summary>
/// <param name="Replaced">Another card takes its slot.</param>
/// <param name="IsStunned">It was beaten in play.</param>
public readonly record struct PitchCardExit(bool InDiscard, bool Replaced, bool IsStunned);
