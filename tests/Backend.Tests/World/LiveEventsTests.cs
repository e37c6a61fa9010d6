/*
 * Checks what the game offers at a given moment: store, pass, cup weeks, league tables,
 * challenges, codes and news, and beside them the manager's speeches, the academy teams and
 * printed prices. Many tests walk through Calendar.Days, noon on each of 730 days, so that rules
 * tied to a weekday or season come up; the others take Calendar.Now, a Saturday. Most calls are
 * given the moment as an argument and need no running backend. Ids are the thread between the
 * parts, since goods, offers, weeks and codes are handed on by id and have to be found again by
 * it.
 */
using System.Collections.Immutable;
using System.Text;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Microsoft.Extensions.Time.Testing;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Backend.Tests.World;

public class LiveEventsTests
{
    static readonly GameWorld World = Calendar.World;
    /// <summary>
    /// The player's results against single rivals, keyed by the rival's name; empty where a test
    /// isn't about them.
    /// </summary>
    static readonly ImmutableDictionary<string, CupRecord> NoMatches = ImmutableDictionary<string, CupRecord>.Empty;

    [Fact]
    public void Every_reference_to_goods_resolves_on_every_day()
    {
        foreach (var now in Calendar.Days)
        {
            // The shared world serves only for days within its running season. Any other day gets
            // a world of its own, because season and pass depend on the moment that a world is
            // built for.
            var world = now < World.Running.EndsAt && now >= World.Running.StartsAt ? World : Calendar.At(now);
            var pass = world.PassOf(EventPeriod.At(now));
            var week = CupWeek.At(now);
            // Gathers everything that can be handed out: store offers, both lines of the pass, the
            // prizes of every league and what the codes give.
            var goods = Store.Offers(now).SelectMany(offer => offer.Goods)
                .Concat(pass.Levels.SelectMany(level => level.Free.Goods.Concat(level.Premium.Goods)))
                .Concat(Enumerable.Range(1, Leagues.Lowest).SelectMany(league => Leagues.Brackets(week, league))
                    .SelectMany(bracket => bracket.Prizes))
                .Concat(PromotionalCodes.All.SelectMany(code => PromotionalCodes.Find(world, code)!));
            foreach (var item in goods)
            {
                Assert.True(item.Count > 0);
                // Each kind is looked up where it is defined. The last case casts the goods kind
                // to a cosmetic kind, so the numbers of the two enums must agree; an unknown id
                // gives null there and fails. A pass has to be the one of that very day.
                Assert.True(item.Kind switch
                {
                    GoodsKind.Card => world.Cards.ContainsKey(item.Id),
                    GoodsKind.Pack => Packs.Find(item.Id) is not null,
                    GoodsKind.Currency => item.Id is Currencies.Gold or Currencies.Ticket,
                    GoodsKind.Pass => item.Id == pass.Id,
                    _ => Cosmetics.Find(item.Id)?.Kind == (CosmeticKind)item.Kind,
                }, $"{item} on {now:d}");
            }
        }
    }

    [Fact]
    public void Ids_are_distinct_and_safe_in_a_url()
    {
        foreach (var now in Calendar.Days)
        {
            var lists = new[]
            {
                [.. Store.Offers(now).Select(offer => offer.Id)],
                News.At(World, now).Select(item => item.Id).ToList(),
            };
            // Ids need to differ only within their own list; an offer and a news item may share
            // one.
            Assert.All(lists, ids => Assert.Equal(ids.Count, ids.Distinct().Count()));
            Assert.All(
                lists.SelectMany(ids => ids).Append(CupWeek.At(now).Id).Append(World.PassOf(EventPeriod.At(Calendar.Now)).Id),
                id => Assert.Matches("^[A-Za-z0-9_-]+$", id));
        }
        var fixedIds = new[]
        {
            [.. Packs.All.Select(pack => pack.Id)], [.. Cosmetics.All.Select(cosmetic => cosmetic.Id)],
            [.. Challenges.All.Select(challenge => challenge.Id)],
            Academy.Stages, ManagerDialogues.All.Select(dialogue => dialogue.Id).ToList(),
        };
        Assert.All(fixedIds, ids => Assert.Equal(ids.Count, ids.Distinct().Count()));
        Assert.All(fixedIds.SelectMany(ids => ids), id => Assert.Matches("^[A-Za-z0-9_-]+$", id));
    }

