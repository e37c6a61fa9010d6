/*
 * Plays each stage of the academy with sixty seeds, from the beginning to the result. Play passes
 * the state from MatchRules.Begin to KickOff or Act, again and again, and checks the documents of
 * each change before it makes the next one. While there is a cue, OnlyMove finds the single move
 * on offer; without one, ComputerPlayer.PlayByHabit moves for whichever team is asked.
 */
using Fieldmark.Backend.Match;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;
using Xunit;

namespace Fieldmark.Backend.Tests.Match;

/// <summary>The academy's matches: every move succeeds, and nothing but the wanted one is possible.</summary>
public sealed class LessonTests
{
    public static TheoryData<string> Stages => [.. Academy.Stages];

    [Theory]
    [MemberData(nameof(Stages))]
    public void Whoever_does_as_he_is_told_succeeds_however_the_decks_are_shuffled(string stage)
    {
        for (var seed = 1ul; seed <= 60; seed++)
            Play(stage, seed);
    }

    static void Play(string stage, ulong seed)
    {
        // The pupil is team 0 and the computer team 1, which is why the checks below look for 0 as
        // winner.
        var setup = new MatchSetup(GameMode.Academy,
            [TestMatch.Team(Academy.HomeTeam), TestMatch.Team(Academy.AwayTeam, computer: 0)], seed, stage);
        // The document before the current one, which Invariants compares with; null for the very
        // first.
        DocumentObject? shown = null;
        var isTeaching = true;
        // Only a result ends this loop. A match that stood still would be noticed by a verdict
        // other than Accepted.
        for (var change = MatchRules.Begin(setup); ;)
        {
            Assert.Equal(Verdict.Accepted, change.Verdict);
            foreach (var document in change.Documents)
            {
                Invariants.Check(shown, document);
                var isExplained = ((DocumentObject)document["ftue"]!)["stage"] is not null;
                // What is explained with a text alone must not look like the opponent's turn.
                if (isExplained)
                    Assert.Equal(0.0, (document["inputRequired"] as DocumentObject)?["teamIndex"] ?? 0.0);
                // Everything that a lesson shows succeeds, and nobody is booked for it.
                if (isTeaching && document["attack"] is DocumentObject attack)
                    Assert.Equal(0.0, attack["winningTeam"]);
                if (isExplained)
                    Assert.All((object?[])document["teams"]!, team => Assert.Equal(0.0, ((DocumentObject)team!)["strikes"]));
                // The third lesson explains goalkeepers.
                if (stage == "second-match")
                    Assert.All((object?[])document["teams"]!, team => Assert.Equal(-1.0, ((DocumentObject)team!)["activeGoalkeeper"]));
                shown = document;
            }
            var state = change.State;
            if (state.Result is not null)
                break;
            // Set only after the documents were checked, so those that the last step of a lesson
            // brings about still count as part of it.
            isTeaching = state.Lesson >= 0;
            // Without a request the match waits for its kick-off. Otherwise the answer goes out in
            // the name of the team that is asked, with the id of its request.
            change = state.Request is not { } request ? MatchRules.KickOff(state, 0)
                : MatchRules.Act(state, request.Team, request.Id, OnlyMove(state, request) ?? ComputerPlayer.PlayByHabit(state), 0);
        }
    }

    /// <summary>In a lesson the first move offered is the one that is wanted; pressing anything else is refused.</summary>
    static MatchAction? OnlyMove(MatchState state, Request request)
    {
        if (state.Cue is null)
            return null;
        // All the offered cards are picked, so an offer of more than are wanted would be refused.
        if (request.Moves is not { } moves)
            return new PickCards(request.Kind, request.Cards);
        // Act returns a new state and leaves this one as it is, so the forbidden yield can be
        // tried without harm.
        if (!moves.CanYield)
            Assert.Equal(Verdict.IllegalAction, MatchRules.Act(state, request.Team, request.Id, new Yield(), 0).Verdict);
        var choices = new List<MatchAction>();
        if (moves.CanYield)
            choices.Add(new Yield());
        // The moves are kept as bits for each card, and Pitch.Members turns them into numbers. For
        // boosts the index is the card that is given up and the members are its targets, the other
        // way round than for places and steps.
        for (var card = 0; card < MatchRules.DeckSize; card++)
        {
            choices.AddRange(Pitch.Members(moves.Places[card]).Select(slot => new PlaceCard(card, slot)));
            choices.AddRange(Pitch.Members(moves.Steps[card]).Select(slot => new MoveCard(card, slot)));
            choices.AddRange(Pitch.Members(moves.Boosts[card]).Select(target => new BoostSkill(target, card)));
            // The bits stand for positions in the card's list of abilities, but the action wants
            // the ability's id.
            choices.AddRange(Pitch.Members(moves.Abilities[card])
                .Select(ability => new ActivateAbility(card, state.Card(0, card).Abilities[ability].Id)));
        }
        choices.AddRange(Pitch.Members(moves.Receivers).Select(card => new PassBall(card)));
        choices.AddRange(Pitch.Members(moves.Goalkeepers).Select(card => new PlaceGoalkeeper(card)));
        // Fails if there is no move as well as if there are two.
        return Assert.Single(choices);
    }
}
