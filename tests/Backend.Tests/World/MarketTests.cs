/*
 * Checks the economy of the card market in the world that Calendar provides. The tests take offers
 * and prices from Market, and let Market.SoldAt say whether and when a copy finds a buyer.
 * MostToBeHad builds on that: it searches for the best income a seller can get from a copy, and
 * the tests on reselling and on opening packs compare it with what the copy or the pack costs.
 * World and Now are shared starting points, and no test needs another to run before it.
 */
using Fieldmark.Backend.World;
using Xunit;

namespace Fieldmark.Backend.Tests.World;

public class MarketTests
{
    static readonly GameWorld World = Calendar.World;
    static readonly DateTimeOffset Now = Calendar.Now;

    [Fact]
    public void The_market_is_full_and_moves()
    {
        var offers = OpenAt(Now);
        Assert.InRange(offers.Count, 150, 900);
        Assert.Equal(offers.Count, offers.DistinctBy(offer => offer.Id).Count());
        Assert.All(offers, offer =>
        {
            // An id and a time have to be enough to get an equal offer back, without the list it
            // came from.
            Assert.Equal(offer, Market.Find(World, offer.Id, Now));
            Assert.True(offer.ListedAt <= Now && Now < offer.ExpiresAt);
            Assert.InRange(offer.Price, Market.LowestPrice(offer.Card.Tier), Market.HighestPrice(offer.Card));
            Assert.InRange(offer.Card.Season, 1, World.Running.Number);
        });
        Assert.Contains(offers, offer => offer.Card.Variant is not null);
        Assert.Contains(offers, offer => offer.Card.IsGoalkeeper);

        var later = OpenAt(Now.AddHours(3)).Select(offer => offer.Id).ToHashSet();
        // The share that goes within three hours is bounded on both sides: of 300 offers, 5 to 150
        // must be gone.
        Assert.InRange(offers.Count(offer => !later.Contains(offer.Id)), 5, offers.Count / 2);
        Assert.Contains(later, id => offers.All(offer => offer.Id != id));
    }

    [Theory]
    [InlineData("")]
    [InlineData("offer")]
    [InlineData("offer-1-1")]
    [InlineData("offer--1-0")]
    [InlineData("offer-2147483647-0")]
    public void Nobody_sells_under_a_made_up_id(string id) => Assert.Null(Market.Find(World, id, Now));

    [Fact]
    public void Cheap_copies_are_sold_first_and_dear_ones_stay()
    {
        var card = World.Running.Cards.First(card => card.Tier == CardTier.Tier5);
        // Null means that fewer than 100 of the 200 copies found a buyer within the week.
        // Otherwise it is the average wait in hours of those that did.
        double? HoursAt(double ratio)
        {
            var price = (int)(Market.FairPrice(card, false) * ratio);
            // Each order has a key of its own, so that the 200 answers can differ. OfType drops
            // the nulls of unsold copies.
            var sales = Enumerable.Range(0, 200).Select(order =>
                Market.SoldAt($"order {order}", card, false, price, Now, Now.AddDays(7))).OfType<DateTimeOffset>().ToList();
            Assert.All(sales, sale => Assert.InRange(sale, Now, Now.AddDays(7)));
            return sales.Count < 100 ? null : sales.Average(sale => (sale - Now).TotalHours);
        }

        Assert.InRange(HoursAt(0.6)!.Value, 0, 2);
        Assert.InRange(HoursAt(1)!.Value, 3, 12);
        Assert.Null(HoursAt(1.2));
    }

    [Fact]
    public void No_offer_can_be_resold_at_a_gain_however_often_it_is_listed()
    {
        var offers = Enumerable.Range(0, 8).SelectMany(week => Market.Offers(World, Now.AddDays(-7 * week)));
        Assert.All(offers, offer => Assert.True(MostToBeHad(offer.Card, offer.Printable) <= offer.Price, offer.ToString()));
    }

