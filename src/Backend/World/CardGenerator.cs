namespace Fieldmark.Backend.World;

/// <summary>Makes all cards of a season from nothing but the season's number.</summary>
public static class CardGenerator
{
    // How many cards of Base to Tier 9 a season has: the first card of each footballer, and the further ones of some.
    private static readonly int[] FirstCards = [0, 26, 16, 10, 6, 4, 2, 1, 0];
    private static readonly int[] FurtherCards = [0, 0, 3, 4, 5, 5, 4, 3, 3];

    private static readonly (CardTier Tier, CardWave Wave, int Count)[] SpecialCards =
    [
        (CardTier.Collector, CardWave.T15, 6),
        (CardTier.FieldmarkPerformers, CardWave.Weekly, 4),
        (CardTier.Exclusive, CardWave.T15, 2),
    ];

    /// <summary>How many copies exist of the parallels; a season has one parallel of each.</summary>
    public static readonly IReadOnlyList<string> ParallelCodes = ["199", "99", "75", "49", "25", "14", "10", "5", "3", "1"];

    public static IReadOnlyList<Card> Generate(int season)
    {
        var dice = new Dice($"cards of season {season}");
        var squads = Squads(dice);
        var tiers = new List<CardTier>(squads.Count);
        foreach (var (tier, count) in FirstCards.Index())
            tiers.AddRange(Enumerable.Repeat((CardTier)(tier + 1), count));
        tiers.AddRange(Enumerable.Repeat(CardTier.Base, squads.Count - tiers.Count));
        dice.Shuffle(tiers);

        var abilities = new AbilityDeal(season);
        var cards = new List<Card>(190);
        void Add(Footballer footballer, CardTier tier, CardWave wave) => cards.Add(Make(season, cards.Count + 1, footballer, tier, wave, abilities));

        // Club after club fills the waves, as the pages of an album would.
        foreach (var (index, footballer) in squads.Index())
            Add(footballer, tiers[index], (CardWave)(1 + index * 4 / squads.Count));

        var stars = squads.ToList();
        dice.Shuffle(stars);
        var next = 0;
        foreach (var (tier, count) in FurtherCards.Index())
            for (var i = 0; i < count; i++)
                Add(stars[next++], (CardTier)(tier + 1), (CardWave)dice.Between(2, 4));
        foreach (var (tier, wave, count) in SpecialCards)
            for (var i = 0; i < count; i++)
                Add(stars[next++], tier, wave);
        foreach (var (index, card) in cards.Index().Where(item => item.Item.Tier == CardTier.Exclusive).ToList())
        {
            var ordinary = cards.First(other => other.SecondName == card.SecondName);
            cards[index] = card with { Variant = new CardVariant(CardVariant.Exclusive, ordinary.Id, "1") };
        }

        // A parallel plays exactly like its parent: only the finish is rare.
        var parents = cards.Where(card => card.Tier is >= CardTier.Tier3 and <= CardTier.Tier9).ToList();
        dice.Shuffle(parents);
        foreach (var (index, code) in ParallelCodes.Index())
        {
            var parent = parents[index];
            var id = CardId(season, cards.Count + 1);
            cards.Add(parent with
            {
                Id = id,
                Number = Number(cards.Count + 1),
                Wave = CardWave.Chrome,
                Abilities = [.. parent.Abilities.Select(ability => ability with { Id = AbilityId(id, ability.Kind) })],
                Variant = new CardVariant(CardVariant.Parallel, parent.Id, code),
            });
        }
        return cards;
    }

    /// <summary>The regulars of each club, one player a position who comes and goes, and now and then a second goalkeeper.</summary>
    private static List<Footballer> Squads(Dice dice)
    {
        var squads = new List<Footballer>(128);
        foreach (var club in Footballers.All.GroupBy(footballer => footballer.Club))
            foreach (var position in club.GroupBy(footballer => footballer.Position))
            {
                var players = position.ToList();
                if (position.Key == CardPosition.Goalkeeper)
                {
                    squads.AddRange(players.Take(dice.Chance(35) ? 2 : 1));
                    continue;
                }
                var regulars = position.Key == CardPosition.Defender ? 3 : 2;
                squads.AddRange(players.Take(regulars));
                squads.Add(players[dice.Between(regulars, players.Count - 1)]);
            }
        return squads;
    }

