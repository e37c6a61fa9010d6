/*
 * Plays the first week of 400 simulated newcomers and reports how often they win and how many lose
 * four matches in a row. Live is one such week: before each match it sets the clock, collects
 * rewards, improves the deck and plays, and then applies the result to the player, who goes on
 * into the next match. The lives run in parallel and share World, while each has its own calendar,
 * progress and rewards. Dice are seeded from the life's number, so a life does not depend on the
 * order in which the threads run.
 */
using Fieldmark.Backend;
using Fieldmark.Backend.Match;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;

namespace Fieldmark.Bench;

/// <summary>
/// How often somebody sensible wins in his first week, by the real rules and with the real rewards: all his gold goes into packs, and what
/// they hold into his deck.
/// </summary>
static class FirstWeekBench
{
    const int Lives = 400;
    const int Days = 7;
    const int MatchesADay = 3;
    const int ManyDefeats = 4;

    /// <summary>As a season pass begins, so that it runs through the whole week.</summary>
    static readonly DateTimeOffset Start = EventPeriod.At(JumpingClock.Midweek).StartsAt;

    static readonly GameWorld World = new(new Calendar(Start));

    [Benchmark("first-week", "first-friendly", "first-week-defeats")]
    static void Run()
    {
        // Live is lazy, so the inner ToList makes the matches be played on the parallel threads.
        // The order of the weeks may vary, which averages and counts do not mind.
        var weeks = Enumerable.Range(0, Lives).AsParallel().Select(seed => Live(seed).ToList()).ToList();
        Measure.Report("first-friendly", 100 * weeks.Average(week => IsWon(week[0])), "% won");
        Measure.Report("first-week", 100 * weeks.Average(week => week.Average(IsWon)), "% won");
        Measure.Report("first-week-defeats", 100.0 * weeks.Count(HasManyDefeats) / Lives, $"% lost {ManyDefeats} in a row");
    }

    static double IsWon(MatchOutcome outcome) => outcome == MatchOutcome.Won ? 1 : 0;

    /// <summary>
    /// The 21 matches of a week have 18 possible starts for a run of four, 0 to 17. Any other
    /// outcome than a defeat breaks the run.
    /// </summary>
    static bool HasManyDefeats(List<MatchOutcome> week) => Enumerable.Range(0, week.Count - ManyDefeats + 1)
        .Any(first => week.Slice(first, ManyDefeats).TrueForAll(outcome => outcome == MatchOutcome.Lost));

    static IEnumerable<MatchOutcome> Live(int seed)
    {
        var time = new Calendar(Start);
        // The time is read at each roll, so the same topic gives other dice once the calendar has
        // moved.
        var options = new LocalBackendOptions { Folder = "", Time = time, Dice = topic => new($"{seed} {time.Now} {topic}") };
        var (progress, clock) = (new Progress(time), new PlayerClock(time));
        var rewards = new Rewards(World, progress, options);
        // Nobody's state is saved.
        var results = new MatchResults(null!, World, progress, clock);

        var player = clock.Advance(new PlayerState { Id = $"newcomer {seed}", CreatedAt = Start }.WithStarterDeck(World));
        player = rewards.Award(player.Earn(Currencies.Gold, Economy.StartingGold), [Goods.Of(Packs.Starter)]);
        // As much experience as one won match for each stage of the academy.
        player = Progress.GainXp(player, Academy.Stages.Count * SeasonPass.XpFor(MatchOutcome.Won));
        // A list of its own: Improve changes this one, and the decks stored in the player stay as
        // they are.
        var deck = player.Decks[0].CardIds.Select(id => World.Cards[id]).ToList();
        for (var match = 0; match < Days * MatchesADay; match++)
        {
            // The integer division gives the day: match 7 falls on day 2, 70 minutes after the
            // hour of Start.
            time.Now = Start.AddDays(match / MatchesADay).AddMinutes(10 * match);
            // The clock has to advance the player first, since Collect reads his pass and his free
            // pack for the new time, and Improve needs the cards that Collect brings.
            player = Collect(clock.Advance(player), rewards, time.Now);
            Improve(deck, player);

            var end = Play(deck, player, new Dice($"{seed} {match}"));
            var result = MatchReport.For(new($"{match}", end.Setup, [new(player.Id, null), new(null, null)]), end, 0);
            player = results.Apply(player, result);
            yield return result.Outcome;
        }
    }

