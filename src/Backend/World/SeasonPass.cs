using Fieldmark.Backend.Modes;

namespace Fieldmark.Backend.World;

/// <summary>One reward of the pass. Rewards in the repeating stretch can be claimed once a round.</summary>
public sealed record PassReward(string Id, IReadOnlyList<Goods> Goods);

/// <summary>A level of the pass, reached by XP.</summary>
public sealed record PassLevel(int Xp, PassReward Free, PassReward Premium);

/// <summary>The reward track of an event period: a free line for everybody and a premium line for owners of the pass.</summary>
public sealed class SeasonPass
{
    public const int LevelCount = 30;
    public const int XpPerLevel = 100;

    /// <summary>Above this the levels come again and again.</summary>
    public const int RepeatsFrom = 28 * XpPerLevel;

    public const int RepeatsUntil = LevelCount * XpPerLevel;

    public const string FreeTrack = "free";
    public const string PremiumTrack = "premium";

    /// <summary>
    /// What a match brings besides its challenges. Over a week of as many wins as defeats that is 10 XP a match, which the levels are
    /// made for.
    /// </summary>
    public static int XpFor(MatchOutcome outcome) => outcome switch
    {
        MatchOutcome.Won => 13,
        MatchOutcome.Drawn => 10,
        _ => 7,
    };

    public SeasonPass(EventPeriod period, Season season)
    {
        Period = period;
        var dice = new Dice(Id);
        var cosmetics = Cosmetics.Earned.ToList();
        dice.Shuffle(cosmetics);
        var given = 0;
        Goods Cosmetic()
        {
            // In turn a ball, a banner, a card back, an avatar: a pass with one kind alone would be dull.
            var kind = (CosmeticKind)(1 + ++given % 4);
            var cosmetic = cosmetics.First(cosmetic => cosmetic.Kind == kind);
            cosmetics.Remove(cosmetic);
            return Goods.Of(cosmetic);
        }
        // The last level before the stretch that repeats gives what no pack is likely to hold.
        var special = dice.Pick([.. season.Cards.Where(card => card.Tier is CardTier.Collector)]);

        Levels = [.. Enumerable.Range(1, LevelCount).Select(level => new PassLevel(level * XpPerLevel,
            new PassReward($"free-{level}", [level * XpPerLevel > RepeatsFrom ? Goods.Gold(30) : (level % 5) switch
            {
                1 => Goods.Gold(40),
                2 => Goods.Of(Packs.Free),
                3 => Goods.Gold(60),
                4 => Goods.Tickets(1),
                _ => Cosmetic(),
            }]),
            new PassReward($"premium-{level}", [level * XpPerLevel > RepeatsFrom ? Goods.Of(Packs.Free) : (level % 5) switch
            {
                _ when level * XpPerLevel == RepeatsFrom => new Goods(GoodsKind.Card, special.Id),
                1 => Goods.Of(Packs.Season),
                2 => Goods.Gold(100),
                3 => Cosmetic(),
                4 => Goods.Tickets(3),
                _ => Goods.Of(Packs.Season, 2),
            }])))];
    }

    public EventPeriod Period { get; }

    /// <summary>Names the event, the pass that is sold for it, and its picture.</summary>
    public string Id => Period.PassId;

    public Words Name => Period.Named("Pass", "Pass");

    public IReadOnlyList<PassLevel> Levels { get; }

    /// <summary>How often the rewards of a level have been earned with so much XP: once, or once a round where levels repeat.</summary>
    public static int TimesEarned(PassLevel level, int xp) =>
        xp < level.Xp ? 0 : level.Xp <= RepeatsFrom ? 1 : 1 + (xp - level.Xp) / (RepeatsUntil - RepeatsFrom);

    /// <summary>The level and the reward that a claim names, or none when the pass has no such reward on that line.</summary>
    public (PassLevel Level, PassReward Reward)? Find(string track, string rewardId)
    {
        foreach (var level in Levels)
        {
            var reward = track switch { FreeTrack => level.Free, PremiumTrack => level.Premium, _ => null };
            if (reward?.Id == rewardId)
                return (level, reward);
        }
        return null;
    }
}
