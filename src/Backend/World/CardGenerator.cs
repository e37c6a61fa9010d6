namespace Fieldmark.Backend.World;

/// <summary>Makes all cards of a season from nothing but the season's number.</summary>
/// <remarks>
/// This runs while the player waits for the first start, when every generic type over a value type still has to be
/// compiled. Plain loops and arrays take a third of the time that queries take here.
/// </remarks>
public static class CardGenerator
{
    // How many cards of Base to Tier 9 a season has: the first card of each footballer (all others are Base), and the
    // further ones of some.
    static readonly int[] FirstCards = [0, 26, 16, 10, 6, 4, 2, 1, 0];
    static readonly int[] FurtherCards = [0, 0, 3, 4, 5, 5, 4, 3, 3];

    static readonly (CardTier Tier, CardWave Wave, int Count)[] SpecialCards =
    [
        (CardTier.Collector, CardWave.T15, 6),
        (CardTier.FieldmarkPerformers, CardWave.Weekly, 4),
        (CardTier.Exclusive, CardWave.T15, 2),
    ];

    static readonly CardSkill[] AllSkills =
        [CardSkill.Strength, CardSkill.Speed, CardSkill.Control, CardSkill.Accuracy, CardSkill.Leadership];

    /// <summary>How many copies exist of the parallels; a season has one parallel of each.</summary>
    public static readonly IReadOnlyList<string> ParallelCodes = ["199", "99", "75", "49", "25", "14", "10", "5", "3", "1"];

    public static IReadOnlyList<Card> Generate(int season)
    {
        var dice = new Dice($"cards of season {season}");
        var squads = Squads(dice);
        var tiers = new CardTier[squads.Count];
        Array.Fill(tiers, CardTier.Base);
        var filled = 0;
        for (var tier = 0; tier < FirstCards.Length; tier++)
            for (var i = 0; i < FirstCards[tier]; i++)
                tiers[filled++] = (CardTier)(tier + 1);
        dice.Shuffle(tiers);

        var abilities = new AbilityDeal(season);
        var cards = new List<Card>(190);
        void Add(Footballer footballer, CardTier tier, CardWave wave) =>
            cards.Add(Make(season, cards.Count + 1, footballer, tier, wave, abilities));

        // Club after club fills the waves, as the pages of an album would.
        for (var i = 0; i < squads.Count; i++)
            Add(squads[i], tiers[i], (CardWave)(1 + i * 4 / squads.Count));
        DealNumbers(cards);

        var stars = squads.ToArray();
        dice.Shuffle(stars);
        var next = 0;
        for (var tier = 0; tier < FurtherCards.Length; tier++)
            for (var i = 0; i < FurtherCards[tier]; i++)
                Add(stars[next++], (CardTier)(tier + 1), (CardWave)dice.Between(2, 4));
        foreach (var (tier, wave, count) in SpecialCards)
            for (var i = 0; i < count; i++)
                Add(stars[next++], tier, wave);
        AddVariants(season, cards, dice);
        // They come last: all other cards keep the ids by which players own them.
        foreach (var tier in (ReadOnlySpan<CardTier>)[CardTier.Base, CardTier.Tier5, CardTier.Tier9])
            Add(stars[next++], tier, CardWave.T15);
        return cards;
    }

    /// <summary>The regulars of each club, one player a position who comes and goes, and now and then a second goalkeeper.</summary>
    static List<Footballer> Squads(Dice dice)
    {
        var squads = new List<Footballer>(136);
        foreach (var players in Footballers.ByClubAndPosition)
        {
            var regulars = players[0].Position switch
            {
                CardPosition.Goalkeeper => dice.Chance(35) ? 2 : 1,
                CardPosition.Defender => 3,
                _ => 2,
            };
            squads.AddRange(players.AsSpan(0, regulars));
            if (players[0].Position != CardPosition.Goalkeeper)
                squads.Add(players[dice.Between(regulars, players.Length - 1)]);
        }
        return squads;
    }

