using Fieldmark.Backend.Modes;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>How good an opponent the computer is.</summary>
/// <param name="Foresight">Of how many of 100 moves it thinks before it makes them.</param>
/// <param name="HighestTier">How rare the cards of its deck may be.</param>
public sealed record ComputerLevel(int Foresight, CardTier HighestTier)
{
    /// <summary>
    /// From the first match to the top league in even steps. Of 100 matches against the one before it, each wins some 10 to 20 more than
    /// it loses.
    /// </summary>
    public static readonly IReadOnlyList<ComputerLevel> Climb =
    [
        new(0, CardTier.Tier2), // training
        new(8, CardTier.Tier2), // friendlies
        new(20, CardTier.Tier2), // league 8
        new(32, CardTier.Tier3),
        new(41, CardTier.Tier4),
        new(50, CardTier.Tier5),
        new(57, CardTier.Tier6),
        new(69, CardTier.Tier7),
        new(83, CardTier.Tier9),
        new(100, CardTier.FieldmarkPerformers), // league 1
    ];

    /// <summary>Cards that cost as much as those of a player's deck.</summary>
    public IReadOnlyList<Card> DeckAgainst(IReadOnlyList<Card> deck, IEnumerable<Card> season, Dice dice) =>
        ComputerDeck.Against(deck, [.. season.Where(card => card.Tier <= HighestTier)], dice);

    /// <summary>The league only counts in the cup, and the <see cref="PlayerState.FriendlyForm"/> only in friendlies.</summary>
    public static ComputerLevel Of(GameMode mode, int league, int form) => Climb[mode switch
    {
        GameMode.Competitive => 2 + Leagues.Lowest - league,
        // The first friendly that a player wins may have been luck.
        GameMode.Friendly => form < 0 ? 0 : Math.Max(1, form),
        _ => 0,
    }];

    /// <summary>
    /// The form after another friendly against the computer. So opponents get better until the player wins as often as he loses.
    /// </summary>
    public static int FormAfter(int form, MatchOutcome outcome) =>
        Math.Clamp(form + (outcome switch { MatchOutcome.Won => 1, MatchOutcome.Lost => -1, _ => 0 }), -1, Climb.Count - 1);
}
