using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;
using Xunit;

namespace Fieldmark.Game.Tests.Match;

/// <summary>The cues of the academy's matches. A screen can only explain what its model holds, and some wait for it for ever.</summary>
static class LessonCues
{
    // What a cue needs: c a card in sight to point at, h one in the player's hand, s a slot to point at, P a free slot to place on,
    // O a taken one, G the goalkeeper's slot, R receivers, M a card to move, B a card to boost, Y the end of the turn, S cards to pick,
    // A an ability of the card, F the banner of a first touch, K an attack.
    static readonly Dictionary<string, string> All = new()
    {
        ["first-match"] = "matchIntro, previewCardRework h, highlightFirstPlaceCardRework P, possessionIntroRework, "
            + "previewOpponentCardRework c, highlightFirstPassIntroRework c, highlightFirstPassRework R, "
            + "highlightFirstEndTurnRework Y, firstAttackRework K, groundGained, highlightPlaceCard P, highlightPassStronger R, highlightEndTurn Y",
        ["second-match"] = "possessionFlip, highlightEnergyRework, highlightCardCostIntroRework h, "
            + "highlightAddtionalPlaceCardRework P, strongerDefenderRework c, highlightEndTurn Y, secondAttackRework K, "
            + "exhaustedCardIntroRework c, highlightEndTurnNoActionRework Y, freePlay",
        ["third-match"] = "moveCardIntroRework c, highlightMoveCardRework M, ballCarrierImmovable c, placeAdjacentCardRework P, "
            + "passStrongerAttackingCardRework c, highlightFirstPass3rdMatchRework R, highlightEndTurn Y, "
            + "opponentGoalkeeper, highlightEndTurnNoAction3rdMatchRework Y, highlightEndTurn Y",
        ["fourth-match"] = "fastPhaseIntro, fastCardIntro h, placeFastCard P, highlightReplaceCard O, "
            + "skillBoostIntro h, highlightSkillBoost B, attackPenaltyExplanation c, defenderOrder c, freePlay",
        ["fifth-match"] = "cardsHaveAbilities c, supportAbility c, previewFirstTouchCard c, highlightPassCentre R, "
            + "firstTouchAbilityActivated F, previewActivateCard cA, selectOpponentToStun S, activateAbility cA, "
            + "boostBallCarrier S, freePlay",
        ["sixth-match"] =
            "previewGoalkeeper h, highlightGoalkeeperPlaceCard G, highlightEndTurn Y, firstAttackGoalkeeper K, "
            + "backSlotsEnabled s, matchRules",
    };

    /// <summary>Every cue of a stage has to come once, in order and with what it needs.</summary>
    public static void Check(string stage, IEnumerable<GameState> states)
    {
        var cues = All[stage].Split(", ");
        var seen = 0;
        GameState? last = null;
        foreach (var state in states)
        {
            var game = new GameModel(state, last, 0, 1, "", new(), new(10, new Dictionary<string, CardData?>()), GameMode.Academy);
            last = state;
            if (game.Ftue.NewStage is not { } cue)
                continue;
            Assert.InRange(seen, 0, cues.Length - 1);
            var needs = cues[seen++].Split(' ');
            Assert.Equal(needs[0], cue);
            Assert.All(needs.Skip(1).SelectMany(need => need), need => Assert.True(Has(game, need), $"{cue} lacks {need}."));
        }
        Assert.Equal(cues.Length, seen);
    }

    static bool Has(GameModel game, char need)
    {
        var player = game.PlayerTeam;
        var slots = player.ActiveCards.SelectMany(column => column);
        var card = game.Ftue is { TeamIndex: >= 0, CardIndex: >= 0 } cue ? game.Teams[cue.TeamIndex].Cards[cue.CardIndex] : null;
        return need switch
        {
            'c' => card is { Position: not null } || player.Hand.Contains(card),
            'h' => player.Hand.Contains(card),
            's' => game.Ftue.Position.X >= 0,
            'P' => slots.Any(slot => slot is { ValidPlace: true, Card: null }),
            'O' => slots.Any(slot => slot is { ValidPlace: true, Card.ValidReplace: true }),
            'G' => player.GoalkeeperSlot.ValidPlace,
            'R' => player.Cards.Any(other => other.ValidReceiver),
            'M' => player.Cards.Any(other => other.CanMove),
            'B' => player.Cards.Any(other => other.ValidSkillBoost) && player.Hand.Any(other => other.CanSkillBoost),
            'Y' => MatchJson.Read<ChooseActionInputPayload>(game.State.InputRequired?.Payload) is { CanYield: true },
            'S' => game.Teams.Any(team => team.Cards.Any(other => other.CanBeSelected)),
            'A' => card!.Abilities.Values.Any(ability => ability.CanActivate),
            'F' => game.State.ActiveAbility is { AbilityType: AbilityType.FirstTouch, ShowBanner: true },
            _ => game.State.Attack != null,
        };
    }
}