    [Fact]
    public void The_store_always_has_a_pass_and_shows_each_offer_in_one_place()
    {
        foreach (var now in Calendar.Days)
        {
            // Offers can list something that can't be bought yet. Only what Find returns for that
            // moment is counted here.
            var offers = Store.Offers(now).Where(offer => Store.Find(offer.Id, now) is not null).ToList();
            Assert.Single(offers, offer => offer.Placement.StartsWith(Store.PassPlacement));
            Assert.Equal(3, offers.Count(offer => offer.Placement.StartsWith("store.look")));
            Assert.All(offers, offer =>
            {
                string[] places = [.. Store.Sections.Select(section => section.Id), Store.PassPlacement, Store.LargePlacement];
                // A placement must begin with exactly one of the known places. A new place whose
                // name begins with that of another would therefore match twice and fail.
                Assert.Single(places, offer.Placement.StartsWith);
                // An offer has either a product id and no price of its own, or a price above zero
                // and no product id.
                Assert.True(offer.ProductId is null ? offer.Price > 0 : offer.Price == 0);
            });
        }
        // Three days before that Saturday is Wednesday of the same cup week: the weekend offer
        // already has its id but can't be found yet.
        Assert.Null(Store.Find($"weekend-{CupWeek.At(Calendar.Now).Id}", Calendar.Now.AddDays(-3)));
        Assert.NotNull(Store.Find($"weekend-{CupWeek.At(Calendar.Now).Id}", Calendar.Now));
    }

    /// <summary>
    /// The first level is earned once, from 100 XP on. The one at index 28 starts at 2900 and comes
    /// again every 200: 5099 is 2199 beyond it, which makes ten full rounds and, with the first,
    /// 11.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(100, 1, 0)]
    [InlineData(2800, 1, 0)]
    [InlineData(2899, 1, 0)]
    [InlineData(2900, 1, 1)]
    [InlineData(3000, 1, 1)]
    [InlineData(3099, 1, 1)]
    [InlineData(3100, 1, 2)]
    [InlineData(5099, 1, 11)]
    public void Pass_rewards_are_earned_once_and_at_the_end_once_a_round(int xp, int first, int repeating)
    {
        var levels = World.PassOf(EventPeriod.At(Calendar.Now)).Levels;
        Assert.Equal(first, SeasonPass.TimesEarned(levels[0], xp));
        Assert.Equal(repeating, SeasonPass.TimesEarned(levels[28], xp));
    }

    [Fact]
    public void A_claim_finds_a_reward_only_on_its_own_line()
    {
        var pass = World.PassOf(EventPeriod.At(Calendar.Now));
        // The third level needs 300 XP. Its id alone isn't enough: the track named with it has to
        // be the one that the reward lies on.
        Assert.Equal(300, pass.Find(SeasonPass.FreeTrack, "free-3")!.Value.Level.Xp);
        Assert.Null(pass.Find(SeasonPass.FreeTrack, "premium-3"));
        Assert.Null(pass.Find("", "free-3"));
        Assert.Equal(pass.Levels.Select(level => level.Xp).Order(), pass.Levels.Select(level => level.Xp));
    }