    /// <summary>Takes what he can have for nothing, and buys packs.</summary>
    static PlayerState Collect(PlayerState player, Rewards rewards, DateTimeOffset now)
    {
        // The next free pack counts from now and not from when this one was due, so a call gives
        // one at most.
        if (player.FreePackFrom <= now)
            player = rewards.Award(player with { FreePackFrom = now + Economy.FreePackEvery }, [Goods.Of(Packs.Free)]);
        // A level is marked as paid in the same step as its reward is given, which keeps it from
        // being paid again. The conditions read the updated player, so a change made by one reward
        // counts for the levels after it.
        foreach (var (xp, reward, _) in World.PassOf(new(player.Pass.Period)).Levels)
            if (xp <= player.Pass.Xp && !player.Pass.Paid.ContainsKey(reward.Id))
                player = rewards.Award(player with { Pass = player.Pass with { Paid = player.Pass.Paid.Add(reward.Id, 1) } }, reward.Goods);
        var pack = Store.Find("season-pack", now)!;
        // Buys until the money no longer suffices: with 250 in hand, a price of 100 would mean two
        // packs.
        while (player.Wallet[pack.Currency] >= pack.Price)
            player = rewards.Award(player.Pay(pack.Currency, pack.Price), pack.Goods);
        return player;
    }

    /// <summary>Each new card replaces the worst one of its position and cost, if it is better.</summary>
    static void Improve(List<Card> deck, PlayerState player)
    {
        foreach (var card in player.Cards.Select(owned => World.Cards[owned.CardId]).Distinct())
        {
            if (!card.IsPlayable || card.Season != World.Running.Number || deck.Contains(card))
                continue;
            // Only a card of equal position and cost may make room, so the deck keeps its size and
            // its mixture. If there is none, worst is null and the new card is left out.
            var worst = deck.Where(other => other.Position == card.Position && other.Cost == card.Cost).MinBy(Worth);
            // At equal worth the old card stays: 12 replaces 11, but not 12.
            if (worst is not null && Worth(worst) < Worth(card))
                deck[deck.IndexOf(worst)] = card;
        }

        static int Worth(Card card) => card.Attack + card.Defence + card.Skill;
    }

    static MatchState Play(List<Card> deck, PlayerState player, Dice dice)
    {
        var level = ComputerLevel.Of(GameMode.Friendly, player.Competition.League, player.FriendlyForm);
        var computer = new TeamSetup("Computer", new("", "", "", ""), null, level.DeckAgainst(deck, World.Running.Cards, dice), level.Foresight);
        // Copied from the computer's team, so that the two differ only in name, cards and computer
        // player.
        var own = computer with { Name = "Newcomer", Cards = [.. deck], Computer = null };
        var match = MatchRules.KickOff(MatchRules.Begin(new(GameMode.Friendly, [own, computer], dice.State)).State, 0).State;
        // Rehearse changes the match in place, which is how the loop comes to see a result. Team 0
        // is the newcomer, and the other team's moves come from MatchBalanceBench.
        while (match.Result is null)
            MatchRules.Rehearse(match, match.Request!.Team == 0 ? BenchPlayers.Newcomer(match) : MatchBalanceBench.Choose(match));
        return match;
    }

    /// <summary>
    /// A clock that stands still until Now is set, so that a week passes without waiting.
    /// </summary>
    sealed class Calendar(DateTimeOffset now) : TimeProvider
    {
        public DateTimeOffset Now { get; set; } = now;

        public override DateTimeOffset GetUtcNow() => Now;
    }
}
