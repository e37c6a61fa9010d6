/*
 * Checks what a player gets or loses when weeks, passes and seasons end, also when the clock jumps
 * forward and back. Most tests work without a server: Stand sets a league and a record, Pass moves
 * the fake clock and runs Settlement.Advance over _player, and Shown and EndedWeeks decode the
 * commands that this leaves for the client. Since the state is replaced at every step, the order
 * of Stand and Pass matters. The asynchronous tests start a TestBackend instead, where matches,
 * trades and other calls go through the real services.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.FreePack.V1;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>What is paid when a week, a pass or a season is over, whatever the clock does.</summary>
public sealed class SettlementTests
{
    /// <summary>
    /// Records far from any middle ground: in league 5 the first promotes, and nine losses without
    /// a win relegate.
    /// </summary>
    static readonly CupRecord Unbeaten = new(30, 0, 0, 60), Beaten = new(0, 0, 9, -40);

    /// <summary>
    /// World and settlement share this one clock, so a jump is seen by both at once.
    /// </summary>
    readonly FakeTimeProvider _time = new(JumpingClock.Midweek);
    readonly GameWorld _world;
    readonly Settlement _settlement;
    /// <summary>
    /// The state that the helpers read and replace. xUnit makes a new instance for each test case,
    /// so nothing carries over from one row to the next.
    /// </summary>
    PlayerState _player;

    public SettlementTests()
    {
        _world = new(_time);
        _settlement = new(_world, new(_time), new(_world, new(_time), new() { Folder = "" }));
        // One Advance at the starting date gives the tests a settled state. The running season is
        // already entered in UsedOnce, under its number.
        _player = _settlement.Advance(
            new PlayerState { Id = "ann", CreatedAt = _time.GetUtcNow(), UsedOnce = [$"season {_world.Running.Number}"] });
    }

    /// <summary>
    /// Leagues count downwards, so promotion takes 5 to 4 and relegation 5 to 6. League 1 has
    /// nothing above it and league 8 nothing below, so both keep their number and trigger no
    /// sequence. The last row has no match at all and is still relegated, but with an outcome of
    /// its own.
    /// </summary>
    [Theory]
    [InlineData(5, 30, 0, CompetitionOutcome.Promoted, 4, "promoted", true)]
    [InlineData(1, 30, 0, CompetitionOutcome.Maintain, 1, null, true)]
    [InlineData(5, 0, 9, CompetitionOutcome.Relegated, 6, "relegated", false)]
    [InlineData(8, 0, 9, CompetitionOutcome.Maintain, 8, null, false)]
    [InlineData(5, 0, 0, CompetitionOutcome.AutoRelegated, 6, "relegated", false)]
    public void A_week_ends_as_the_table_says(
        int league, int wins, int losses, CompetitionOutcome outcome, int next, string? word, bool pays)
    {
        // Without a deed of his own in the week, a player who has no cup match would keep his
        // league, and the last row would fail.
        _player = _player with { ActedAt = _time.GetUtcNow() };
        Stand(league, new(wins, 0, losses, 5 * (wins - losses)));
        Pass(days: 7);

        var ended = Assert.Single(EndedWeeks());
        Assert.Equal((outcome, next, next), (ended.Outcome, ended.NextWeekInfo.NextLeagueNumber, _player.Competition.League));
        // An unset payload reads as null and is skipped. SingleOrDefault also fails the test if
        // two sequences were triggered.
        Assert.Equal(word, Shown().Select(command => command.ManagerSequenceTriggered?.SequenceId).SingleOrDefault(id => id != null));
        Assert.Equal(pays, ended.Rewards != null);
        // The wallet must hold exactly what the message announces; without rewards both sides are
        // 0.
        Assert.Equal(ended.Rewards?.Currency[Currencies.Gold] ?? 0, Gold);
        Assert.Equal(pays, _player.Cards.Exists(card => _world.Cards[card.CardId].Tier == CardTier.FieldmarkPerformers));
    }

    /// <summary>
    /// The unbeaten first week promotes him from 5 to 4. In the three weeks after it he does
    /// nothing, so they neither relegate him nor leave a message.
    /// </summary>
    [Fact]
    public void Whoever_is_away_loses_no_league_when_others_deal_with_him()
    {
        _player = _player with { ActedAt = _time.GetUtcNow() };
        Stand(5, Unbeaten);
        for (var week = 0; week < 4; week++)
            Pass(days: 7);
        Assert.Single(EndedWeeks());
        Assert.Equal(4, _player.Competition.League);
    }

    /// <summary>
    /// Ways in which a player's state can change during a week. The test tells apart what he does
    /// himself and what happens to him.
    /// </summary>
    public enum Deed
    {
        /// <summary>The game renews its streams by itself.</summary>
        LeavesGameOpen,
        /// <summary>
        /// Confirms a command that was shown to him, which does not count as playing.
        /// </summary>
        SeesNotice,
        /// <summary>
        /// Another player buys his card, so his state changes without a deed of his own.
        /// </summary>
        SellsCard,
        /// <summary>
        /// The result arrives this week, but the match began seven days earlier and counts for that
        /// time.
        /// </summary>
        EndsMatchOfLastWeek,
        /// <summary>
        /// The same trade as in SellsCard with the roles swapped: here he makes the call.
        /// </summary>
        BuysCard,
        /// <summary>
        /// Claims the free pack, a call that he makes himself.
        /// </summary>
        OpensPack,
        /// <summary>
        /// Ends a friendly that began in this week. It is no cup match, so the week can still cost
        /// him the league.
        /// </summary>
        Plays,
    }

    /// <summary>
    /// League 5 means that the deed did not count as his own, and 6 that it did and the week
    /// without a cup match relegated him.
    /// </summary>
    [Theory]
    [InlineData(Deed.LeavesGameOpen, 5)]
    [InlineData(Deed.SeesNotice, 5)]
    [InlineData(Deed.SellsCard, 5)]
    [InlineData(Deed.EndsMatchOfLastWeek, 5)]
    [InlineData(Deed.BuysCard, 6)]
    [InlineData(Deed.OpensPack, 6)]
    [InlineData(Deed.Plays, 6)]
    public async Task Only_who_does_something_himself_loses_the_league_of_a_week_without_a_cup_match(Deed deed, int league)
    {
        await using var backend = await TestBackend.Start();
        using var player = await backend.NewPlayer();
        using var other = await backend.NewPlayer();
        await backend.Change(player, state => state with { Competition = state.Competition with { League = 5 } });
        // Moves on to another week before the deed, so that what happened when the player was made
        // lies in an earlier one.
        backend.Jump(TimeSpan.FromDays(7));
        backend.Renew(player);
        backend.Renew(other);
        using (var watching = player.Watch())
        {
            await watching.Next();
            // PlayedAt is filled in some time after the stream has opened, so the test polls for
            // it. Leaving earlier could end the stream before the backend has noted the visit.
            while ((await backend.StateOf(player)).PlayedAt is null)
                await Task.Delay(10, TestContext.Current.CancellationToken);
        }

        var begunAt = backend.Now;
        switch (deed)
        {
            case Deed.SeesNotice:
                await new UICommandService.UICommandServiceClient(player.Calls)
                    .CompleteAsync(new() { Ids = { (await backend.StateOf(player)).Commands[0].Id } });
                break;
            case Deed.SellsCard:
                await Trade(player, other);
                break;
            case Deed.BuysCard:
                await Trade(other, player);
                break;
            case Deed.OpensPack:
                await new FreePackService.FreePackServiceClient(player.Calls).ClaimAsync(new());
                break;
            case Deed.Plays or Deed.EndsMatchOfLastWeek:
                var services = backend.Running.Services;
                // Both cases report the same lost friendly; BegunAt alone differs, by 0 or -7
                // days.
                await services.GetRequiredService<MatchResults>().Report(
                    (await services.GetRequiredService<PlayerStore>().Find(player.Id))!,
                    new("match", GameMode.Friendly, MatchOutcome.Lost) { BegunAt = begunAt.AddDays(deed == Deed.Plays ? 0 : -7) });
                break;
        }
        backend.Jump(TimeSpan.FromDays(7));
        // A change that changes nothing still brings the state up to the new date, without
        // counting as a deed.
        await backend.Change(player, state => state);
        Assert.Equal(league, (await backend.StateOf(player)).Competition.League);

        // Writes the order straight into the seller's state, so that listing it is no call of his.
        // The card leaves Cards as it enters the order, and so is not owned twice.
        async Task Trade(TestClient seller, TestClient buyer)
        {
            await backend.Change(seller, state => state with
            {
                SellOrders = [new("order", state.Cards[0], 10, 1, backend.Now.AddDays(1), null) { ListedAt = backend.Now }],
                Cards = state.Cards.RemoveAt(0),
            });
            await new TradingService.TradingServiceClient(buyer.Calls).BuyNowAsync(new() { SellOrderId = "order" });
        }
    }

    /// <summary>
    /// Stand is not called here: without a record or a deed the end of a week leaves no command at
    /// all.
    /// </summary>
    [Fact]
    public void Whoever_has_never_competed_hears_of_no_week()
    {
        Pass(days: 7);
        Assert.Empty(_player.Commands);
    }

    /// <summary>
    /// The jumps cross the end of the first week and may come back to it. In the first row, 7 ends
    /// and pays the week, -7 returns to it, and the last 7 ends it a second time, which must not
    /// pay again.
    /// </summary>
    [Theory]
    [InlineData(7, -7, 7)]
    [InlineData(7, 7, -14, 7, 7)]
    [InlineData(-900, 907)]
    [InlineData(200, -200, 7)]
    public void A_week_pays_once_however_the_clock_jumps(params int[] jumps)
    {
        Stand(5, Unbeaten);
        var week = _player.Competition.WeekId;
        foreach (var days in jumps)
        {
            Pass(days);
            // If a jump leads back into the first week, he wins it once more, so that a second
            // payment would show.
            if (_player.Competition.WeekId == week)
                Stand(_player.Competition.League, Unbeaten);
        }

        var ended = EndedWeeks().ToList();
        Assert.Equal(ended.Count, ended.DistinctBy(command => command.WeekId).Count());
        // Gold equals the reward of that one week, so the other weeks that ended have added none.
        Assert.Equal(Assert.Single(ended, command => command.WeekId == week).Rewards.Currency[Currencies.Gold], Gold);
        Assert.Equal(ended[^1].NextWeekInfo.NextLeagueNumber, _player.Competition.League);
    }

    /// <summary>
    /// The jumps of each row add up to 0, so the clock ends where it began after two wrong dates in
    /// a row. The unfinished week and the pass must then be as they were.
    /// </summary>
    [Theory]
    [InlineData(-900, -30, 930)]
    [InlineData(-900, 50, 850)]
    public void A_clock_that_was_wrong_twice_loses_neither_the_week_nor_the_pass(params int[] jumps)
    {
        Stand(5, Unbeaten);
        _player = _player with { Pass = _player.Pass with { Xp = 350, HasPremium = true } };
        foreach (var days in jumps)
            Pass(days);
        Assert.Equal((5, Unbeaten), (_player.Competition.League, _player.Competition.Record));
        Assert.Equal((350, true), (_player.Pass.Xp, _player.Pass.HasPremium));
    }

    /// <summary>
    /// Each row adds up to 0 again, but now a pass that has ended lies behind the present one. That
    /// one has 900 XP against 350, so choosing which pass to keep by its XP would bring back the
    /// wrong one.
    /// </summary>
    [Theory]
    [InlineData(-100, 100)]
    [InlineData(-900, -30, 930)]
    [InlineData(400, -900, 500)]
    [InlineData(100, 60, -160)]
    public void A_wrong_date_takes_no_pass_for_the_sake_of_one_that_is_over(params int[] jumps)
    {
        _player = _player with { Pass = _player.Pass with { Xp = 900 } };
        Pass(days: 42);
        _player = _player with { Pass = _player.Pass with { Xp = 350, HasPremium = true } };
        foreach (var days in jumps)
            Pass(days);
        Assert.Equal((350, true), (_player.Pass.Xp, _player.Pass.HasPremium));
    }

    /// <summary>Each pass that is played for here owes the 40 gold of its first level, and nothing else pays.</summary>
    [Fact]
    public void However_often_the_date_is_wrong_a_pass_keeps_what_was_played_for_and_pays_once()
    {
        // Kept aside, since every seed starts again from this same state.
        var newcomer = _player;
        for (var seed = 0; seed < 50; seed++)
        {
            // Lived holds the passes played at true dates, and as a set it counts one once even if
            // several turns fall into it. Begun also counts those played at wrong dates.
            var (random, today, begun, lived) = (new Random(seed), JumpingClock.Midweek, 0, new HashSet<int>());
            // The clock must go back before the newcomer is put in place, because Go also advances
            // whatever state is there.
            Go(today);
            _player = newcomer;
            for (var turn = 0; turn < 10; turn++)
            {
                Play();
                var before = _player.Pass;
                lived.Add(before.Period);
                for (var wrongDates = random.Next(4); wrongDates > 0; wrongDates--)
                {
                    // A wrong date lies from 400 days before to 399 days after the true one, and
                    // half of the time he plays there too.
                    Go(today.AddDays(random.Next(-400, 400)));
                    if (random.Next(2) == 0)
                        Play();
                }
                Go(today);
                // Seed and turn stand on both sides only so that a failure names the run that
                // broke.
                Assert.Equal((seed, turn, before.Period, before.Xp), (seed, turn, _player.Pass.Period, _player.Pass.Xp));
                Go(today = today.AddDays(random.Next(60)));
            }
            // Far enough ahead for the passes played at true dates to be over and paid.
            Go(today.AddDays(1000));
            // What was played for at a date that never comes may be forgotten.
            Assert.InRange(Gold, 40 * lived.Count, 40 * begun);

            // Gains XP once per pass: with XP already there it does nothing, so no pass owes more
            // than its first level.
            void Play()
            {
                if (_player.Pass.Xp > 0)
                    return;
                begun++;
                _player = Progress.GainXp(_player, 100);
            }
        }

        // Turns a date into the days from the present clock, which may be negative. The clock
        // moves by whole days here, so nothing is cut off.
        void Go(DateTimeOffset date) => Pass((date - _time.GetUtcNow()).Days);
    }

    /// <summary>They have one pass beside the present one, and don't tell when the player last did something.</summary>
    [Fact]
    public void An_older_save_costs_neither_the_pass_nor_the_league()
    {
        // PlayedAt is set and ActedAt is not, as in such a save. The week without a match at the
        // end must then not relegate him.
        Stand(5, CupRecord.None);
        _player = _player with { Pass = _player.Pass with { Xp = 350 }, PlayedAt = _time.GetUtcNow() };
        Pass(days: 100);
        var save = JsonNode.Parse(PlayerTable.Write(_player))!.AsObject();
        // Rebuilds the older layout: the first of OtherPasses becomes LastPass and the list goes.
        // DeepClone is needed because a JsonNode can't have two parents.
        save["LastPass"] = save["OtherPasses"]![0]!.DeepClone();
        save.Remove("OtherPasses");
        // The cards are put back from the state in memory and don't depend on the save.
        _player = save.Deserialize(PlayerJson.Default.PlayerState)! with { Cards = _player.Cards };
        Pass(days: -100);
        Assert.Equal(350, _player.Pass.Xp);
        Pass(days: 7);
        Assert.Equal(5, _player.Competition.League);
    }

    /// <summary>
    /// 900 - 893 leaves the clock 7 days after the start. The weeks seen while it was ahead must
    /// not make this one count as settled already.
    /// </summary>
    [Fact]
    public void A_week_played_after_the_clock_was_ahead_is_paid()
    {
        Pass(days: 900);
        Pass(days: -893);
        Stand(5, Unbeaten);
        Pass(days: 7);
        Assert.NotNull(Assert.Single(EndedWeeks()).Rewards);
        Assert.Equal(4, _player.Competition.League);
    }

    /// <summary>
    /// The clock goes back 900 days and returns to the same week, which is not over. So the bad
    /// record stays and no command is left.
    /// </summary>
    [Fact]
    public void A_clock_that_was_behind_relegates_nobody()
    {
        Stand(5, Beaten);
        Pass(days: -900);
        Pass(days: 900);
        Assert.Empty(_player.Commands);
        Assert.Equal((5, Beaten), (_player.Competition.League, _player.Competition.Record));
    }

    /// <summary>
    /// Level free-1 is entered as paid, so the sums leave it out. Owning the premium pass raises
    /// the gold from 60 to 160 and the packs from one to two.
    /// </summary>
    [Theory]
    [InlineData(false, 60, 42, -42, 42)]
    [InlineData(true, 160, 42, -42, 42)]
    [InlineData(true, 160, 60, -60, 60)]
    [InlineData(true, 160, 100, 60, -160, 60)]
    public void A_pass_that_ends_pays_what_was_left(bool isOwned, int gold, params int[] jumps)
    {
        _player = _player with { Pass = _player.Pass with { Xp = 350, HasPremium = isOwned, Paid = _player.Pass.Paid.Add("free-1", 1) } };
        foreach (var days in jumps)
        {
            // The gold must be right after each jump: there at once when the pass first ends, and
            // unchanged when the clock goes back and the pass ends again.
            Pass(days);
            Assert.Equal(gold, Gold);
        }
        Assert.Equal(isOwned ? 2 : 1, Assert.Single(Shown(), command => command.RewardsAwarded != null).RewardsAwarded.Rewards.Packs.Count);
    }

    /// <summary>
    /// Takes the two sides of the limit: one match too few and just enough.
    /// </summary>
    [Theory]
    [InlineData(Leagues.MatchesBeforeOpening - 1, false)]
    [InlineData(Leagues.MatchesBeforeOpening, true)]
    public void Only_who_may_play_in_the_cup_is_sent_there_by_a_new_season(int matches, bool isSent)
    {
        _player = _player with { MatchesPlayed = matches };
        Pass(days: 365);
        Assert.NotEmpty(_player.Cards);
        Assert.Equal(isSent, Shown().Any(command => command.ManagerSequenceTriggered?.SequenceId == "new-season"));
    }

    /// <summary>
    /// The card that the week pays completes the challenge "something-new", so the week must be
    /// shown first. The pass ends in the same jump with 250 XP, and its reward must not come
    /// between the two.
    /// </summary>
    [Fact]
    public void A_pack_is_shown_before_the_challenge_that_it_completes()
    {
        Stand(5, Unbeaten);
        _player = _player with
        {
            Pass = _player.Pass with { Xp = 250 },
            Challenges = _player.Challenges with { Open = [new("first", "something-new", 1, null), .. _player.Challenges.Open.Skip(1)] },
        };
        Pass(days: 42);

        var shown = Shown().Select(command => command.PayloadCase).ToList();
        var claimed = shown.IndexOf(WatchResponse.PayloadOneofCase.ChallengeClaimed);
        // IndexOf gives -1 if the challenge was never claimed, and the index then throws, so that
        // case fails too.
        Assert.Equal(WatchResponse.PayloadOneofCase.CompetitionWeekEnded, shown[claimed - 1]);
    }

    /// <summary>
    /// One day more in the same season must add no cards, hence the check for the very same list.
    /// League 4 comes from the unbeaten week, and the long absence after it takes nothing.
    /// </summary>
    [Fact]
    public void Whoever_comes_back_in_another_season_has_a_deck_for_it()
    {
        Stand(5, Unbeaten);
        Pass(days: 400);
        var cards = _player.Cards;
        Pass(days: 1);

        var deck = Assert.Single(_player.Decks);
        Assert.Empty(DeckRules.Broken(_world, _player, deck.CardIds, _world.Running.Number, GameMode.Competitive));
        Assert.Same(cards, _player.Cards);
        Assert.Equal((4, Leagues.MaximumEnergy), (_player.Competition.League, _player.Competition.Energy));
    }

    /// <summary>
    /// Challenges and the opening of the cup count differently: a cup match fills challenges but
    /// not MatchesPlayed, and a friendly of the season before does the reverse. Conceded, training
    /// and academy matches count for neither.
    /// </summary>
    [Theory]
    [InlineData(GameMode.Friendly, 0, false, 1, 1)]
    [InlineData(GameMode.Competitive, 0, false, 1, 0)]
    [InlineData(GameMode.Friendly, 1, false, 0, 1)]
    [InlineData(GameMode.Friendly, 0, true, 0, 0)]
    [InlineData(GameMode.Training, 0, false, 0, 0)]
    [InlineData(GameMode.Academy, 0, false, 0, 0)]
    public async Task Only_real_matches_count(GameMode mode, int seasonsAgo, bool conceded, int forChallenge, int forCup)
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        await backend.Change(client, player => player with
        {
            Challenges = player.Challenges with { Open = [new("matches", "regular", 0, null), new("goals", "goal-machine", 0, null)] },
        });
        var services = backend.Running.Services;
        var player = (await services.GetRequiredService<PlayerStore>().Find(client.Id))!;

        await services.GetRequiredService<MatchResults>().Report(
            player, new("match", mode, MatchOutcome.Lost)
            {
                Season = _world.Running.Number - seasonsAgo, Conceded = conceded, Feats = new Dictionary<Feat, int> { [Feat.GoalScored] = 1 },
            });

        Assert.Equal([forChallenge, forChallenge], player.State!.Challenges.Open.Take(2).Select(open => open.Value));
        Assert.Equal(forCup, player.State.MatchesPlayed);
    }

    /// <summary>
    /// The win enters the present record in both rows. Energy is taken from the week of BegunAt, so
    /// a match begun seven days ago leaves this week's energy full.
    /// </summary>
    [Theory]
    [InlineData(0, Leagues.MaximumEnergy - 1)]
    [InlineData(7, Leagues.MaximumEnergy)]
    public async Task A_cup_match_counts_when_it_ends_and_costs_the_week_in_which_it_began(int daysAgo, int energy)
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var services = backend.Running.Services;
        var player = (await services.GetRequiredService<PlayerStore>().Find(client.Id))!;
        await services.GetRequiredService<MatchResults>().Report(player, new("match", GameMode.Competitive, MatchOutcome.Won)
        {
            BegunAt = backend.Time.GetUtcNow().AddDays(-daysAgo),
        });
        Assert.Equal((1, energy), (player.State!.Competition.Record.Wins, player.State.Competition.Energy));
    }

    /// <summary>
    /// The match belongs to the season before, having begun five minutes before the running one,
    /// and still fills the challenge that is open now.
    /// </summary>
    [Fact]
    public async Task A_match_that_outlasts_its_season_still_fills_its_challenges()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        await backend.Change(client, player =>
            player with { Challenges = player.Challenges with { Open = [new("only", "regular", 0, null)] } });
        var services = backend.Running.Services;
        var player = (await services.GetRequiredService<PlayerStore>().Find(client.Id))!;
        var season = _world.Running;
        await services.GetRequiredService<MatchResults>().Report(player, new("match", GameMode.Friendly, MatchOutcome.Lost)
        {
            Season = season.Number - 1, BegunAt = season.StartsAt.AddMinutes(-5),
        });
        Assert.Equal(1, player.State!.Challenges.Open[0].Value);
    }

    /// <summary>
    /// A currency that the wallet lacks counts as 0.
    /// </summary>
    int Gold => _player.Wallet.GetValueOrDefault(Currencies.Gold);

    /// <summary>
    /// Sets the result without playing matches and leaves the WeekId as it is, so it applies to the
    /// week that _player is in.
    /// </summary>
    void Stand(int league, CupRecord record) =>
        _player = _player with { Competition = _player.Competition with { League = league, Record = record } };

    /// <summary>
    /// AdjustTime can also set the clock back, which SetUtcNow refuses. Advance runs once per jump,
    /// so a long one must settle everything it crosses in a single call.
    /// </summary>
    void Pass(int days)
    {
        _time.AdjustTime(_time.GetUtcNow().AddDays(days));
        _player = _settlement.Advance(_player);
    }

    IEnumerable<WatchResponse> Shown() => _player.Commands.Select(command => WatchResponse.Parser.ParseFrom(command.Message));

    /// <summary>
    /// Other payloads give null for this property, and OfType drops them.
    /// </summary>
    IEnumerable<CompetitionWeekEnded> EndedWeeks() =>
        Shown().Select(command => command.CompetitionWeekEnded).OfType<CompetitionWeekEnded>();
}
