/*
 * Opens packs in large numbers with seeded dice and compares what comes out with what the packs
 * promise: odds, season, positions, parallels and worth. The seeds make each run draw the same
 * cards, so a failure can be repeated, but a change in how the dice are used shifts the draws. The
 * last test looks at the starting decks instead, which depend on the world and the player's id.
 */
using Fieldmark.Backend.World;
using Xunit;

namespace Fieldmark.Backend.Tests.World;

public class PackTests
{
    static readonly GameWorld World = Calendar.World;

    /// <summary>
    /// Ids rather than packs are handed over, so that each pack is a named case of its own. The
    /// test finds the pack again by its id.
    /// </summary>
    public static TheoryData<string> PackIds => [.. Packs.All.Select(pack => pack.Id)];

    [Theory]
    [MemberData(nameof(PackIds))]
    public void Opened_packs_keep_their_printed_odds(string id)
    {
        const int opened = 4000;
        var pack = Packs.Find(id)!;
        Assert.All(pack.Slots, slot => Assert.Equal(PackSlot.Whole, slot.Odds.Sum()));

        var dice = new Dice(id);
        var packs = Enumerable.Range(0, opened).Select(_ => World.Open(pack, dice)).ToList();
        for (var index = 0; index < pack.Slots.Length; index++)
        {
            // Tiers that were not drawn have no entry here, and count as 0 below.
            var tiers = packs.CountBy(cards => cards[index].Card.Tier).ToDictionary();
            foreach (var tier in Enum.GetValues<CardTier>())
            {
                // At 2.5 percent 100 of the 4000 cards are expected. The root of that is 10, so 59
                // to 141 are accepted.
                var expected = pack.Slots[index].PercentOf(tier) / 100 * opened;
                // Four standard deviations: the dice are fixed, so this never fails by chance.
                Assert.InRange(
                    tiers.GetValueOrDefault(tier), expected - 4 * Math.Sqrt(expected) - 1, expected + 4 * Math.Sqrt(expected) + 1);
            }
        }
        var season = pack.FromLastSeason ? World.Running.Number - 1 : World.Running.Number;
        Assert.All(packs, cards =>
        {
            Assert.Equal(cards.Count, cards.DistinctBy(drawn => drawn.Card.Id).Count());
            Assert.All(cards, drawn => Assert.Equal(season, drawn.Card.Season));
            // Cards come in the order of the slots, so each is held against its own slot. A slot
            // without a position takes any.
            Assert.All(cards.Zip(pack.Slots), pair =>
                Assert.True(pair.Second.Position is null || pair.First.Card.Position == pair.Second.Position));
        });
        var copies = packs.SelectMany(cards => cards).ToList();
        Assert.InRange(copies.Count(copy => copy.Printable) * 100.0 / copies.Count, Packs.PrintableChance - 3, Packs.PrintableChance + 3);
    }

    [Fact]
    public void The_same_dice_open_the_same_pack()
    {
        // Drawing uses up dice, so each pack needs new ones of the same seed.
        Assert.Equal(World.Open(Packs.Team, new Dice("a")), World.Open(Packs.Team, new Dice("a")));
        Assert.NotEqual(World.Open(Packs.Team, new Dice("a")), World.Open(Packs.Team, new Dice("b")));
    }

    [Fact]
    public void Every_parallel_can_be_found_in_a_pack()
    {
        var dice = new Dice("parallels");
        var found = Enumerable.Range(0, 60_000).SelectMany(_ => World.Open(Packs.Stars, dice))
            .Where(drawn => drawn.Card.Variant is not null).Select(drawn => drawn.Card.Variant!.Code).ToHashSet();
        // Comparing both ways also catches a code in a pack that the generator doesn't list.
        Assert.Equal(CardGenerator.ParallelCodes.Order(), found.Order());
    }

    [Fact]
    public void A_pack_costs_more_than_its_cards_bring_and_less_than_they_cost_on_the_market()
    {
        var offers = Store.Offers(Calendar.Now).Where(offer =>
            offer is { ProductId: null, Currency: Currencies.Gold } && offer.Goods.Any(goods => goods.Kind == GoodsKind.Pack));
        Assert.NotEmpty(offers);
        var dice = new Dice("trader");
        Assert.All(offers, offer =>
        {
            const int bought = 3000;
            // The pattern "is var price" matches every number and just gives the fair price a
            // name, so that the tax can be taken from it. For an offer of 1000 the average income
            // must lie between 720 and 950.
            var income = Enumerable.Range(0, bought).Sum(_ => offer.Goods.Where(goods => goods.Kind == GoodsKind.Pack)
                .SelectMany(goods => Enumerable.Repeat(Packs.Find(goods.Id)!, goods.Count))
                .SelectMany(pack => World.Open(pack, dice))
                .Sum(copy => Market.FairPrice(copy.Card, copy.Printable) is var price ? price - Market.TaxOf(copy.Card.Tier, price) : 0));
            // Others ask a quarter more than the fair price, and a seller is left a tenth less.
            Assert.InRange(income / bought, offer.Price * 0.9 / 1.25, offer.Price * 0.95);
        });
    }

    [Fact]
    public void A_new_player_has_a_valid_and_playable_deck()
    {
        var decks = Enumerable.Range(0, 300).Select(player => Starter.Cards(World, $"player {player}")).ToList();
        Assert.All(decks, deck =>
        {
            Assert.Equal(20, deck.Select(card => card.Id).Distinct().Count());
            Assert.True(deck[0].IsGoalkeeper);
            Assert.Single(deck, card => card.IsGoalkeeper);
            Assert.All(deck, card => Assert.Equal(World.Running.Number, card.Season));
            Assert.All(deck, card => Assert.True(card.IsPlayable));
            Assert.InRange(deck.Average(card => card.Cost), 2, 4);
            Assert.True(deck.Count(card => card.Cost <= 2) >= 5);
            // Exactly two names appear on two cards each. As the ids all differ, these are two
            // versions of the same player.
            Assert.True(deck.GroupBy(card => (card.FirstName, card.SecondName)).Count(versions => versions.Count() == 2) == 2);
            Assert.All(Enum.GetValues<CardPosition>(), position =>
                Assert.True(position == CardPosition.Goalkeeper || deck.Count(card => card.Position == position) >= 4));
        });
        // The ids are joined in the order of the deck, so the same cards in another order count as
        // another deck.
        Assert.True(decks.Select(deck => string.Join(' ', deck.Select(card => card.Id))).Distinct().Count() > 250);
        // No new player is much luckier than another.
        var strength = decks.Select(deck => deck.Sum(card => card.Attack + card.Defence)).ToList();
        // This compares the strongest of the 300 decks with the weakest, so a single outlier is
        // enough to fail.
        Assert.InRange(strength.Max() - strength.Min(), 0, 50);
    }
}
