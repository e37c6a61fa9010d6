/*
 * Plays many seeded matches between two ways of choosing moves and turns their ends into
 * percentages. Each benchmark supplies a setup for each seed and a chooser for each side; the Play
 * overloads run the matches in parallel, and the innermost one plays a single match and returns an
 * End. Side 0 is the one whose wins are measured, against side 1. Decks and dice come from the
 * seed alone, so that matches share nothing that changes. Only the timing of the best computer's
 * moves runs one match after another.
 */
using System.Diagnostics;
using Fieldmark.Backend.Match;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;

namespace Fieldmark.Bench;

/// <summary>How good the matches are, and how good the computer is that most of them are played against.</summary>
static class MatchBalanceBench
{
    const int Matches = 10_000;
    /// <summary>
    /// One match among 300 weighs a third of a point, among 10,000 a hundredth.
    /// </summary>
    const int ThoughtfulMatches = 300;

    static readonly GameWorld World = new(TimeProvider.System);

    /// <summary>What a simulation finds out must not depend on how fast the machine is.</summary>
    static readonly TimeSpan NoHurry = TimeSpan.FromHours(1);

    [Benchmark(
        "match-balance", "match-goals", "match-turns", "match-draws", "first-side-ahead", "comebacks", "weak-beats-random", "weak-absurd",
        "best-beats-strong", "best-move")]
    static void Run()
    {
        // Both sides choose alike, so these figures speak of rules and decks, not of skill.
        var ends = Play(Matches, ComputerPlayer.PlayByHabit, ComputerPlayer.PlayByHabit);
        Measure.Report("match-goals", ends.Average(end => end.Match.Teams.Sum(side => side.Goals)), "goals");
        Measure.Report("match-turns", ends.Average(end => end.Match.Turn), "turns");
        Measure.Report("match-draws", Share(ends, end => end.Winner < 0), "%");
        // Draws fall out of the difference: 48 % won by the side with the first ball and 42 % by
        // the other give 6 points.
        Measure.Report(
            "first-side-ahead", Share(ends, end => end.Winner == end.First) - Share(ends, end => end.Winner == 1 - end.First), "points");
        // The share is taken of the matches with a two-goal gap, not of all; -1 marks those
        // without one.
        var behind = ends.Where(end => end.WasTwoBehind >= 0).ToList();
        Measure.Report("comebacks", Share(behind, end => end.Winner == end.WasTwoBehind), "% of those two goals behind");

        ends = Play(Matches, ComputerPlayer.PlayLikeBeginner, BenchPlayers.Dicer);
        Measure.Report("weak-beats-random", Share(ends, end => end.Winner == 0), "%");
        // A sum over all the matches, not a share.
        Measure.Report("weak-absurd", ends.Sum(end => end.Absurd), "turns");
        ends = Play(ThoughtfulMatches, match => LookAhead.Choose(match, NoHurry), ComputerPlayer.PlayByHabit);
        Measure.Report("best-beats-strong", Share(ends, end => end.Winner == 0), "%");

        // These matches run in sequence, because parallel ones would disturb the times and the
        // list takes no concurrent additions. Only the moves of side 0 are timed, with the limit
        // Patience instead of NoHurry.
        var times = new List<double>();
        for (var seed = 0; seed < 30; seed++)
            Play(MatchBench.Setup(seed), match =>
            {
                var start = Stopwatch.GetTimestamp();
                var move = LookAhead.Choose(match, LookAhead.Patience);
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                return move;
            }, ComputerPlayer.PlayByHabit);
        // The 99th percentile: of 450 sorted times it takes index 445.
        Measure.Report("best-move", times.Order().ElementAt(times.Count * 99 / 100), "ms");
    }