    /// <summary>
    /// Gives the clubs their numbers in turn, each beginning with another position, so that every page of an album is colourful.
    /// Ids stay as they are, since players own cards by them.
    /// </summary>
    static void DealNumbers(List<Card> cards)
    {
        const int step = 3;
        var clubs = new List<(int First, int Count)>(12);
        for (var i = 0; i < cards.Count; i++)
        {
            if (i == 0 || cards[i].Club != cards[i - 1].Club)
                clubs.Add((i, 0));
            clubs[^1] = (clubs[^1].First, clubs[^1].Count + 1);
        }
        var number = 0;
        for (var turn = 0; number < cards.Count; turn++)
        {
            for (var club = 0; club < clubs.Count; club++)
            {
                var (first, count) = clubs[club];
                var place = first + (turn + club * step) % count;
                if (turn < count)
                    cards[place] = cards[place] with { Number = Number(++number) };
            }
        }
    }

    static void AddVariants(int season, List<Card> cards, Dice dice)
    {
        var parents = new List<Card>(cards.Count);
        for (var i = 0; i < cards.Count; i++)
        {
            var card = cards[i];
            if (card.Tier is >= CardTier.Tier3 and <= CardTier.Tier9)
                parents.Add(card);
            if (card.Tier == CardTier.Exclusive)
                cards[i] = card with
                {
                    Variant = new CardVariant(CardVariant.Exclusive, cards.Find(other => other.SecondName == card.SecondName)!.Id, ""),
                };
        }

        // A parallel plays exactly like its parent: only the finish is rare.
        dice.Shuffle(parents);
        for (var i = 0; i < ParallelCodes.Count; i++)
        {
            var id = CardId(season, cards.Count + 1);
            cards.Add(parents[i] with
            {
                Id = id,
                Number = Number(cards.Count + 1),
                Wave = CardWave.Chrome,
                Abilities = [.. parents[i].Abilities.Select(ability => ability with { Id = AbilityId(id, ability.Kind) })],
                Variant = new CardVariant(CardVariant.Parallel, parents[i].Id, ParallelCodes[i]),
            });
        }
    }

    static Card Make(int season, int number, Footballer footballer, CardTier tier, CardWave wave, AbilityDeal deal)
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
            // There is room for one rule on a card, so the second ability is one whose name says most of it.
            var second = dice.Chance(50) ? CardAbilityKind.Resilience : CardAbilityKind.Fast;
            if (abilities[0].Kind != second)
                abilities.Add(Ability(id, second, withRule: false));
        }

        var cost = isGoalkeeper
            ? 1 + dice.Weighted(CardBalance.GoalkeeperCostWeights)
            : Math.Min(8, 1 + dice.Weighted(CardBalance.CostWeights) + (int)strength / CardBalance.TiersPerExtraCost);
        var points = CardBalance.PointsByCost[cost - 1] + CardBalance.PointsByTier[(int)strength - 1];
        foreach (var ability in abilities)
            points -= CardBalance.PointsTakenBy(ability.Kind);
        var (share, spread) = CardBalance.AttackShare(footballer.Position);
        var attack = (points * dice.Between(share - spread, share + spread) + 50) / 100;
        attack = Math.Clamp(attack, Math.Max(0, points - CardBalance.HighestStat), CardBalance.HighestStat);

        var (lowest, highest) = CardBalance.SkillRange(strength);
        var skills = AllSkills.ToArray();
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

    internal static CardAbility Ability(string cardId, CardAbilityKind kind, bool withRule)
    {
        var (name, rule) = kind.Wording();
        return new CardAbility(
            AbilityId(cardId, kind), kind, new(Heading(name.English), Heading(name.German)), withRule ? rule : new("", ""));

        static string Heading(string text) => $"<style=AbilityHeading>{text}</style>";
    }

    internal static string CardId(int season, int number) => $"CARD_{season:00}_{number:00000}";

    static string AbilityId(string cardId, CardAbilityKind kind) => cardId + "_" + kind.ToString().ToUpperInvariant();

    internal static string Number(int number) => number.ToString("000");

    /// <summary>Deals abilities like cards, so that each comes up in every season.</summary>
    sealed class AbilityDeal(int season)
    {
        readonly Dice _dice = new($"abilities of season {season}");
        readonly CardAbilityKind[][] _kinds = new CardAbilityKind[5][];
        readonly int[] _dealt = new int[5];

        public CardAbilityKind Next(CardPosition position)
        {
            var place = (int)position;
            if (_kinds[place] is null || _dealt[place] == _kinds[place].Length)
            {
                _kinds[place] = CardBalance.AbilitiesOf(position);
                _dealt[place] = 0;
                _dice.Shuffle(_kinds[place]);
            }
            return _kinds[place][_dealt[place]++];
        }
    }
}