    [Fact]
    public void Events_follow_one_another_without_a_gap()
    {
        var week = CupWeek.At(new DateTimeOffset(2026, 1, 1, 0, 0, 0, TimeSpan.Zero));
        for (var i = 0; i < 30; i++, week = week.Next())
        {
            Assert.Equal(DayOfWeek.Monday, week.StartsAt.DayOfWeek);
            Assert.Equal(week.EndsAt, week.Next().StartsAt);
            Assert.Equal(week, CupWeek.At(week.StartsAt));
            // The end belongs to the next week, so the last tick before it is still this one.
            Assert.Equal(week, CupWeek.At(week.EndsAt.AddTicks(-1)));
            Assert.Equal(week, CupWeek.Find(week.Id));
        }
        // Find takes only the exact form of an id. A week number out of range, a leading zero, a
        // trailing dash, a minus sign and a misspelt word all give null instead of an exception.
        Assert.All(
            ["", "cup", "cup-1-week-7", "cup-01-week-1", "cup-1-week-1-", "cup--1-week-1", "cup-1-weak-1"],
            id => Assert.Null(CupWeek.Find(id)));
    }

    [Fact]
    public void A_league_plays_through_the_week()
    {
        var week = CupWeek.At(Calendar.Now);
        var player = new Rival("Mirela_K", "avatar-01", "banner-01");
        var record = new CupRecord(4, 1, 2, 3);
        IReadOnlyList<TableRow> Table(int league, DateTimeOffset now) => 
            Rivals.Table(week, league, new(player, record, NoMatches), [], now);

        // Indexed by league number, so index 0 stays unused.
        var points = new int[Leagues.Lowest + 1];
        for (var league = 1; league <= Leagues.Lowest; league++)
        {
            var before = Table(league, week.StartsAt);
            // When the week starts, the rivals have played nothing, so the player's record alone
            // puts him on top.
            Assert.Equal(player, before[0].Rival);
            Assert.All(before.Skip(1), row => Assert.Equal(CupRecord.None, row.Record));

            // The points of each rival at the look before. Empty at first, so everybody is
            // compared with zero.
            Dictionary<Rival, int> earlier = [];
            // Looks at the table every five hours. In a week of 168 hours the last look is at hour
            // 165, and its points are the ones summed up below.
            for (var now = week.StartsAt; now <= week.EndsAt; now = now.AddHours(5))
            {
                var table = Table(league, now);
                Assert.Equal(Leagues.Places, table.Select(row => row.Rival.Name).Distinct().Count());
                Assert.Equal(Enumerable.Range(1, Leagues.Places), table.Select(row => row.Place));
                Assert.Equal(
                    table.OrderByDescending(row => row.Record.Points).Select(row => row.Record.Points),
                    table.Select(row => row.Record.Points));
                // Points may stand still or rise but not fall, so a table opened later in the week
                // can't take a result back.
                Assert.All(table, row => Assert.True(row.Record.Points >= earlier.GetValueOrDefault(row.Rival)));
                earlier = table.ToDictionary(row => row.Rival, row => row.Record.Points);
            }
            points[league] = earlier.Values.Sum();
        }
        // League 1 is the highest. The player's own record is the same in each table, so the
        // differences come from the rivals, who win more the higher the league.
        Assert.True(points[1] > points[4] && points[4] > points[8]);
        // Whoever plays a match or two a day rises from the lowest league.
        Assert.InRange(
            Rivals.Table(week, Leagues.Lowest, new(player, new CupRecord(7, 1, 2, 6), NoMatches), [], week.EndsAt)
                .Single(row => row.IsPlayer).Place,
            1, Leagues.PromotedPlaces);
    }

    [Fact]
    public void Whoever_hasnt_played_this_week_stands_below_those_who_have_lost()
    {
        var week = CupWeek.At(Calendar.Now);
        var (idle, beaten) = (new Rival("Ann", "avatar-01", "banner-01"), new Rival("Ben", "avatar-02", "banner-02"));
        var table = Rivals.Table(
            week, Leagues.Lowest, new(idle, CupRecord.None, NoMatches), [new(beaten, new(0, 0, 3, -9), NoMatches)], week.EndsAt);
        // Ben has three losses and a last figure of -9, Ann has nothing at all. That she is last
        // shows that having played counts before the figures do.
        Assert.Equal(idle, table[^1].Rival);
    }

