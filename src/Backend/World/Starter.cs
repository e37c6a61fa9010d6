namespace Fieldmark.Backend.World;

/// <summary>What a new player begins with.</summary>
public static class Starter
{
    public const int DeckSize = 20;

    /// <summary>How many cards of each position an ordinary deck has.</summary>
    public static readonly IReadOnlyDictionary<CardPosition, int> Positions = new Dictionary<CardPosition, int>
    {
        [CardPosition.Goalkeeper] = 1, [CardPosition.Defender] = 7, [CardPosition.Midfielder] = 6, [CardPosition.Forward] = 6,
    };

    /// <summary>
    /// Twenty different cards that form a valid deck, the goalkeeper first: affordable ones in every position, and two
    /// footballers on two cards each, so that the first matches already show a boost. Every player gets others.
    /// </summary>
    public static IReadOnlyList<Card> Cards(GameWorld world, string playerId) => Cards(world.Running, playerId);

    /// <summary>The same from the cards of any season.</summary>
    public static IReadOnlyList<Card> Cards(Season season, string playerId)
    {
        var dice = new Dice($"starter {playerId}");
        var modest = season.Cards.Where(card => card.Tier <= CardTier.Tier4 && card.Variant is null && card.Cost <= 6).ToList();
        dice.Shuffle(modest);

        var deck = new List<Card>(DeckSize)
        {
            modest.OrderBy(card => card.Tier).ThenBy(card => card.Cost != 2).First(card => card.IsGoalkeeper),
        };
        var pairs = modest.Where(card => !card.IsGoalkeeper)
            .GroupBy(card => (card.FirstName, card.SecondName)).Where(versions => versions.Count() > 1).Take(2);
        deck.AddRange(pairs.SelectMany(versions => versions.Take(2)));

        // A hand should always hold something to place: most cards cost 1 to 3, a few are worth waiting for.
        ReadOnlySpan<int> wantedByCost = [2, 5, 6, 4, 2, 1];
        foreach (var strict in new[] { true, false })
            foreach (var card in modest.Where(card => card.Tier <= CardTier.Tier2))
            {
                if (deck.Count == DeckSize)
                    return deck;
                if (!card.IsGoalkeeper && deck.All(other => other.SecondName != card.SecondName)
                    && deck.Count(other => other.Position == card.Position) < Positions[card.Position]
                    && (!strict || deck.Count(other => other.Cost == card.Cost) < wantedByCost[card.Cost - 1]))
                    deck.Add(card);
            }
        return deck;
    }
}
