/*
 * Pins down edge cases of table lookups, price texts and drawn names; the lookup tests share one
 * small table.
 */
using Fieldmark.Client.Core.Tables;
using Xunit;

namespace Fieldmark.Game.Tests.App;

public class TableTests
{
    /// <summary>
    /// "A" stands twice and "none" holds null, to tell a first match from a later one and a stored
    /// null from a missing key.
    /// </summary>
    readonly BaseMapping<string, string?> _table = new(
        "B", "fallback", new("A", "first"), new("B", "second"), new("A", "third"), new("none", null));

    /// <summary>
    /// "a" differs from "A" in case, so it gets the fallback data, yet the place of the default key
    /// "B".
    /// </summary>
    [Theory]
    [InlineData("A", "first", 0)]
    [InlineData("none", null, 3)]
    [InlineData("a", "fallback", 1)]
    public void The_first_equal_key_wins_and_others_give_the_fallback(string key, string? data, int index) =>
        Assert.Equal((data, index), (_table.GetDataForId(key), _table.GetIndexForId(key)));

    [Fact]
    public void Places_outside_the_table_give_the_fallback_and_an_empty_table_always_does()
    {
        Assert.Equal(("fallback", "fallback", "B"), (_table.GetDataForIndex(-1), _table.GetDataForIndex(4), _table.GetIdForIndex(4)));
        Assert.Equal(["A", "B", "A", "none"], _table.GetKeys());
        Assert.Equal(0, new BaseMapping<int, string>(7, "x").GetIndexForId(3));
    }

    [Fact]
    public void Prices_are_written_as_their_currency_is_and_unknown_ones_as_they_are()
    {
        var currencies = Currencies.IdToCurrencyDefinitionMapping;
        // Case counts, so "eur" is as unknown as "SEASON_1" and gives the bare number.
        Assert.Equal(
            ("250 €", "250", "-3"),
            (currencies.GetPriceString(250, "EUR"), currencies.GetPriceString(250, "eur"), currencies.GetPriceString(-3, "SEASON_1")));
    }

    [Fact]
    public void A_drawn_name_never_says_the_same_twice_and_always_ends()
    {
        var names = new RandomizedTeamNameDefinition(["Park Town"], ["Park", "Town", "City"]);
        // Only "City" is not yet in "Park Town", so each seed must end at the same name.
        Assert.All(Enumerable.Range(0, 50), seed => Assert.Equal("Park Town City", names.GetRandomName(new Random(seed))));
        Assert.Equal("Park", new RandomizedTeamNameDefinition(["Park"], ["Park"]).GetRandomName(new Random(1)));
    }
}