    /// <summary>The way up from the training to the first league. Standard error tells the figures of each step.</summary>
    [Benchmark("climb-newcomer-friendlies", "climb-newcomer-league", "climb-smallest-step", "climb-largest-step")]
    static void RunClimb()
    {
        Measure.Report("climb-newcomer-friendlies", Newcomer(ComputerLevel.Climb[1]), "% won");
        Measure.Report("climb-newcomer-league", Newcomer(ComputerLevel.Climb[2]), "% won");
        // Pairs each level with the one above it, so n levels give n - 1 steps. ToList plays the
        // matches once, although both Min and Max read the result.
        var steps = ComputerLevel.Climb.Zip(ComputerLevel.Climb.Skip(1), (lower, higher) =>
        {
            // With fewer, chance alone moves a step by five points.
            var ends = Play(4 * ThoughtfulMatches, seed =>
            {
                // Both levels build their decks against the same starter deck, so a pair differs
                // only in level.
                var (season, starter) = StarterDeck(seed);
                return Setup(seed, Deck(higher), Deck(lower));

                (IReadOnlyList<Card>, int) Deck(ComputerLevel level) =>
                    (level.DeckAgainst(starter, season, new($"{level} {seed}")), level.Foresight);
            }, Choose, Choose);
            // Wins minus losses of the higher level: 45 % against 35 % are 10 points. A negative
            // step means that the higher level loses more often.
            var step = Share(ends, end => end.Winner == 0) - Share(ends, end => end.Winner == 1);
            Console.Error.WriteLine($"{higher} is {step:0} points ahead of {lower}");
            return step;
        }).ToList();
        Measure.Report("climb-smallest-step", steps.Min(), "points");
        Measure.Report("climb-largest-step", steps.Max(), "points");
    }

    /// <summary>
    /// Whoever brings nothing but defenders must not be better off for it than with any other deck. He plays as well as the best computer.
    /// </summary>
    [Benchmark("defenders-drawn", "defenders-won", "any-deck-won")]
    static void RunDefenders()
    {
        // The second deck, of any cards, is the yardstick. Both runs use the same seeds.
        var defenders = Against(card => card.Position == CardPosition.Defender);
        Measure.Report("defenders-drawn", Share(defenders, end => end.Winner < 0), "%");
        Measure.Report("defenders-won", Share(defenders, end => end.Winner == 0), "%");
        Measure.Report("any-deck-won", Share(Against(_ => true), end => end.Winner == 0), "%");

        static List<End> Against(Func<Card, bool> isWanted) => Play(ThoughtfulMatches, seed =>
        {
            // Dice made from the seed shuffle before the filter applies, so for a given seed both
            // runs see the same card order and pick the same goalkeeper.
            var dice = new Dice($"defenders {seed}");
            var season = World.Seasons[seed % World.Seasons.Count].Cards;
            var cards = season.Where(card => card.IsPlayable).ToList();
            dice.Shuffle(cards);
            // Evaluated only when the deck is put together below. One place is left for the
            // goalkeeper.
            var outfield = cards.Where(card => !card.IsGoalkeeper && isWanted(card)).Take(MatchRules.DeckSize - 1);
            List<Card> deck = [cards.First(card => card.IsGoalkeeper), .. outfield];
            var best = ComputerLevel.Climb[^1];
            return Setup(seed, (deck, best.Foresight), (best.DeckAgainst(deck, season, dice), best.Foresight));
        }, Choose, Choose);
    }

    /// <summary>How often somebody wins who plays sensibly with the cards that he began with.</summary>
    static double Newcomer(ComputerLevel level) => Share(Play(4 * ThoughtfulMatches, seed =>
    {
        var (season, starter) = StarterDeck(seed);
        // The newcomer plays side 0 with a foresight of 0. A draw does not count as won.
        return Setup(seed, (starter, 0), (level.DeckAgainst(starter, season, new($"opponent {seed}")), level.Foresight));
    }, BenchPlayers.Newcomer, Choose), end => end.Winner == 0);

    public static MatchAction Choose(MatchState match) => ComputerPlayer.Choose(match, NoHurry);

    static (IReadOnlyList<Card> Season, IReadOnlyList<Card> Deck) StarterDeck(int seed)
    {
        // Seeds go round the seasons: with three of them, seed 7 takes index 1.
        var season = World.Seasons[seed % World.Seasons.Count];
        return (season.Cards, Starter.Cards(season, $"player {seed}"));
    }

    static MatchSetup Setup(int seed, (IReadOnlyList<Card> Deck, int Foresight) home, (IReadOnlyList<Card> Deck, int Foresight) away)
    {
        return new(GameMode.Friendly, [Team(home), Team(away)], (ulong)seed);

        static TeamSetup Team((IReadOnlyList<Card> Deck, int Foresight) side) =>
            new("Player", new("", "", "", ""), null, side.Deck, side.Foresight);
    }

