using Fieldmark.Backend.Match;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;
using Xunit;

namespace Fieldmark.Backend.Tests.Match;

/// <summary>The academy's matches: the client can only explain what the documents hold, and the player can only do what he is asked to.</summary>
public sealed class LessonTests
{
    // What has to be in the document beside each cue: c a card and s a slot to point at, P a free slot to place on, O a taken one,
    // G the goalkeeper, R receivers, M moves, B boosts, Y the end of the turn, S cards to pick, A an ability of the card, K an attack.
    [Theory]
    [InlineData("first-match", "handIntroRework, previewCardRework c, highlightFirstPlaceCardRework P, possessionIntroRework, opponentPlaceCardRework c, defenderIntroRework c, highlightFirstPassIntroRework c, highlightFirstPassRework R, highlightFirstEndTurnRework Y, firstAttackRework K, scoreIntroRework")]
    [InlineData("second-match", "energyIntroRework, highlightEnergyRework, cardCostIntroRework, highlightCardCostIntroRework c, highlightAddtionalPlaceCardRework P, noEnergyIntroRework, highlightDefendIntro2ndMatchRework c, strongerDefenderRework c, secondAttackRework K, exhaustedCardIntroRework c, highlightEndTurnNoActionRework Y")]
    [InlineData("third-match", "moveCardIntroRework c, highlightMoveCardRework M, moveBallCarrierIntroRework c, placeAdjacentCardRework P, passStrongerAttackingCardRework c, highlightFirstPass3rdMatchRework R, firstAttack3rdMatchRework K, highlightEndTurnNoAction3rdMatchRework Y, secondAttack3rdMatchRework K")]
    [InlineData("fourth-match", "fastCardIntro c, placeFastCard P, replaceCardIntro c, highlightReplaceCard O, skillBoostIntro c, highlightSkillBoost B, attackPenaltyExplanation c, defenderOrder c")]
    [InlineData("fifth-match", "cardsHaveAbilities c, supportAbility c, previewFirstTouchCard c, highlightPassCentre R, firstTouchAbilityActivated, previewActivateCard cA, selectOpponentToStun S, activateAbility cA, boostBallCarrier S")]
    [InlineData("sixth-match", "previewGoalkeeper, backSlotsEnabled s, highlightGoalkeeperPlaceCard G, firstAttackGoalkeeper K")]
    public void Every_cue_comes_in_order_with_what_it_explains(string stage, string cues)
    {
        var setup = new MatchSetup(GameMode.Academy,
            [TestMatch.Team(Academy.HomeTeam), TestMatch.Team(Academy.AwayTeam, ComputerStrength.Weak)], 1, stage);
        var seen = new List<string>();
        DocumentObject? shown = null;
        for (var change = MatchRules.Begin(setup); ;)
        {
            Assert.Equal(Verdict.Accepted, change.Verdict);
            foreach (var document in change.Documents)
            {
                Invariants.Check(shown, document);
                var cue = (DocumentObject)document["ftue"]!;
                if (cue["stage"] is string name && !Equals(name, (shown?["ftue"] as DocumentObject)?["stage"]))
                {
                    var needed = cues.Split(", ").Single(step => step.Split(' ')[0] == name);
                    seen.Add(needed);
                    Assert.All(needed.Split(' ').Skip(1).SelectMany(needs => needs), need => Assert.True(Has(document, cue["payload"] as DocumentObject, need), $"{name} lacks {need}"));
                }
                // What is explained with a text alone must not look like the opponent's turn.
                if (cue["stage"] is not null)
                    Assert.Equal(0.0, (document["inputRequired"] as DocumentObject)?["teamIndex"] ?? 0.0);
                // Everything that a lesson shows succeeds, and nobody is booked for it.
                if (document["attack"] is DocumentObject attack && seen.Count < cues.Split(", ").Length)
                    Assert.Equal(0.0, attack["winningTeam"]);
                if (cue["stage"] is not null)
                    Assert.All((object?[])document["teams"]!, team => Assert.Equal(0.0, ((DocumentObject)team!)["strikes"]));
                shown = document;
            }
            var state = change.State;
            if (state.Result is not null)
                break;
            change = state.Request is not { } request ? MatchRules.KickOff(state, 0)
                : MatchRules.Act(state, request.Team, request.Id, OnlyMove(state, request) ?? ComputerPlayer.Choose(state), 0);
        }
        Assert.Equal(cues.Split(", "), seen);
    }

    /// <summary>In a lesson the first move offered is the one that is wanted; pressing anything else is refused.</summary>
    static MatchAction? OnlyMove(MatchState state, Request request)
    {
        if (state.Cue is null)
            return null;
        if (request.Moves is not { } moves)
            return new PickCards(request.Kind, request.Cards);
        if (!moves.CanYield)
            Assert.Equal(Verdict.IllegalAction, MatchRules.Act(state, request.Team, request.Id, new Yield(), 0).Verdict);
        var choices = new List<MatchAction>();
        if (moves.CanYield)
            choices.Add(new Yield());
        for (var card = 0; card < MatchRules.DeckSize; card++)
        {
            choices.AddRange(Pitch.Members(moves.Places[card]).Select(slot => new PlaceCard(card, slot)));
            choices.AddRange(Pitch.Members(moves.Steps[card]).Select(slot => new MoveCard(card, slot)));
            choices.AddRange(Pitch.Members(moves.Boosts[card]).Select(target => new BoostSkill(target, card)));
            choices.AddRange(Pitch.Members(moves.Abilities[card]).Select(ability => new ActivateAbility(card, state.Card(0, card).Abilities[ability].Id)));
        }
        choices.AddRange(Pitch.Members(moves.Receivers).Select(card => new PassBall(card)));
        choices.AddRange(Pitch.Members(moves.Goalkeepers).Select(card => new PlaceGoalkeeper(card)));
        return Assert.Single(choices);
    }

    static bool Has(DocumentObject document, DocumentObject? target, char need)
    {
        var offers = (document["inputRequired"] as DocumentObject)?["payload"] as DocumentObject;
        object? Removed() => offers?["possibleDeployment"] is DocumentObject { Count: 1 } places ? ((DocumentObject)((object?[])places[0].Value!)[0]!)["removedCards"] : null;
        return need switch
        {
            'c' => target?["cardIndex"] is not null,
            's' => target?["position"] is not null,
            'P' => Removed() is object?[] and [],
            'O' => Removed() is object?[] and [_],
            'G' => offers?["goalkeepersToPlace"] is object?[] and not [],
            'R' => offers?["validReceivers"] is object?[] and not [],
            'M' => offers?["possibleMoves"] is DocumentObject { Count: 1 },
            'B' => offers?["possibleSkillBoosts"] is DocumentObject { Count: 1 },
            'Y' => offers?["canYield"] is true,
            'S' => offers?["num"] is 1.0,
            'A' => (offers?["possibleAbilities"] as DocumentObject)?[0].Name == target!["cardIndex"]!.ToString(),
            _ => document["attack"] is DocumentObject,
        };
    }
}
