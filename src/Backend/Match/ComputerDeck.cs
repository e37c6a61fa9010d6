using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>
/// Gives the computer a deck that is as strong as the player's: for each of his cards another one of the same cost. His positions are
/// copied only as far as an ordinary deck has them, or two teams of defenders would never score.
/// </summary>
public static class ComputerDeck
{
    public static IReadOnlyList<Card> Against(IReadOnlyList<Card> deck, IReadOnlyList<Card> season, Dice dice)
    {
        var left = season.Where(card => card.IsPlayable).ToList();
        dice.Shuffle(left);
        var chosen = new List<Card>(deck.Count);
        foreach (var (card, position) in deck.Zip(Positions(deck)))
        {
            // The rarest costs may run out; then the nearest one has to do.
            var match = left.Where(other => other.IsGoalkeeper == card.IsGoalkeeper)
                .MinBy(other => Math.Abs(other.Cost - card.Cost) * 2 + (other.Position == position ? 0 : 1))!;
            left.Remove(match);
            chosen.Add(match);
        }
        return chosen;
    }

    /// <summary>
    /// For each card its own position, and for those too many of one kind a position that the deck lacks. The dearest become forwards: it
    /// takes a good one to get past so many defenders.
    /// </summary>
    static CardPosition[] Positions(IReadOnlyList<Card> deck)
    {
        var positions = deck.Select(card => card.Position).ToArray();
        var wanted = Starter.Positions.SelectMany(position => Enumerable.Repeat(position.Key, position.Value)).ToList();
        var cheapFirst = Enumerable.Range(0, deck.Count).OrderBy(card => deck[card].Cost);
        foreach (var (card, position) in cheapFirst.Where(card => !wanted.Remove(positions[card])).ToList().Zip(wanted))
            positions[card] = position;
        return positions;
    }
}