    static List<End> Play(int count, Func<MatchState, MatchAction> home, Func<MatchState, MatchAction> away) =>
        Play(count, MatchBench.Setup, home, away);

    /// <summary>
    /// The parallel query promises no order, so callers may only count and average the ends.
    /// Choosers are called from several threads at once and must not share changing state.
    /// </summary>
    static List<End> Play(
        int count, Func<int, MatchSetup> setup, Func<MatchState, MatchAction> home, Func<MatchState, MatchAction> away) =>
        [.. Enumerable.Range(0, count).AsParallel().Select(seed => Play(setup(seed), home, away))];

    static End Play(MatchSetup setup, Func<MatchState, MatchAction> home, Func<MatchState, MatchAction> away)
    {
        // Begins and kicks off at once, so the loop finds a request waiting. The side with the
        // ball now is kept as First.
        var match = MatchRules.KickOff(MatchRules.Begin(setup).State, 0).State;
        var (first, behind, absurd, couldFill) = (match.Ball.Team, -1, 0, false);
        for (Phase? phase = null; match.Result is null;)
        {
            var team = match.Request!.Team;
            var move = team == 0 ? home(match) : away(match);
            // Only side 0 is watched for absurd turns, and only when it may move outside a fast
            // phase. This has to come before Rehearse, which changes the match.
            if (team == 0 && match.Request.Moves is { } moves && !match.Phase!.Fast)
            {
                // Decided at the phase's first request and kept until the phase changes, since
                // moves made meanwhile can use up the chance. Yielding is absurd if the ball could
                // have been reached then and is still forgotten now.
                couldFill = match.Phase != phase ? CanFill(match, moves) : couldFill;
                phase = match.Phase;
                if (move is Yield && couldFill && IsBallForgotten(match, team))
                    absurd++;
            }
            // Changes the match in place; the loop ends only because this leads to a result.
            MatchRules.Rehearse(match, move);
            if (Math.Abs(match.Teams[0].Goals - match.Teams[1].Goals) == 2)
                behind = match.Teams[0].Goals < match.Teams[1].Goals ? 0 : 1;
        }
        return new(match, first, behind, absurd);
    }

    /// <summary>Nobody stands on the ball's slot, or before it, or watches it from the next column.</summary>
    static bool IsBallForgotten(MatchState match, int team)
    {
        var side = match.Teams[team];
        // With the ball on its own side, a negative Carrier settles it. Otherwise the ball's
        // column must be empty and no card nearby may have ZonalMarking; negative entries in Slots
        // are empty places.
        return match.Ball.Team == team
            ? match.Carrier < 0
            : side.SlotIn(Pitch.Column(match.Ball.Slot)) < 0 && !side.Slots.Any(card => card >= 0
                && Pitch.IsNear(side.SlotOf(card), match.Ball.Slot) && match.Card(team, card).Has(CardAbilityKind.ZonalMarking));
    }

    static bool CanFill(MatchState match, Moves moves)
    {
        // Slots are bits: an own ball on slot 5 gives the mask 1 << 5 = 32, an opposing ball the
        // bits of its whole column. One shared bit with any place or step is enough, and an own
        // ball can also be passed to a receiver.
        var slots = match.Ball.Team == match.Request!.Team ? 1 << match.Ball.Slot : Pitch.SlotsOf(Pitch.Column(match.Ball.Slot));
        return moves.Places.Concat(moves.Steps).Any(places => (places & slots) != 0)
            || match.Ball.Team == match.Request.Team && moves.Receivers != 0;
    }

    /// <summary>
    /// The 100.0 keeps the division from being cut to whole numbers.
    /// </summary>
    static double Share(List<End> ends, Func<End, bool> isOne) => 100.0 * ends.Count(isOne) / ends.Count;

    sealed record End(MatchState Match, int First, int WasTwoBehind, int Absurd)
    {
        /// <summary>
        /// Negative after a draw. Play makes an End only once there is a result.
        /// </summary>
        public int Winner => Match.Result!.WinningTeam;
    }
}
