/*
 * Searches for a match varied enough for the test scenes and writes it to disk. For each seed,
 * `Setup` builds two teams and `Play` lets the computer play both sides, handing back the
 * documents only if the result is varied and the first team wins. The recorder turns the documents
 * into batches of changes, looks in them for every wanted word, and writes the first match that
 * has them all together with its cards.
 */
using Fieldmark.Backend.Match;
using Fieldmark.Backend.World;
using Fieldmark.Game.Match.Recorded;
using Google.Protobuf;
using Xunit;
using GameMode = Fieldmark.Backend.Modes.GameMode;

namespace Fieldmark.Game.Tests.Match;

/// <summary>Writes the match that the test scenes show. Run it again when the match document has changed.</summary>
public class MatchRecorder
{
    /// <summary>What has to be seen in the documents of a match that is to show everything.</summary>
    static readonly string[] Wanted =
        ["discardCard", "pickActiveCards", "pickCardsFromSelection", "\"abilityId\": \"shotblocker\"", "attackSkipped", "halftime"];

    /// <summary>
    /// Runs only when asked for by name, because it overwrites the recorded files.
    /// </summary>
    [Fact(Explicit = true)]
    public void Record_a_match_in_which_everything_happens()
    {
        for (ulong seed = 1; seed < 20_000; seed++)
        {
            var setup = Setup(seed);
            if (Play(setup) is not { } documents)
                continue;
            // The first document is compared with null and so goes out whole; each later one holds
            // only what changed since the one before.
            var batches = documents.Select((document, i) => DocumentChanges.Between(i == 0 ? null : documents[i - 1], document, i))
                .Select(batch => JsonFormatter.Default.Format(batch)).ToList();
            // The words are sought in the formatted JSON, so their quotes and spaces must match
            // what the formatter writes.
            if (!Wanted.All(word => batches.Any(batch => batch.Contains(word, StringComparison.Ordinal))))
                continue;
            // One batch to a line, in the order of the match.
            File.WriteAllLines(RecordedMatch.BatchesFile, batches);
            using var cards = File.Create(RecordedMatch.CardsFile);
            CardDataFile.Write(cards, setup.Teams.SelectMany(team => team.Cards));
            return;
        }
        Assert.Fail("No match shows everything.");
    }

    /// <summary>
    /// Generated once and shared by all seeds; each setup shuffles its own copy.
    /// </summary>
    static readonly Lazy<Card[]> Season = new(() => [.. CardGenerator.Generate(3).Where(card => card.IsPlayable)]);

    static MatchSetup Setup(ulong seed)
    {
        // The same dice shuffle the cards and build the opponent's deck, so the order of these
        // calls decides what a seed gives.
        var dice = new Dice(seed);
        List<Card> cards = [.. Season.Value];
        dice.Shuffle(cards);
        var outfield = cards.Where(card => !card.IsGoalkeeper).ToList();
        // Two prints of a footballer, so that one can boost the other.
        var twins = outfield.GroupBy(card => (card.FirstName, card.SecondName)).Where(prints => prints.Count() > 1)
            .Take(4).SelectMany(prints => prints.Take(2));
        // One goalkeeper, then up to four pairs of twins, then other outfield players. `Union`
        // drops repeats, so no twin is taken twice.
        List<Card> deck = [cards.First(card => card.IsGoalkeeper), .. twins.Union(outfield).Take(MatchRules.DeckSize - 1)];
        // Chosen from what the deck left over, so no card is in both teams.
        var others = ComputerDeck.Against(deck, [.. cards.Except(deck)], dice);
        return new MatchSetup(GameMode.Friendly, [Team("Mirela_K", deck, 0), Team("Osric_77", others, 1)], seed);

        static TeamSetup Team(string name, IReadOnlyList<Card> deck, int look) => new(name,
            new(Worn(CosmeticKind.Avatar, look), Worn(CosmeticKind.Banner, look),
                Worn(CosmeticKind.Ball, 0), Worn(CosmeticKind.CardBack, look)),
            null, deck, null);

        // `look` counts from 0 among the cosmetics of a kind; a kind with too few of them throws.
        static string Worn(CosmeticKind kind, int look) => Cosmetics.Of(kind).ElementAt(look).Id;
    }

    /// <summary>The documents of a match that the first team wins, with boost, move, and goals and strikes for both; or none.</summary>
    static List<DocumentObject>? Play(MatchSetup setup)
    {
        var change = MatchRules.Begin(setup);
        List<DocumentObject> documents = [.. change.Documents];
        HashSet<Type> actions = [];
        change = MatchRules.KickOff(change.State, 0);
        while (true)
        {
            // Added before the request is checked, or the documents of the final change would be
            // lost.
            documents.AddRange(change.Documents);
            // No open request means that the match is over.
            if (change.State.Request is not { } request)
                break;
            var action = ComputerPlayer.PlayByHabit(change.State);
            actions.Add(action.GetType());
            change = MatchRules.Act(change.State, request.Team, request.Id, action, 0);
        }
        var teams = change.State.Teams;
        // Both teams need a goal and a strike, while one boost and one move by either side are
        // enough.
        var isVaried = teams.All(team => team.Goals > 0 && team.Strikes > 0)
            && actions.IsSupersetOf([typeof(BoostSkill), typeof(MoveCard)]);
        return isVaried && teams[0].Goals > teams[1].Goals ? documents : null;
    }
}
