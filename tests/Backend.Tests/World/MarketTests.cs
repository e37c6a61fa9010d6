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
        var offers = Market.Offers(World, Now);
        Assert.InRange(offers.Count, 150, 900);
        Assert.Equal(offers.Count, offers.DistinctBy(offer => offer.Id).Count());
        Assert.All(offers, offer =>
        {
            Assert.Equal(offer, Market.Find(World, offer.Id, Now));
            Assert.True(offer.ListedAt <= Now && Now < offer.ExpiresAt);
            Assert.InRange(offer.Price, Market.LowestPrice(offer.Card.Tier), Market.HighestPrice(offer.Card));
            Assert.InRange(offer.Card.Season, 1, World.Running.Number);
        });
        Assert.Contains(offers, offer => offer.Card.Variant is not null);
        Assert.Contains(offers, offer => offer.Card.IsGoalkeeper);

        var later = Market.Offers(World, Now.AddHours(3)).Select(offer => offer.Id).ToHashSet();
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
        double? HoursAt(double ratio)
        {
            var sales = Enumerable.Range(0, 200).Select(order =>
                Market.SoldAt($"order {order}", card, false, (int)(Market.FairPrice(card, false) * ratio), Now, Now.AddDays(7))).OfType<DateTimeOffset>().ToList();
            Assert.All(sales, sale => Assert.InRange(sale, Now, Now.AddDays(7)));
            return sales.Count < 100 ? null : sales.Average(sale => (sale - Now).TotalHours);
        }

        Assert.InRange(HoursAt(0.6)!.Value, 0, 2);
        Assert.InRange(HoursAt(1)!.Value, 3, 12);
        Assert.InRange(HoursAt(1.4)!.Value, 20, 80);
        Assert.Null(HoursAt(4));
    }
}