    /// <summary>An earlier version of the game chose other rivals for each player.</summary>
    [Fact]
    public void Whoever_the_player_has_met_stands_in_his_table()
    {
        var week = CupWeek.At(Calendar.Now);
        var player = new Rival("Ann", "avatar-01", "banner-01");
        // Leaves out everybody who would be in the table anyway, so the three can only get there
        // by having been met.
        var others = Rivals.Pick("another league", 100).Select(rival => rival.Name)
            .Except(Table(NoMatches).Select(row => row.Rival.Name)).Take(3).ToList();
        var table = Table(others.ToImmutableDictionary(name => name, _ => new CupRecord(0, 0, 1, -2)));
        // The table doesn't grow: the three take places that others would have had.
        Assert.Equal(Leagues.Places, table.Count);
        Assert.All(others, name => Assert.Equal(1, table.Single(row => row.Rival.Name == name).Record.Losses));

        // Taken at the start of the week, when rivals have no matches of their own yet. The single
        // loss of each can then come only from the record passed in.
        IReadOnlyList<TableRow> Table(ImmutableDictionary<string, CupRecord> met) =>
            Rivals.Table(week, Leagues.Lowest, new(player, new(3, 0, 0, 6), met), [], week.StartsAt);
    }

    /// <summary>
    /// Each row gives league, place and matches played, then the outcome and the next league, where
    /// a smaller number is higher. In league 4, place 9 stays and place 10 goes down; without a
    /// match even place 2 goes down. League 8 has nothing below it and league 1 nothing above it,
    /// so there the player stays instead.
    /// </summary>
    [Theory]
    [InlineData(8, 1, 5, CupOutcome.Promoted, 7)]
    [InlineData(8, 4, 5, CupOutcome.Maintained, 8)]
    [InlineData(8, 12, 5, CupOutcome.Maintained, 8)]
    [InlineData(8, 12, 0, CupOutcome.NotApplicable, 8)]
    [InlineData(4, 3, 5, CupOutcome.Promoted, 3)]
    [InlineData(4, 9, 5, CupOutcome.Maintained, 4)]
    [InlineData(4, 10, 5, CupOutcome.Relegated, 5)]
    [InlineData(4, 2, 0, CupOutcome.AutoRelegated, 5)]
    [InlineData(1, 1, 5, CupOutcome.Maintained, 1)]
    [InlineData(1, 12, 5, CupOutcome.Relegated, 2)]
    public void The_table_decides_the_next_league(int league, int place, int matches, CupOutcome outcome, int next) =>
        Assert.Equal((outcome, next), Leagues.After(league, place, matches));

    [Fact]
    public void Everybody_has_one_face_wherever_he_is_met()
    {
        var met = Enumerable.Range(0, 20).SelectMany(place => Rivals.Pick($"place {place}", 11)).ToList();
        // The twenty picks overlap. If one name came with two avatars or banners, there would be
        // more distinct rivals than distinct names.
        Assert.Equal(met.DistinctBy(rival => rival.Name).Count(), met.Distinct().Count());
        Assert.True(met.DistinctBy(rival => (rival.AvatarId, rival.BannerId)).Count() > 20);
    }

    [Fact]
    public void A_place_wins_the_prizes_of_every_step_below_it()
    {
        var week = CupWeek.At(Calendar.Now);
        int Gold(int place) => Leagues.Prizes(week, 4, place).Where(goods => goods.Id == Currencies.Gold).Sum(goods => goods.Count);
        var brackets = Leagues.Brackets(week, 4);
        // Spread out, the brackets must give each place once and in order, so that none is left
        // out or counted twice.
        Assert.Equal(
            Enumerable.Range(1, Leagues.Places),
            brackets.SelectMany(bracket => Enumerable.Range(bracket.FirstPlace, bracket.LastPlace - bracket.FirstPlace + 1)));
        // The first place collects the gold of every bracket, not just that of its own.
        Assert.Equal(
            brackets.SelectMany(bracket => bracket.Prizes).Where(goods => goods.Id == Currencies.Gold).Sum(goods => goods.Count), Gold(1));
        // Places 2 and 3 lie in the same bracket. In this league place 9 is the last to win
        // anything, and place 10 gets an empty list.
        Assert.True(Gold(1) > Gold(2) && Gold(2) == Gold(3) && Gold(3) > Gold(4) && Gold(9) > 0);
        Assert.Empty(Leagues.Prizes(week, 4, 10));
    }