    [Fact]
    public void No_more_copies_of_a_numbered_print_are_on_offer_than_exist()
    {
        var hours = Enumerable.Range(0, 60 * 24 / 5).Select(step => Now.AddHours(5 * step)).ToList();
        // Copies are counted for each hour apart, as the same offer may still be open five hours
        // later.
        var prints = hours.SelectMany(hour => OpenAt(hour).Where(offer => offer.Card.Variant?.Limit() != null)
            .GroupBy(offer => offer.Card)).ToList();
        // Without a print of which a single copy exists, the strictest limit would go untested.
        Assert.Contains(prints, ofCard => ofCard.Key.Variant!.Limit() == 1);
        Assert.All(prints, ofCard => Assert.InRange(ofCard.Count(), 1, ofCard.Key.Variant!.Limit()!.Value));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    [InlineData(9)]
    [InlineData(15)]
    public void Opening_packs_to_sell_their_cards_loses_gold_on_average(int years)
    {
        const int Purchases = 2000;
        var now = Now.AddYears(years);
        var world = Calendar.At(now);
        var dice = new Dice("packs for sale");
        var offers = Store.Offers(now)
            .Where(offer => offer is { Currency: Currencies.Gold, Price: > 0, Goods: [{ Kind: GoodsKind.Pack }, ..] });
        Assert.NotEmpty(offers);
        Assert.All(offers, offer =>
        {
            // An offer of 3 packs is opened as 6000 packs. Goods of other kinds add nothing to the
            // income.
            var packs = offer.Goods.Where(goods => goods.Kind == GoodsKind.Pack).SelectMany(goods => Enumerable.Repeat(Packs.Find(goods.Id)!, goods.Count * Purchases));
            var gold = packs.SelectMany(pack => world.Open(pack, dice)).Sum(drawn => MostToBeHad(drawn.Card, drawn.Printable));
            TestContext.Current.TestOutputHelper!.WriteLine($"{offer.Id}: {gold / Purchases} for {offer.Price}");
            // For a price of 1000 the cards must bring 750 to 990.
            Assert.InRange(gold / Purchases, (int)(offer.Price * 0.75), offer.Price * 0.99);
        });
    }

    [Fact]
    public void What_a_card_does_in_a_match_counts_in_its_price()
    {
        var cheap = World.Running.Cards.Where(card => card is { Tier: CardTier.Base, Variant: null }).ToLookup(card => card.Attack >= 10);
        // Assert.All passes on an empty group, so this makes sure that there are strikers to
        // check.
        Assert.NotEmpty(cheap[true]);
        Assert.All(cheap[true], striker => Assert.True(Market.FairPrice(striker, false) > 10));
        Assert.True(cheap[false].Average(card => Market.FairPrice(card, false)) < 6);
    }

    [Fact]
    public void The_weekends_offer_brings_something_on_top_that_cannot_be_sold()
    {
        var offer = Store.Find(Store.WeekendOfferId(CupWeek.At(Now)), Now)!;
        int PriceOf(string id) => Store.Offers(Now).First(other => other.Goods is [var only] && only.Id == id && other.Price > 0).Price;
        var packs = offer.Goods.Where(goods => goods.Kind == GoodsKind.Pack).Sum(goods => goods.Count * PriceOf(goods.Id));
        var ball = Store.Offers(Now).First(other => other.Goods is [{ Kind: GoodsKind.Ball }]).Price;
        Assert.Contains(offer.Goods, goods => goods.Kind == GoodsKind.Ball);
        // If the packs alone cost 1000 and the offer 900, the ball must cost at least 180.
        Assert.True(offer.Price <= packs && 5 * ball >= offer.Price);
    }

    [Fact]
    public void Recent_prices_are_prices_at_which_a_copy_sells() => Assert.All(World.Running.Cards, card =>
        Assert.All(Market.RecentSales(card, Now), sale =>
        {
            Assert.True(sale.Price >= Market.LowestPrice(card.Tier));
            Assert.NotNull(Market.SoldAt("any", card, sale.Printable, sale.Price, Now, Now.AddDays(1)));
        }));

    static List<MarketOffer> OpenAt(DateTimeOffset now) => [.. Market.Offers(World, now).Where(offer => offer.IsOpen(now))];

    /// <summary>What is left after tax of the highest price that finds a buyer within a week, for a seller who tries five times.</summary>
    static int MostToBeHad(Card card, bool printable)
    {
        bool Sells(int price) =>
            Enumerable.Range(0, 5).Any(attempt => Market.SoldAt($"try {attempt}", card, printable, price, Now, Now.AddDays(7)) != null);

        // A binary search between a price taken to sell and one taken to stay. From 10 and 21, if
        // copies sell up to 16, it tries 15, 18, 16 and 17, and ends with 16. The lowest price is
        // taken to sell without being tried, and the result is the highest only if whatever sells
        // at a price also sells below it.
        var (sells, stays) = (Market.LowestPrice(card.Tier), Market.HighestPrice(card) + 1);
        while (stays - sells > 1)
        {
            var price = (sells + stays) / 2;
            (sells, stays) = Sells(price) ? (price, stays) : (sells, price);
        }
        return sells - Market.TaxOf(card.Tier, sells);
    }
}
