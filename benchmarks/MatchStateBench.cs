/*
 * Times the client's way from the bytes of a server batch to a GameModel. Batches uses the
 * backend's own rules to make a ring of match documents and serialises the differences between
 * neighbours, all before the clock runs. Run then feeds them to a DeltaStore, whose subscriber
 * builds the model. The batches have to be applied in order, because each one only describes the
 * change from the document before it.
 */
using System.Diagnostics;
using Fieldmark.Backend.Match;
using Fieldmark.Backend.World;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Engine;
using Games.Corvane.Stonegate.V2;
using Google.Protobuf;
using CardData = Fieldmark.Client.PlayerState.CardData;

namespace Fieldmark.Bench;

/// <summary>
/// How long the client takes from a batch of the match server to what the player may do, with every slot of the pitch taken.
/// </summary>
static class MatchStateBench
{
    [Benchmark("match-state", "match-state-slow")]
    static void Run()
    {
        var batches = Batches();
        var store = new DeltaStore<GameState>(new SwitchableLogger(null));
        var local = new LocalDataState(10, new Dictionary<string, CardData?>());
        GameState? last = null;
        GameModel? model = null;
        // The model takes the previous state too, so last is replaced only after the model is
        // built. A state without teams makes no model.
        store.Subscribe(state =>
        {
            if (state.Teams.Length > 0)
                model = new GameModel(
                    state, last, state.InputRequired?.TeamIndex ?? 0, 1, "bench", new InputState(), local, Client.Core.GameMode.Friendly);
            last = state;
        });

        var version = 0;
        Apply(batches[0]);
        const int count = 2000;
        var times = new List<double>();
        for (var i = 0; i < 2 * count; i++)
        {
            // Batch 0 is the whole document and is never repeated. With five batches the index
            // runs 1, 2, 3, 4 and then 1 again.
            var batch = batches[1 + i % (batches.Count - 1)];
            var start = Stopwatch.GetTimestamp();
            Apply(batch);
            // The first 2000 rounds only warm up the code and aren't counted.
            if (i >= count)
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        // Without a card that can move, the figures would leave out the work they are meant to
        // cover.
        if (!model!.Teams.SelectMany(team => team.Cards).Any(card => card.CanMove))
            throw new InvalidOperationException("Nobody may move.");
        Measure.Report("match-state", Measure.Median(times), "ms");
        // The one in a hundred that takes longest.
        Measure.Report("match-state-slow", times.Order().ElementAt(count * 99 / 100), "ms");

        // Parsing belongs to the measured time. The version keeps rising when the ring of batches
        // starts again.
        void Apply(byte[] batch) =>
            store.ApplyDelta(version++, StateChanged.Parser.ParseFrom(batch).Deltas.Select(Client.MatchState.Session.Delta.From));
    }

    /// <summary>A whole document, and then moves to and fro, as the server sends them.</summary>
    static List<byte[]> Batches()
    {
        // False sorts before true, so goalkeepers come first and aren't cut off by Take.
        var deck = CardGenerator.Generate(2).Where(card => card.IsPlayable).OrderBy(card => !card.IsGoalkeeper).Take(MatchRules.DeckSize)
            .ToList();
        var team = new TeamSetup("Bench", new("avatar", "banner", "ball", "back"), null, deck, null);
        var match = MatchRules.KickOff(MatchRules.Begin(new(Fieldmark.Backend.Modes.GameMode.Friendly, [team, team], 1)).State, 0).State;
        foreach (var side in match.Teams)
        {
            // Cards 1 up to the number of slots go onto the pitch, and then leave hand and deck so
            // that none is in two places.
            for (var slot = 0; slot < Pitch.Slots; slot++)
                side.Slots[slot] = 1 + slot;
            side.Hand.RemoveAll(card => card <= Pitch.Slots);
            side.Deck.RemoveAll(card => card <= Pitch.Slots);
        }
        // The slots were filled without the rules, so an action is played to get a request with
        // the moves for this pitch.
        match = Act(match, new Yield()).State;
        var steps = match.Request!.Moves!.Steps;
        // Every move starts from the same match, so going from one document to the next takes one
        // move back and makes another.
        var documents = Enumerable.Range(0, steps.Length)
            .SelectMany(card => Pitch.Members(steps[card]).Select(slot => Act(match, new MoveCard(card, slot)).Documents[^1])).ToList();
        // The last one leads back to the first, so that they can go on and on.
        documents.Add(documents[0]);
        var batches = new List<byte[]> { DocumentChanges.Between(null, documents[0], 0).ToByteArray() };
        // Documents A, B, C, A give the changes A to B, B to C and C to A.
        batches.AddRange(documents.Zip(documents.Skip(1), (from, to) => DocumentChanges.Between(from, to, 0).ToByteArray()));
        return batches;
    }

    /// <summary>
    /// Answers the open request of the match. A refused action throws, so no batch is built from
    /// it.
    /// </summary>
    static MatchChange Act(MatchState match, MatchAction action)
    {
        var change = MatchRules.Act(match, match.Request!.Team, match.Request.Id, action, 0);
        return change.Verdict == Verdict.Accepted ? change : throw new InvalidOperationException($"{action}: {change.Verdict}");
    }
}