    private static Card Make(int season, int number, Footballer footballer, CardTier tier, CardWave wave, AbilityDeal deal)
    {
        var id = CardId(season, number);
        // Dice of its own for each card: tuning the strength of cards never changes who is on them.
        var dice = new Dice(id);
        var strength = tier > CardTier.Tier9 ? CardBalance.StrengthOfSpecialTiers : tier;
        var isGoalkeeper = footballer.Position == CardPosition.Goalkeeper;

        var abilities = new List<CardAbility>(2);
        if (dice.Chance(CardBalance.AbilityChance(strength)))
            abilities.Add(Ability(id, deal.Next(footballer.Position), withRule: true));
        if (strength >= CardBalance.SecondAbilityFrom && !isGoalkeeper)
        {
            // There is room for one rule on a card, so the second ability is one that its name explains.
            var second = dice.Chance(50) ? CardAbilityKind.Resilience : CardAbilityKind.Fast;
            if (abilities[0].Kind != second)
                abilities.Add(Ability(id, second, withRule: false));
        }

        var cost = isGoalkeeper
            ? 1 + dice.Weighted(CardBalance.GoalkeeperCostWeights)
            : Math.Min(8, 1 + dice.Weighted(CardBalance.CostWeights) + (int)strength / CardBalance.TiersPerExtraCost);
        var points = CardBalance.PointsByCost[cost - 1] + CardBalance.PointsByTier[(int)strength - 1]
            - abilities.Sum(ability => CardBalance.PointsTakenBy(ability.Kind));
        var (share, spread) = CardBalance.AttackShare(footballer.Position);
        var attack = (points * dice.Between(share - spread, share + spread) + 50) / 100;
        attack = Math.Clamp(attack, Math.Max(0, points - CardBalance.HighestStat), CardBalance.HighestStat);

        var (lowest, highest) = CardBalance.SkillRange(strength);
        var skills = Enum.GetValues<CardSkill>();
        dice.Shuffle(skills);
        return new Card
        {
            Id = id,
            Number = Number(number),
            Season = season,
            Tier = tier,
            Wave = wave,
            FirstName = footballer.FirstName,
            SecondName = footballer.SecondName,
            Club = footballer.Club,
            Position = footballer.Position,
            Skills = skills[..(1 + dice.Weighted(CardBalance.SkillCountWeights(strength)))],
            Abilities = abilities,
            Cost = cost,
            Attack = attack,
            Defence = points - attack,
            Skill = dice.Between(lowest, highest),
        };
    }

    private static CardAbility Ability(string cardId, CardAbilityKind kind, bool withRule)
    {
        var (name, rule) = kind.Wording();
        return new CardAbility(AbilityId(cardId, kind), kind, $"<style=AbilityHeading>{name}</style>", withRule ? rule : "");
    }

    public static string CardId(int season, int number) => $"CARD_{season:00}_{number:00000}";

    private static string AbilityId(string cardId, CardAbilityKind kind) => cardId + "_" + kind.ToString().ToUpperInvariant();

    private static string Number(int number) => number.ToString("000");

    /// <summary>Deals abilities like cards, so that each comes up in every season.</summary>
    private sealed class AbilityDeal(int season)
    {
        private readonly Dice dice = new($"abilities of season {season}");
        private readonly Dictionary<CardPosition, Queue<CardAbilityKind>> left = [];

        public CardAbilityKind Next(CardPosition position)
        {
            if (!left.TryGetValue(position, out var kinds) || kinds.Count == 0)
            {
                var all = CardBalance.AbilitiesOf(position);
                dice.Shuffle(all);
                left[position] = kinds = new Queue<CardAbilityKind>(all);
            }
            return kinds.Dequeue();
        }
    }
}
