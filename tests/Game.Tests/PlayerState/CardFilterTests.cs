/*
 * Checks which cards CardDataMatchesFilter lets through, for the filter's settings and for its
 * search text, and how a screen's override narrows a player's filter. The cards are variations of
 * one plain card, each named after what sets it apart, and the expected results are those names
 * joined by blanks. Tiers and waves exist both for cards and for filters under the same names, so
 * the aliases pick the card's kind and the filter's is written out.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Xunit;
using static Fieldmark.Client.PlayerState.Inventory.CardFilterParametersUtils;
using CardTier = Fieldmark.Client.PlayerState.CardTier;
using CardWave = Fieldmark.Client.PlayerState.CardWave;
using PlayerPosition = Fieldmark.Client.PlayerState.Inventory.PlayerPosition;
using SkillType = Fieldmark.Client.PlayerState.Inventory.SkillType;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>Which cards a filter lets through.</summary>
public sealed class CardFilterTests
{
    /// <summary>
    /// The accents, the ligature and the blank in the first name are there for the searches. What
    /// is not set here, such as the number that "62" finds, comes from the example card.
    /// </summary>
    static readonly CardData Plain = CardData.Example with
    {
        FirstName = "Zoë Anne", SecondName = "Ægir", Club = "Linden Rovers", Tier = CardTier.Tier2,
    };

    /// <summary>
    /// Expected results list the names in this order. No filter below finds "hidden" with its
    /// season 99, and "exclusive" has no skill types at all, which a filter by skill has to bear.
    /// </summary>
    static readonly Dictionary<string, CardData> Cards = new()
    {
        ["plain"] = Plain,
        ["chrome"] = Plain with { Wave = CardWave.Chrome, Tier = CardTier.Invalid, Boosts = [new()], Abilities = [] },
        ["collector"] = Plain with { Tier = CardTier.Collector, Season = 2 },
        ["hidden"] = Plain with { Season = 99 },
        ["print of 25"] = Plain with { Variant = new("parallel", "x", "#25", "") },
        ["named print"] = Plain with { Variant = new("parallel", "x", "gold", "#25") },
        ["exclusive"] = Plain with { Variant = new("exclusive", "x", "#1", null), SkillTypes = null! },
    };

    /// <summary>
    /// Settings add up: "chrome" is boosted but not of the first wave, so asking for both finds
    /// nothing. V25 finds "#25" in either of the last two texts of a variant, and so leaves out
    /// "exclusive" with its "#1".
    /// </summary>
    public static TheoryData<CardFilterParameters, string> Filters => new()
    {
        { new(), "plain chrome collector print of 25 named print exclusive" },
        { new() { Season = 2 }, "collector" },
        { new() { Rarity = Client.PlayerState.Inventory.CardTier.Tier2, Season = 0 }, "plain print of 25 named print exclusive" },
        { new() { Wave = Client.PlayerState.Inventory.CardWave.Wave1, Boosted = true }, "" },
        { CardFilterParameters.OwnedNonCollectorOnly, "plain chrome print of 25 named print exclusive" },
        { new() { Boosted = true }, "chrome" },
        { new() { Parallels = Parallels.Yes }, "print of 25 named print exclusive" },
        { new() { Parallels = Parallels.No, Season = 0 }, "plain chrome" },
        { new() { Parallels = Parallels.V25 }, "print of 25 named print" },
        { new() { Skill = SkillType.Control, Season = 2 }, "collector" },
        { new() { Skill = SkillType.Speed }, "" },
        { new() { Position = PlayerPosition.Goalkeeper }, "" },
    };

    [Theory]
    [MemberData(nameof(Filters))]
    public void Every_setting_counts(CardFilterParameters filter, string expected) =>
        Assert.Equal(expected, string.Join(' ', Cards.Where(card => CardDataMatchesFilter(card.Value, filter)).Select(card => card.Key)));

    /// <summary>
    /// "zoe anneae" is the start of first and second name run together, with the accent dropped and
    /// the ligature spelt out; "gir" lies inside a name and fails. Commas separate terms that must
    /// all match, so "linden, 63" fails on the number alone, while blank terms ask for nothing.
    /// </summary>
    [Theory]
    [InlineData("  ", true)]
    [InlineData("62", true)]
    [InlineData("25", false)] // Numbers match from their start,
    [InlineData("zoe anneae", true)] // names in both orders, however they are spelt,
    [InlineData("ÆGIRZOË", true)]
    [InlineData("gir", false)]
    [InlineData("den rov", true)] // clubs and abilities anywhere,
    [InlineData("tiki-takaopp", true)]
    [InlineData("-1 energy", true)]
    [InlineData("uppercase", false)] // but nothing that only the markup says.
    [InlineData("linden, 62", true)]
    [InlineData("linden, 63", false)]
    [InlineData(" , ", true)]
    public void A_search_looks_at_what_the_player_reads(string search, bool isFound) =>
        Assert.Equal(isFound, CardDataMatchesFilter(Plain, new() { SearchTerm = search }));

    [Fact]
    public void A_screen_narrows_the_players_filter()
    {
        var filter = new CardFilterParameters { SearchTerm = "x", SortType = SortType.Attack, Owned = false };
        var narrowed = filter.WithOverride(
            new() { SearchTerm = "", Owned = true, Parallels = Parallels.Yes, MinCopies = -3, SortType = SortType.Name },
            includeSort: false);
        // Of the override only Owned comes through; sorting is left out by includeSort, and the
        // other values leave the filter as it was. Comparing whole records catches any other
        // setting that changes.
        Assert.Equal(filter with { Owned = true }, narrowed);
    }
}
