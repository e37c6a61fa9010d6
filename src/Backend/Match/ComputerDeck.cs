using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>
/// Gives the computer a deck that is as strong as the player's: for each of his cards another one of the same position and cost.
/// </summary>
public static class ComputerDeck
{
    public static IReadOnlyList<Card> Against(IReadOnlyList<Card> deck, IReadOnlyList<Card> season, Dice dice)
    {
        var left = season.Where(card => card.IsPlayable).ToList();
        dice.Shuffle(left);
        var chosen = new List<Card>(deck.Count);
        foreach (var card in deck)
        {
            // The rarest costs may run out; then the nearest one has to do.
            var match = left.Where(other => other.IsGoalkeeper == card.IsGoalkeeper)
                .MinBy(other => Math.Abs(other.Cost - card.Cost) * 2 + (other.Position == card.Position ? 0 : 1))!;
            left.Remove(match);
            chosen.Add(match);
        }
        return chosen;
    }
}
