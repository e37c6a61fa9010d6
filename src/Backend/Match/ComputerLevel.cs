using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>How good an opponent the computer is.</summary>
/// <param name="Foresight">Of how many of 100 moves it thinks before it makes them.</param>
/// <param name="HighestTier">How rare the cards of its deck may be.</param>
public sealed record ComputerLevel(int Foresight, CardTier HighestTier)
{
    /// <summary>
    /// From the first match to the top league in even steps. Of 100 matches against the one before it, each wins some 10 to 25 more than
    /// it loses.
    /// </summary>
    public static readonly IReadOnlyList<ComputerLevel> Climb =
    [
        new(0, CardTier.Tier2), // training
        new(10, CardTier.Tier2), // friendlies
        new(18, CardTier.Tier2), // league 8
        new(27, CardTier.Tier3),
        new(36, CardTier.Tier4),
        new(46, CardTier.Tier5),
        new(57, CardTier.Tier6),
        new(69, CardTier.Tier7),
        new(83, CardTier.Tier9),
        new(100, CardTier.FieldmarkPerformers), // league 1
    ];

    /// <summary>Cards that cost as much as those of a player's deck.</summary>
    public IReadOnlyList<Card> DeckAgainst(IReadOnlyList<Card> deck, IEnumerable<Card> season, Dice dice) =>
        ComputerDeck.Against(deck, [.. season.Where(card => card.Tier <= HighestTier)], dice);

    /// <summary>The league only counts in the cup.</summary>
    public static ComputerLevel Of(GameMode mode, int league) => Climb[mode switch
    {
        GameMode.Competitive => 2 + Leagues.Lowest - league,
        GameMode.Friendly => 1,
        _ => 0,
    }];
}
