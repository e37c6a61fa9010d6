/*
 * Holds one team's flips, the hints that the academy's stage asks for, and the sum the flips come
 * to. Gain works out in one step what the views add one by one: a lone card follows its own rule,
 * while of several only the best match counts, with its bonus.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Duel;

/// <summary>The cards that one team flips in a duel.</summary>
public sealed class AttackFlippedCardsModel
{
    /// <summary>Nothing has been flipped yet.</summary>
    public AttackFlippedCardsModel(int remainingFlips) => RemainingFlips = remainingFlips;

    public AttackFlippedCardsModel(TeamModel team, FlippedCard[] cards, int remainingFlips, bool skillFlipNoMatchPenalty)
    {
        var stage = team.Game.Ftue.Stage;
        (RemainingFlips, IsPlayer) = (remainingFlips, team.IsPlayer);
        FtueTransitional = stage == "firstAttackTransitional";
        ShowFtue = stage == "firstAttack" || FtueTransitional;
        ShowFtueRework = stage == "firstAttackRework";
        // More than one card makes each of them part of a multi-flip, which leaves the adding to
        // the row's view.
        FlippedCards = Array.ConvertAll(cards, flip =>
            new AttackFlippedCardModel(team.Cards[flip.Card], flip, team.Data.Customisation, skillFlipNoMatchPenalty, cards.Length > 1)
            {
                IsFTUERework = ShowFtueRework,
            });
    }

    /// <summary>
    /// Stays empty when only the remaining flips are given, and Gain is then 0.
    /// </summary>
    public AttackFlippedCardModel[] FlippedCards { get; } = [];

    public int RemainingFlips { get; }

    /// <summary>
    /// Also false when only the remaining flips are given, whichever team that is.
    /// </summary>
    public bool IsPlayer { get; }

    public bool ShowFtue { get; }

    public bool FtueTransitional { get; }

    public bool ShowFtueRework { get; }

    /// <summary>What the flips have added to the total once they have all been shown.</summary>
    public int Gain => FlippedCards switch
    {
        [{ AlwaysCounts: true } only] => only.Skill + only.BonusBoost,
        [var only] => only.Matches ? only.Skill : 0,
        _ => FlippedCards.Where(static flip => flip.Matches).MaxBy(static flip => flip.Skill) is { } best
            ? best.Skill + best.BonusBoost
            : 0,
    };
}
