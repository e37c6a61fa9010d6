using Fieldmark.Backend.Match;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Tests.Match;

/// <summary>Matches for tests: of real cards by a seed, or of plain cards that a test prepares.</summary>
static class TestMatch
{
    static readonly IReadOnlyList<Card> Season = CardGenerator.Generate(2);

    /// <summary>A match of two people, or of whom a test says, with decks that follow from the seed.</summary>
    public static MatchSetup Random(int seed, int? home = null, int? away = null)
    {
        var dice = new Dice((ulong)seed);
        var cards = Season.Where(card => card.IsPlayable).ToList();
        dice.Shuffle(cards);
        List<Card> deck =
            [cards.First(card => card.IsGoalkeeper), .. cards.Where(card => !card.IsGoalkeeper).Take(MatchRules.DeckSize - 1)];
        return new(GameMode.Friendly, [Team(deck, home), Team(ComputerDeck.Against(deck, Season, dice), away)], (ulong)seed);
    }

    public static TeamSetup Team(IReadOnlyList<Card> deck, int? computer = null) =>
        new("Player", new("avatar", "banner", "ball", "back"), null, deck, computer);
}
