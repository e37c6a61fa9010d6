/*
 * Checks the order and first direction that CardOrder gives each sort type, on three offers. Their
 * values are chosen so that each type is decided by a known field or shows how ties fall, and the
 * result is compared as a row of ids.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Trading;
using Xunit;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>What comes first in a list of cards.</summary>
public sealed class CardOrderTests
{
    /// <summary>
    /// Where a stat has two numbers, the second decides: for Skill, z with (0, 3) comes before y
    /// with (9, 2). Card numbers are compared as numbers, so 2 precedes 10, and z with number 0
    /// still comes last, being of a later season.
    /// </summary>
    static readonly TradingCardData[] Cards =
    [
        Offer(new() { Id = "x", Number = "10", SecondName = "Bo", Cost = new(0, 1), Attack = new(9, 2), Tier = CardTier.Tier9 }, 30, 2),
        Offer(new() { Id = "y", Number = "2", SecondName = "Al", Cost = new(0, 9), Defence = new(9, 2), Skill = new(9, 2) }, 10, 3),
        Offer(new() { Id = "z", Number = "0", SecondName = "Cy", Cost = new(0, 5), Season = 2, Skill = new(0, 3) }, 20, 1),
    ];

    [Theory]
    [InlineData(SortType.CardNumber, "y x z")] // Season after season.
    [InlineData(SortType.Energy, "x z y")]
    [InlineData(SortType.Name, "y x z")]
    [InlineData(SortType.Attack, "x z y")] // What is equal is turned round as well.
    [InlineData(SortType.Defence, "y z x")]
    [InlineData(SortType.Skill, "z y x")]
    [InlineData(SortType.Copies, "z y x")] // Offers are all alike in that.
    [InlineData(SortType.Rarity, "x z y")]
    [InlineData(SortType.Price, "y z x")]
    [InlineData(SortType.TimeRemaining, "z x y")]
    public void The_player_is_shown_first_what_he_looks_for(SortType type, string expected)
    {
        // The direction comes from the order itself: the highest attack first, but the lowest
        // price and the offer that ends soonest.
        var order = CardOrder.Of(type);
        var sorted = order.Sort(Cards, order.FirstDirection, offer => offer);
        Assert.Equal(expected, string.Join(' ', sorted.Select(offer => offer.CardData.Id)));
    }

    /// <summary>
    /// Only the distance between the end times counts, so they are hours from a fixed date.
    /// </summary>
    static TradingCardData Offer(CardData card, int price, int hours) =>
        new("", card, false, price, "", DateTime.UnixEpoch.AddHours(hours));
}
