using Fieldmark.Backend.Match;
using Fieldmark.Backend.World;
using Google.Protobuf.WellKnownTypes;
using Xunit;

namespace Fieldmark.Backend.Tests.Match;

/// <summary>People who press everything at any time can neither break a match nor bring it to a stop.</summary>
public sealed class RandomPlayerTests
{
    const int Players = 500;
    const int InputsEach = 2000;

    [Fact]
    public void A_million_inputs_of_every_kind_break_nothing()
    {
        var finished = 0;
        Parallel.For(0, Players, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, player =>
        {
            var dice = new Dice((ulong)player);
            var inputs = 0;
            for (var match = 0; inputs < InputsEach; match++)
            {
                inputs += Play(player * 1000 + match, dice);
                Interlocked.Increment(ref finished);
            }
        });
        Assert.InRange(finished, Players, int.MaxValue);
    }

    static int Play(int seed, Dice dice)
    {
        var setup = TestMatch.Random(seed);
        var change = MatchRules.Begin(setup);
        DocumentObject? shown = null;
        for (var inputs = 0; ; inputs++)
        {
            Assert.True(inputs < 20_000, $"Match {seed} does not end.");
            foreach (var document in change.Documents)
            {
                Invariants.Check(shown, document);
                shown = document;
            }
            var state = change.State;
            if (state.Result is not null)
                return inputs;
            change = state.Request is null ? MatchRules.KickOff(state, inputs) : Press(state, dice, inputs);
            Assert.Equal(change.Verdict == Verdict.Accepted, change.Documents.Count > 0);
        }
    }

    static MatchChange Press(MatchState state, Dice dice, int now)
    {
        var request = state.Request!;
        if (dice.Below(200) == 0)
            return MatchRules.TimeOut(state, now);
        var team = dice.Chance(90) ? request.Team : 1 - request.Team;
        var payload = dice.Chance(50) ? Legal(state, request, dice) : Anything(request, dice);
        if (dice.Chance(10))
            payload.Fields["id"] = Value.ForString("r" + dice.Below(state.LastId + 3));
        if (dice.Chance(10))
            payload.Fields.Remove(dice.Pick([.. payload.Fields.Keys]));
        if (ActionReader.Read(Value.ForStruct(payload)) is not var (id, action) || action is Concede && !dice.Chance(5))
            return new(state, [], Verdict.IllegalAction);

        var change = MatchRules.Act(state, team, id, action, now);
        if (action is not Concede && (id != request.Id || team != request.Team))
            Assert.Equal(Verdict.StaleInput, change.Verdict);
        // An answer counts once: sending it again changes nothing.
        if (change.Verdict == Verdict.Accepted && change.State.Result is null)
            Assert.Equal(
                Verdict.StaleInput, MatchRules.Act(change.State, team, request.Id, action is Concede ? new Yield() : action, now).Verdict);
        return change;
    }

    static Struct Legal(MatchState state, Request request, Dice dice)
    {
        if (request.Moves is not { } moves)
            return Answer(request, [.. request.Cards.Take(request.Optional ? dice.Below(2) : 1)]);
        var choices = new List<(string Action, string CardKey, int Card, string OtherKey, int Other)> { ("yield", "card", 0, "slot", 0) };
        void Add(string action, int[] sets, string cardKey, string otherKey)
        {
            for (var card = 0; card < sets.Length; card++)
                for (var other = 0; other < 32; other++)
                    if ((sets[card] & 1 << other) != 0)
                        choices.Add((action, cardKey, card, otherKey, other));
        }
        Add("placeCard", moves.Places, "card", "slot");
        Add("moveCard", moves.Steps, "card", "slot");
        Add("skillBoost", moves.Boosts, "duplicate", "target");
        Add("activateAbility", moves.Abilities, "card", "ability");
        Add("passBall", [moves.Receivers], "card", "target");
        Add("placeGoalkeeper", [moves.Goalkeepers], "target", "card");
        var choice = dice.Pick(choices);
        var payload = Move(request, choice.Action, (choice.CardKey, choice.Card), (choice.OtherKey, choice.Other));
        if (choice.Action == "activateAbility")
            payload.Fields["abilityId"] = Value.ForString(state.Card(request.Team, choice.Card).Abilities[choice.Other].Id);
        return payload;
    }

    static Struct Anything(Request request, Dice dice)
    {
        int Number() => dice.Between(-2, 22);
        var payload = dice.Below(5) switch
        {
            0 => Answer(request, [.. Enumerable.Range(0, dice.Below(4)).Select(_ => new CardReference(dice.Between(-1, 2), Number()))]),
            _ => Move(
                request,
                dice.Pick(["placeCard", "moveCard", "passBall", "placeGoalkeeper", "skillBoost", "activateAbility", "yield", "win"]),
                ("card", Number()), ("slot", dice.Below(8)), ("target", Number()), ("duplicate", Number())),
        };
        if (dice.Chance(20))
            payload.Fields[dice.Pick([.. payload.Fields.Keys])] = dice.Pick(
                [
                    Value.ForNull(), Value.ForNumber(double.NaN), Value.ForNumber(0.5), Value.ForNumber(1e300), Value.ForString("concede"),
                    Value.ForList(Value.ForNull()), new Value(),
                ]);
        return payload;
    }

    static Struct Answer(Request request, CardReference[] cards)
    {
        var type = request.Kind switch
        {
            RequestKind.DiscardCard => "discardCard",
            RequestKind.PickActiveCards => "pickActiveCards",
            _ => "pickCardsFromSelection",
        };
        return new()
        {
            Fields =
            {
                ["id"] = Value.ForString(request.Id),
                ["type"] = Value.ForString(type),
                ["card"] = Value.ForNumber(cards.Length == 0 ? -1 : cards[0].Card),
                ["cards"] = Value.ForList([.. cards.Select(card => Value.ForStruct(new()
                {
                    Fields = { ["team"] = Value.ForNumber(card.Team), ["card"] = Value.ForNumber(card.Card) },
                }))]),
            },
        };
    }

    static Struct Move(Request request, string action, params (string Key, int Value)[] numbers)
    {
        var payload = new Struct
        {
            Fields =
            {
                ["id"] = Value.ForString(request.Id), ["type"] = Value.ForString("chooseAction"), ["actionType"] = Value.ForString(action),
            },
        };
        foreach (var (key, value) in numbers)
            if (key == "slot")
                payload.Fields["position"] = Value.ForStruct(new()
                {
                    Fields = { ["x"] = Value.ForNumber(value / Pitch.Rows), ["y"] = Value.ForNumber(value % Pitch.Rows) },
                });
            else
                payload.Fields[key] = Value.ForNumber(value);
        return payload;
    }
}