    [Fact]
    public void Challenges_count_their_own_feats_up_to_the_target()
    {
        var goals = Challenges.Find("on-target")!;
        // The count is one unless given. From 2, five more goals stop at the target of 3, and a
        // feat of another kind leaves the progress as it was.
        Assert.Equal(1, goals.Advance(0, Feat.GoalScored));
        Assert.Equal(3, goals.Advance(2, Feat.GoalScored, 5));
        Assert.Equal(2, goals.Advance(2, Feat.MatchWon));

        // A run counts only when one match reaches the target: 4 duels give 0, and 7 give 5.
        // Progress of 4 and a new run of 3 give 0, not 7.
        var run = Challenges.Find("five-in-a-row")!;
        // Nobody can go on with the run of an earlier match, not even one that an older save has kept.
        Assert.Equal([0, 0, 0, 5], [
            run.Advance(0, Feat.DuelsInARow, 4), run.Advance(0, Feat.DuelsInARow, 1), run.Advance(4, Feat.DuelsInARow, 3),
            run.Advance(0, Feat.DuelsInARow, 7),
        ]);

        var dice = new Dice("board");
        for (var i = 0; i < 500; i++)
        {
            var board = new List<Challenge>();
            // Next is told which challenges are already on the board and must choose one with
            // another feat, which the 500 boards put to the test.
            while (board.Count < Challenges.Slots)
                board.Add(Challenges.Next(dice, board.Select(challenge => challenge.Id)));
            Assert.Equal(Challenges.Slots, board.DistinctBy(challenge => challenge.Feat).Count());
        }
        Assert.All(Enum.GetValues<Feat>(), feat => Assert.Contains(Challenges.All, challenge => challenge.Feat == feat));
    }

    /// <summary>
    /// Capitals, a hyphen and a space at the end make no difference. The last row begins with a
    /// letter that only looks like a k, and a lookalike must not pass.
    /// </summary>
    [Theory]
    [InlineData("kick-off ", true)]
    [InlineData("KICKOFF", true)]
    [InlineData("", false)]
    [InlineData("KICKOFFS", false)]
    [InlineData("ĸickoff", false)]
    public void Codes_forgive_how_they_are_typed(string typed, bool valid) =>
        Assert.Equal(valid, PromotionalCodes.Find(World, typed) is not null);

    [Fact]
    public void The_news_tells_every_code_within_half_a_year()
    {
        // Takes the first 183 of the days, which begin 200 days before the shared moment.
        var told = Calendar.Days.Take(183).SelectMany(now => News.At(World, now)).Select(item => item.Body.English).ToHashSet();
        Assert.All(PromotionalCodes.All, code => Assert.Contains(told, body => body.Contains(code, StringComparison.Ordinal)));
    }

    [Theory]
    [InlineData("KICKOFF", 1)]
    [InlineData("FLOODLIGHT", 3)]
    [InlineData("TWELFTHPLAYER", 3, "code TWELFTHPLAYER")]
    public void The_news_tells_a_code_until_it_is_used_and_again_when_a_new_season_has_a_use_for_it(
        string code, int times, params string[] used)
    {
        // World and snapshot read this one clock, so moving it on moves both.
        var time = new FakeTimeProvider(JumpingClock.Midweek);
        var world = new GameWorld(time);
        var snapshot = new Snapshot(world, new(time));
        var player = new PlayerState { Id = "ann", CreatedAt = time.GetUtcNow(), UsedOnce = [.. used] };
        // A code used before the test counts as found. TWELFTHPLAYER starts at 1 and is told twice
        // more, which makes 3, while KICKOFF is told once in all the 700 days.
        var found = used.Length;
        // Three seasons long.
        for (var day = 0; day < 700; day++, time.Advance(TimeSpan.FromDays(1)))
        {
            if (!snapshot.News(player, null).Any(item => item.Body.Contains(code, StringComparison.Ordinal)))
                continue;
            // The player uses the code on the day he reads of it. The news must drop it on that
            // same day and bring it back only when it has a new use.
            player = player.UseUpCode(world, code);
            found++;
            Assert.DoesNotContain(snapshot.News(player, null), item => item.Body.Contains(code, StringComparison.Ordinal));
        }
        Assert.Equal(times, found);
    }

