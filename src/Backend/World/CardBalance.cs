namespace Fieldmark.Backend.World;

/// <summary>Every number that decides how strong cards are, in one place for whoever tunes the matches.</summary>
/// <remarks>Attack and defence together are a card's points. Its cost buys most of them; a tier adds a little.</remarks>
public static class CardBalance
{
    /// <summary>Points that a cost of 1 to 8 buys.</summary>
    public static readonly int[] PointsByCost = [4, 6, 8, 10, 11, 13, 14, 16];

    /// <summary>Extra points from Base to Tier 9. The gap stays below what one more energy buys twice.</summary>
    public static readonly int[] PointsByTier = [0, 0, 0, 1, 1, 1, 1, 1, 2];

    /// <summary>What an ability takes off the points; the rules that win duels by themselves cost more.</summary>
    public static int PointsTakenBy(CardAbilityKind ability) => ability switch
    {
        CardAbilityKind.Stun or CardAbilityKind.Boost or CardAbilityKind.Captain => 2,
        CardAbilityKind.RemovePositionPenalty or CardAbilityKind.LongBall or CardAbilityKind.TikiTaka => 0,
        _ => 1,
    };

    /// <summary>How often a cost of 1 to 8 comes up among 100 outfield players.</summary>
    public static readonly int[] CostWeights = [8, 18, 22, 20, 14, 9, 6, 3];

    /// <summary>Every this many tiers a card costs one more on average, so that rare cards are also bigger cards.</summary>
    public const int TiersPerExtraCost = 4;

    /// <summary>Goalkeepers cost 1 to 3, whatever their tier: they must always be within reach.</summary>
    public static readonly int[] GoalkeeperCostWeights = [30, 50, 20];

    /// <summary>Percentage of the points that goes into attack, with the spread around it.</summary>
    public static (int Share, int Spread) AttackShare(CardPosition position) => position switch
    {
        CardPosition.Goalkeeper => (4, 4),
        CardPosition.Defender => (30, 10),
        CardPosition.Midfielder => (58, 10),
        _ => (80, 8),
    };

    public const int HighestStat = 12;

    /// <summary>Skill is worth as much as the card it helps: it ranges over four values and rises with the tier.</summary>
    public static (int Lowest, int Highest) SkillRange(CardTier tier) => tier switch
    {
        <= CardTier.Tier2 => (1, 5),
        <= CardTier.Tier5 => (1, 6),
        <= CardTier.Tier8 => (2, 6),
        _ => (3, 6),
    };

    /// <summary>How often of 100 a card has one, two or three skill types.</summary>
    public static int[] SkillCountWeights(CardTier tier) => tier switch
    {
        <= CardTier.Tier2 => [55, 40, 5],
        <= CardTier.Tier5 => [25, 50, 25],
        _ => [5, 45, 50],
    };

    /// <summary>How often of 100 a card has an ability.</summary>
    public static int AbilityChance(CardTier tier) => tier switch
    {
        CardTier.Base => 40,
        <= CardTier.Tier4 => 70,
        _ => 100,
    };

    /// <summary>From this tier on a card may have a second ability.</summary>
    public const CardTier SecondAbilityFrom = CardTier.Tier7;

    /// <summary>The special tiers play like this one, so that nobody has to buy them to win.</summary>
    public const CardTier StrengthOfSpecialTiers = CardTier.Tier6;

    public static CardAbilityKind[] AbilitiesOf(CardPosition position) => position switch
    {
        CardPosition.Goalkeeper =>
            [CardAbilityKind.Shotblocker, CardAbilityKind.Shotblocker, CardAbilityKind.Revitalizer, CardAbilityKind.Deploy],
        CardPosition.Defender =>
        [
            CardAbilityKind.Support, CardAbilityKind.ManMarking, CardAbilityKind.ZonalMarking, CardAbilityKind.Resilience,
            CardAbilityKind.Captain, CardAbilityKind.LongBall, CardAbilityKind.Teamwork, CardAbilityKind.Fast, CardAbilityKind.Stun,
        ],
        CardPosition.Midfielder =>
        [
            CardAbilityKind.Playmaker, CardAbilityKind.TikiTaka, CardAbilityKind.LongBall, CardAbilityKind.Leadership,
            CardAbilityKind.Support,
            CardAbilityKind.Deploy, CardAbilityKind.Revitalizer, CardAbilityKind.Teamwork, CardAbilityKind.Boost, CardAbilityKind.Stun,
            CardAbilityKind.Captain, CardAbilityKind.Fast, CardAbilityKind.RemovePositionPenalty,
        ],
        _ =>
        [
            CardAbilityKind.FirstTouch, CardAbilityKind.FirstTouch, CardAbilityKind.Champion, CardAbilityKind.Fast, CardAbilityKind.Fast,
            CardAbilityKind.Boost, CardAbilityKind.Teamwork, CardAbilityKind.RemovePositionPenalty, CardAbilityKind.TikiTaka,
            CardAbilityKind.Resilience,
        ],
    };
}
