/*
 * Checks the cards that a game world makes: their seasons, identity, variety, limits in a match,
 * texts, balance and the JSON written for the client. Nearly all tests read the one world of
 * Calendar, whose clock stands still in season 2; only the test of the season dates builds worlds
 * for other moments. Cards are reached in two ways, through World.Cards by id and through the list
 * of each season, where season n lies at index n - 1. Many expectations are limits on what is
 * generated, so a change to the generator or its tables can break them without any change of form.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Fieldmark.Backend.World;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Backend.Tests.World;

public class CardTests
{
    static readonly GameWorld World = Calendar.World;

    /// <summary>
    /// Gives 1, 2 and 3 for the shared world, so the theories below also cover the season before
    /// the running one and the one after it.
    /// </summary>
    public static TheoryData<int> SeasonNumbers => [.. World.Seasons.Select(season => season.Number)];

    /// <summary>
    /// A season begins on 1 August at midnight UTC: that moment in 2027 is already season 3. A
    /// clock set far too early, as in 2000, still gets season 2, so there is one before it at any
    /// date.
    /// </summary>
    [Theory]
    [InlineData("2026-12-26", 2, 3)]
    [InlineData("2026-07-31T23:59:59Z", 2, 3)]
    [InlineData("2000-01-01", 2, 3)]
    [InlineData("2027-08-01T00:00:00Z", 3, 4)]
    [InlineData("2031-02-01", 6, 7)]
    public void One_season_runs_with_others_before_and_after_it(string now, int running, int last)
    {
        // Dates without an offset are read as UTC; in local time the result could depend on the
        // machine.
        var world = Calendar.At(DateTimeOffset.Parse(now, null, System.Globalization.DateTimeStyles.AssumeUniversal));
        Assert.Equal(running, world.Running.Number);
        Assert.Equal(Enumerable.Range(1, last), world.Seasons.Select(season => season.Number));
        // Pairs each season with its successor. The end of one is the very start of the next, so
        // no moment falls between them.
        Assert.All(world.Seasons.Zip(world.Seasons.Skip(1)), pair => Assert.Equal(pair.First.EndsAt, pair.Second.StartsAt));
    }

    [Fact]
    public void A_card_id_means_the_same_card_on_every_machine_and_for_ever()
    {
        // Players own cards by id. Strength may be tuned, but who is on a card and how rare it is may not change any more.
        // The three that were added later come after all others.
        var cast = string.Join(
            '\n', World.Running.Cards.SkipLast(3).Select(card => $"{card.Id} {card.SecondName} {card.Tier} {card.Wave} {card.Variant?.Code}"));
        // The first eight bytes of the hash, as 16 hex digits. A changed id, second name, tier,
        // wave or variant code alters it, and so does another order of the cards; attack, defence
        // and cost don't enter into it.
        Assert.Equal("2855DF211B118FDE", Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(cast)))[..16]);
    }

    [Theory]
    [MemberData(nameof(SeasonNumbers))]
    public void An_album_shows_cards_of_many_clubs_and_positions_on_each_of_its_first_pages(int number)
    {
        var album = World.Seasons[number - 1].Cards.OrderBy(card => card.Number).ToArray();
        // The number is text and is sorted as text, so it has to be padded: "10" would come before
        // "2", while "010" comes after "002". Parsed, the numbers must run from 1 without a gap.
        Assert.Equal(Enumerable.Range(1, album.Length), album.Select(card => int.Parse(card.Number)));
        // Nine cards fill a page, so 108 cards are twelve pages. On each of them no club appears
        // twice.
        Assert.All(album.Take(108).Chunk(9), page =>
        {
            Assert.Equal(9, page.Select(card => card.Club).Distinct().Count());
            Assert.True(page.Select(card => card.Position).Distinct().Count() >= 3);
        });
    }

    [Theory]
    [MemberData(nameof(SeasonNumbers))]
    public void A_season_has_every_kind_of_card(int number)
    {
        var cards = World.Seasons[number - 1].Cards;
        Assert.InRange(cards.Count, 170, 195);
        // Comparing with all values of the enum works both ways: each one needs a card, and a
        // value newly added fails here until a card in every season uses it.
        Assert.Equal(Enum.GetValues<CardTier>(), cards.Select(card => card.Tier).Distinct().Order());
        Assert.Equal(Enum.GetValues<CardWave>().Except([CardWave.Ftue]), cards.Select(card => card.Wave).Distinct().Order());
        Assert.Equal(
            Enum.GetValues<CardAbilityKind>(), cards.SelectMany(card => card.Abilities).Select(ability => ability.Kind).Distinct().Order());
        Assert.Equal(Enum.GetValues<CardSkill>(), cards.SelectMany(card => card.Skills).Distinct().Order());
        Assert.Equal(Footballers.Clubs.Order(), cards.Select(card => card.Club).Distinct().Order());
        Assert.Equal(Enumerable.Range(1, 8), cards.Select(card => card.Cost).Distinct().Order());
        Assert.InRange(cards.Count(card => card is { IsGoalkeeper: true, Tier: CardTier.Base }), 5, 16);
        // Versions are grouped by full name. At least 25 players must have more than one playable
        // card.
        Assert.True(cards.Where(card => card.IsPlayable).GroupBy(card => card.FirstName + card.SecondName)
            .Count(versions => versions.Count() > 1) >= 25);
    }

    [Fact]
    public void Every_card_keeps_to_the_rules_of_a_match()
    {
        Assert.All(World.Cards, entry =>
        {
            var (id, card) = entry;
            Assert.Matches(@"^CARD_\d\d_\d{5}$", id);
            Assert.Equal(id, card.Id);
            Assert.InRange(card.Cost, 1, 8);
            Assert.InRange(card.Attack, 0, 12);
            Assert.InRange(card.Defence, 0, 12);
            Assert.InRange(card.Skill, 1, 6);
            Assert.InRange(card.Skills.Count, 1, 3);
            Assert.Equal(card.Skills.Count, card.Skills.Distinct().Count());
            // An ability id is the card id followed by its kind in capitals. Since the ids on a
            // card must differ, no card can have the same kind twice.
            Assert.All(card.Abilities, ability => Assert.Equal($"{id}_{ability.Kind.ToString().ToUpperInvariant()}", ability.Id));
            Assert.Equal(card.Abilities.Count, card.Abilities.DistinctBy(ability => ability.Id).Count());
            if (card.Variant is { } variant)
            {
                // The lookup throws if the parent isn't in the world, so a variant can't point to
                // a card that is missing.
                var parent = World.Cards[variant.ParentId];
                Assert.Equal((parent.FirstName, parent.SecondName, parent.Season), (card.FirstName, card.SecondName, card.Season));
            }
        });
    }

    [Fact]
    public void Texts_fit_on_a_card()
    {
        Assert.All(Enum.GetValues<CardAbilityKind>(), kind =>
            Assert.All([kind.Wording().Rule.English, kind.Wording().Rule.German], rule => Assert.InRange(rule.Length, 10, 76)));
        Assert.All(Footballers.All, footballer =>
        {
            Assert.InRange(footballer.SecondName.Length, 3, 12);
            Assert.InRange(footballer.FirstName.Length, 2, 10);
        });
        Assert.Equal(Footballers.All.Count, Footballers.All.DistinctBy(footballer => footballer.SecondName).Count());
        // An ability with an empty description takes no room, so a card may have several of those
        // but only one with text.
        Assert.All(World.Cards.Values, card => Assert.True(card.Abilities.Count(ability => ability.Description.English != "") <= 1));
    }

    [Fact]
    public void A_higher_tier_is_stronger_but_never_by_more_than_an_energy_buys()
    {
        // Takes from attack and defence the points that the cost pays for, which makes cheap and
        // dear cards comparable. A card of cost 3 with 4 and 5 counts as 9 less PointsByCost[2]. A
        // tier without outfield cards would make the average throw.
        var strength = Enumerable.Range(1, 9).Select(tier => World.Cards.Values
            .Where(card => card.Tier == (CardTier)tier && !card.IsGoalkeeper)
            .Average(card => card.Attack + card.Defence - CardBalance.PointsByCost[card.Cost - 1])).ToList();
        // Only the top tier is held against the bottom one; those between needn't rise in order.
        // The widest gap between any two averages may be 3 points.
        Assert.True(strength[8] > strength[0]);
        Assert.InRange(strength.Max() - strength.Min(), 0, 3);
    }

    [Fact]
    public void The_card_file_has_the_form_that_the_client_reads()
    {
        using var file = new MemoryStream();
        CardDataFile.Write(file, World.Cards.Values);
        var cards = (JObject)JObject.Parse(Encoding.UTF8.GetString(file.ToArray()))["cards"]!;
        // The order counts too: the file lists the cards as the world does.
        Assert.Equal(World.Cards.Keys, cards.Properties().Select(property => property.Name));

        // Picks a card that has both a variant and an ability, because the checks below read both.
        var expected = World.Cards.Values.First(card => card.Variant?.Code == "25" && card.Abilities.Count > 0);
        var card = cards[expected.Id]!;
        Assert.Equal(expected.Id, (string?)card["Id"]);
        Assert.Equal("CHROME", (string?)card["Wave"]);
        Assert.Matches(new Regex("^(Base|Tier [2-9])$"), (string?)card["Tier"]);
        // This comparer looks at content, so the order of properties and the spacing don't matter.
        Assert.Equal(
            JToken.Parse($$"""{"Type":"parallel","ParentId":"{{expected.Variant!.ParentId}}","Code":"25","FilterCode":"#25"}"""),
            card["Variant"], JToken.EqualityComparer);
        Assert.Equal(
            JToken.Parse($$"""{"Value":{{expected.Attack}},"BaseValue":{{expected.Attack}}}"""), card["Attack"], JToken.EqualityComparer);
        Assert.Equal(expected.Abilities[0].Id, (string?)card["Abilities"]![0]!["Id"]);
        Assert.Equal(expected.Season, (int)card["Season"]!);
        Assert.Contains((string?)card["Position"], new[] { "goalkeeper", "defender", "midfielder", "forward" });
    }
}
