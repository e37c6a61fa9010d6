/*
 * Plays out matches seed by seed and holds the client's reasons for refusing a move against the
 * moves that the request offers. Check walks over the hand, the pitch and the abilities of one
 * state, and its Compare demands a reason exactly where the offer lacks the move. The reasons met
 * are gathered per match and struck off a list of missing ones, so the first test ends only once
 * the expected reasons have all come up. The other test asks the texts whether those reasons, and
 * the server's error codes, can be told apart in a language.
 */
using Fieldmark.Backend;
using Fieldmark.Backend.Match;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Tests.Match.Duel;
using Xunit;
using FieldPosition = Fieldmark.Client.MatchState.Models.FieldPosition;
using Refusal = Fieldmark.Game.Match.Flow.Refusal;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>Whatever the match server would refuse has a reason on the screen, and what it would take has none.</summary>
public sealed class RefusalTests
{
    /// <summary>What the match server can answer to an action, beside taking it.</summary>
    public static TheoryData<string> ServerRefusals =>
        [ErrorCodes.ActionInvalid, ErrorCodes.ActionIllegal, ErrorCodes.ActionStale, ErrorCodes.MatchOver, ErrorCodes.MatchUnknown];

    /// <summary>As the rules number them.</summary>
    static readonly Position[] Slots = [.. Enumerable.Range(0, 6).Select(slot => new Position(slot / 2, slot % 2))];

    /// <summary>
    /// Two ways to fail: a single disagreement in Check, or a reason that no match brings up. Seeds
    /// run from 47 to 246, so at most 200 matches are tried before the missing reasons are named.
    /// </summary>
    [Fact]
    public void Every_move_that_the_rules_refuse_is_refused_for_a_reason_and_every_other_is_not()
    {
        // These come up in a lesson, on the opponent's half, on a card in the hand and after ten passes.
        Refusal[] elsewhere = [Refusal.EnoughPasses, Refusal.FollowLesson, Refusal.FinishLesson, Refusal.OwnHalfOnly, Refusal.AbilityNeedsPitch];
        var missing = Enum.GetValues<Refusal>().Except(elsewhere).ToHashSet();
        // A match has nearly all of them. The first one here brings the rarest.
        for (var seed = 47; missing.Count > 0; seed++)
        {
            Assert.True(seed < 247, $"Never seen: {string.Join(", ", missing)}");
            var reasons = new HashSet<Refusal>();
            foreach (var (state, game) in PlayedMatch.Requests(seed))
                Check(state, game, reasons);
            // Keeps the list of exceptions honest: a reason that does turn up in these matches has
            // to leave it.
            Assert.DoesNotContain(reasons, elsewhere.Contains);
            missing.ExceptWith(reasons);
        }
    }

    /// <summary>
    /// A text that equals its key counts as missing, and two keys with the same words fail too,
    /// even when one is a refusal and the other a server error.
    /// </summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void Every_refusal_has_words_of_its_own(string language)
    {
        using var game = TestGame.AtHome(Player.PastAcademy);
        game.Runtime.Texts.Selected = game.Runtime.Texts.Find(language);
        string[] keys =
        [
            .. Enum.GetNames<Refusal>().Select(rule => $"refused.{rule}"),
            .. ServerRefusals.Select(code => $"errors.{code.Data}.description"),
        ];
        var words = keys.Select(key => game.Runtime.Texts.Get(key)).ToList();
        Assert.All(words.Zip(keys), pair => Assert.NotEqual(pair.Second, pair.First));
        Assert.Equal(words.Count, words.Distinct().Count());
    }

    static void Check(MatchState state, GameModel game, HashSet<Refusal> reasons)
    {
        var (request, team) = (state.Request!, game.PlayerTeam);
        if (request.Moves is not { } moves)
        {
            // Without moves the request is about something else. For a discard, a card is free
            // exactly if it is among those offered. For other kinds the first card in the hand
            // stands for the rest, and a missing reason throws here.
            if (request.Kind == RequestKind.DiscardCard)
                foreach (var card in team.Hand)
                    Compare(request.Cards.Any(offered => offered.Card == card.CardIndex), Refusals.OfPlaying(card, null));
            else
                reasons.Add(Refusals.OfPlaying(team.Hand[0], null)!.Value);
            return;
        }
        foreach (var card in team.Hand)
        {
            // The moves are bit masks, and the shift binds before the &: for card 3 the test is
            // against 1 << 3, which is 8.
            var index = card.CardIndex;
            Compare((moves.Goalkeepers & 1 << index) != 0, Refusals.OfPlaying(card, FieldPosition.GoalkeeperSlot()));
            foreach (var (slot, place) in Slots.Index())
            {
                // A place is legal in two ways: the card may be laid there, or it may boost the
                // card that lies there. Slot 3 is column 1, row 1, so bit 3 of Places counts; for
                // the boost it is the bit of the lying card. An empty slot has no boost.
                var lying = team.ActiveCards[place.X][place.Y].Card?.CardIndex;
                var boosts = lying is { } target && (moves.Boosts[index] & 1 << target) != 0;
                Compare((moves.Places[index] & 1 << slot) != 0 || boosts, Refusals.OfPlaying(card, new FieldPosition(place)));
            }
            // However dear it is: with more energy it would stay in the hand as well.
            if (game.State.Phase is { Phase: GamePhase.Fast } && !card.Data.Fast && card.Data.Position != PlayerPosition.Goalkeeper)
                Assert.Equal(Refusal.OnlyFastCards, Refusals.OfPlaying(card, null));
        }
        foreach (var card in team.Cards.Where(card => card.Position != null))
        {
            var (index, place) = (card.CardIndex, card.Position!.Value);
            // A field card isn't asked about the slot it stands on, which leaves five; a
            // goalkeeper is asked about all six.
            foreach (var (slot, target) in Slots.Index())
                if (place.Goalkeeper || target != place.Position)
                    Compare((moves.Steps[index] & 1 << slot) != 0, Refusals.OfMoving(card, target));
            // Only asked while the player's team has the ball, and not of the goalkeeper or the
            // card at the ball.
            if (!place.Goalkeeper && game.State.Ball is var ball && ball.Team == team.TeamIndex && ball.Position != place.Position)
                Compare((moves.Receivers & 1 << index) != 0, Refusals.OfPassing(card));
            // Abilities that are used up or too dear are passed over. The mask is only compared
            // with zero, so it doesn't say which ability is meant.
            foreach (var ability in card.Abilities.Values.Where(ability => ability.State is { Type: AbilityType.Activate, Used: false }))
                if (ability.State.Cost <= team.State.Energy)
                    Compare(moves.Abilities[index] != 0, Refusals.OfAbility(card, ability));
        }
        foreach (var card in game.OpponentTeam.Cards.Where(card => card.Position != null))
            Compare(false, Refusals.OfPassing(card));
        // The same state from the opponent's seat, where even the first card in the hand must be
        // refused.
        var waiting = PlayedMatch.Game(game.State, null, game.OpponentIndex);
        Compare(false, Refusals.OfPlaying(waiting.PlayerTeam.Hand[0], null));

        void Compare(bool isLegal, Refusal? refusal)
        {
            Assert.Equal(isLegal, refusal == null);
            if (refusal is { } reason)
                reasons.Add(reason);
        }
    }
}
