/*
 * Has the computer play both sides of seeded matches under the full rules. Setup deals two decks
 * from a seed, and Play carries the match from change to change until there is a result, checking
 * each document and each verdict. Run times this on one thread, while Worth plays in parallel to
 * compare decks with and without a certain kind of card. Dice belong to one seed each, so matches
 * do not influence one another.
 */
using System.Diagnostics;
using Fieldmark.Backend.Match;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;

namespace Fieldmark.Bench;

/// <summary>Lets the computer play itself and checks every batch on the way: how fast the rules are, and how good the cards.</summary>
static class MatchBench
{
    const int Count = 10_000;
    static readonly MatchCustomisation Plain = new("", "", "", "");

    /// <summary>Several seasons, so that a few odd cards of one do not decide the figures.</summary>
    static readonly IReadOnlyList<Card>[] Seasons = [.. Enumerable.Range(1, 16).Select(CardGenerator.Generate)];

    [Benchmark("matches", "match-strikes")]
    static void Run()
    {
        var start = Stopwatch.GetTimestamp();
        // ToList plays all matches before the clock is read. The time includes dealing the decks
        // and checking the documents.
        var ends = Enumerable.Range(0, Count).Select(seed => Play(Setup(seed))).ToList();
        Measure.Report("matches", Count / Stopwatch.GetElapsedTime(start).TotalSeconds, "matches/s");
        Measure.Report("match-strikes", ends.Average(end => end.Teams.Sum(side => side.Strikes)), "strikes");
    }

    /// <summary>No ability and no tier may win by itself. Standard error tells the figure of each.</summary>
    [Benchmark("match-best-ability", "match-best-tier")]
    static void RunBalance()
    {
        Measure.Report(
            "match-best-ability", Enum.GetValues<CardAbilityKind>().Max(kind => Worth(kind.ToString(), card => card.Has(kind))), "% won");
        // Tiers from Collector upwards are left out.
        Measure.Report("match-best-tier", Enum.GetValues<CardTier>().Where(tier => tier < CardTier.Collector)
            .Max(tier => Worth(tier.ToString(), card => card.Tier == tier)), "% won");
    }

    /// <summary>How often a deck with six cards of a kind beats one without any that costs the same.</summary>
    static double Worth(string name, Func<Card, bool> isOfKind)
    {
        var ends = Enumerable.Range(0, 2000).AsParallel().Select(seed =>
        {
            var dice = new Dice((ulong)seed);
            var season = Seasons[seed % Seasons.Length];
            var special = season.Where(card => card.IsPlayable && isOfKind(card)).ToList();
            dice.Shuffle(special);
            // A goalkeeper of the kind comes on top of the six. Deck fills up from the whole
            // season, so more cards of the kind can slip in; the opponent's pool has none.
            var deck = Deck(season, dice, special.Find(card => card.IsGoalkeeper), special.Where(card => !card.IsGoalkeeper).Take(6));
            // Drawn matches are dropped, so the share is of decided ones: 900 wins in 2000 matches
            // with 300 draws are 900 / 1700 = 52.9 %.
            return Play(Setup(deck, ComputerDeck.Against(deck, [.. season.Where(card => !isOfKind(card))], dice), seed));
        }).Where(end => end.Result!.WinningTeam >= 0).ToList();
        var share = Share(ends, end => end.Result!.WinningTeam == 0);
        Console.Error.WriteLine($"{name}: {share:0.0} %");
        return share;
    }

    /// <summary>Two sides with decks of equal cost.</summary>
    public static MatchSetup Setup(int seed)
    {
        var dice = new Dice((ulong)seed);
        var season = Seasons[seed % Seasons.Length];
        // The first deck must be dealt before its opponent, which is chosen against it and goes on
        // with the same dice. Seed 18 plays in the season at index 2 of 16.
        var deck = Deck(season, dice, null, []);
        return Setup(deck, ComputerDeck.Against(deck, season, dice), seed);
    }

    public static MatchSetup Setup(IReadOnlyList<Card> deck, IReadOnlyList<Card> other, int seed) => new(GameMode.Friendly,
        [new("Home", Plain, null, deck, 100), new("Away", Plain, null, other, 100)], (ulong)seed);

    /// <summary>
    /// Wanted cards come first, so fillers never push them out, and Except keeps them from
    /// appearing twice. They must hold no goalkeeper, and without one given the season needs a
    /// playable one.
    /// </summary>
    static List<Card> Deck(IReadOnlyList<Card> season, Dice dice, Card? goalkeeper, IEnumerable<Card> wanted)
    {
        var cards = season.Where(card => card.IsPlayable).Except(wanted).ToList();
        dice.Shuffle(cards);
        return
        [
            goalkeeper ?? cards.First(card => card.IsGoalkeeper),
            .. wanted.Concat(cards.Where(card => !card.IsGoalkeeper)).Take(MatchRules.DeckSize - 1),
        ];
    }

    static MatchState Play(MatchSetup setup)
    {
        // The document as a client would hold it after the batches so far, null before the first.
        DocumentObject? shown = null;
        var version = 0;
        for (var change = MatchRules.Begin(setup); ;)
        {
            foreach (var document in change.Documents)
            {
                // Applying the batch to the previous document must give exactly the new one, or a
                // client would drift away from the server.
                var batch = DocumentChanges.Between(shown, document, version++);
                if (!DocumentObject.AreEqual(DocumentChanges.Apply(shown, batch), document))
                    throw new InvalidOperationException(
                        $"Batch {batch.Version} of match {setup.Seed} does not lead to the server's document.");
                shown = document;
            }
            var state = change.State;
            // Looked at after the documents, so the last ones are checked too.
            if (state.Result is not null)
                return state;
            // Without a result and without a request, the match waits for a kick-off.
            change = state.Request is { } request
                ? MatchRules.Act(state, request.Team, request.Id, ComputerPlayer.PlayByHabit(state), 0)
                : MatchRules.KickOff(state, 0);
            if (change.Verdict != Verdict.Accepted)
                throw new InvalidOperationException($"The computer did something illegal in match {setup.Seed}: {change.Verdict}.");
        }
    }

    static double Share(List<MatchState> ends, Func<MatchState, bool> isOne) => 100.0 * ends.Count(isOne) / ends.Count;
}