    [Fact]
    public void There_is_always_news_that_fits_its_place()
    {
        foreach (var now in Calendar.Days)
        {
            var news = News.At(World, now);
            Assert.InRange(news.Count, 1, 7);
            // Since some news is listed before it may be shown, at least one item must be visible
            // at the moment itself.
            Assert.Contains(news, item => item.VisibleFrom <= now);
            // Told days ahead, since a client knows by itself when it is Friday evening.
            Assert.Contains(news, item => item.Id == Store.WeekendOfferId(CupWeek.At(now)));
            Assert.All(news, item =>
            {
                // An item may be listed up to seven days ahead, and one that has expired must be
                // gone.
                Assert.True(item.VisibleFrom <= now.AddDays(7) && now < item.ExpiresAt);
                Assert.All(new[] { item.Heading.English, item.Heading.German }, heading => Assert.InRange(heading.Length, 5, 44));
                Assert.All(new[] { item.Body.English, item.Body.German }, body => Assert.InRange(body.Length, 20, 260));
            });
        }
    }

    [Fact]
    public void The_manager_speaks_both_languages_in_the_form_that_the_client_reads()
    {
        using var file = new MemoryStream();
        ManagerDialogues.Write(file);
        var sequences = (JObject)JObject.Parse(Encoding.UTF8.GetString(file.ToArray()))["sequences"]!;
        Assert.Equal(ManagerDialogues.All.Select(dialogue => dialogue.Id), sequences.Properties().Select(property => property.Name));
        // Goes through the phrases of every sequence, whichever dialogue they belong to.
        Assert.All(sequences.Values().SelectMany(phrases => phrases), phrase =>
        {
            Assert.InRange((int)phrase["position"]!, 0, 2);
            Assert.InRange((int)phrase["image"]!, 0, 1);
            // A missing property would be null here; an empty text is allowed.
            Assert.NotNull((string?)phrase["highlight_object"]);
            // The speech has room for three lines.
            Assert.All(new[] { "en", "de" }, language => Assert.InRange(((string)phrase["text"]![language]!).Length, 10, 135));
        });
    }

    [Fact]
    public void The_academy_has_two_full_teams_that_no_collection_shows()
    {
        Assert.All(new[] { Academy.HomeTeam, Academy.AwayTeam }, team =>
        {
            Assert.Equal(20, team.Count);
            Assert.Single(team, card => card.IsGoalkeeper);
            Assert.True(team[0].IsGoalkeeper);
            // Season 99 is none of the world's own, which keeps these cards apart from those that
            // a player can collect.
            Assert.All(team, card => Assert.Equal(99, card.Season));
        });
        // Twenty cards each, so 40 different ids mean that the teams share no card.
        Assert.Equal(40, Academy.HomeTeam.Concat(Academy.AwayTeam).DistinctBy(card => card.Id).Count());
        Assert.DoesNotContain(Academy.HomeTeam, card => World.Running.Cards.Contains(card));
    }

    /// <summary>
    /// The amount is in hundredths, so 150 is 1.50. The language decides on the decimal sign and
    /// the side on which the symbol stands; without one the English form is used, whatever the
    /// currency.
    /// </summary>
    [Theory]
    [InlineData("USD", "en", "$1.50")]
    [InlineData("GBP", "en-GB", "£1.50")]
    [InlineData("EUR", "de-DE", "1,50 €")]
    [InlineData("EUR", null, "€1.50")]
    public void Prices_are_ready_for_the_screen(string currency, string? language, string text) =>
        Assert.Equal(text, Printing.Text(150, currency, language));
}
