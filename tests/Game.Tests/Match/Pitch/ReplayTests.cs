/*
 * Plays recorded and altered states on a replayed pitch and checks that the views end where the
 * state has things. Tests give ReplayedPitch a game model made of a state and the one before it,
 * then either Play the change, which takes time, or Show the state at once. Wait lets frames pass
 * before AssertShows compares cards, hands and ball with the model. Several tests end by requiring
 * an empty log, so an error that is merely logged fails them too.
 */
using System.Numerics;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Engine;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Recorded;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Pitch;

/// <summary>Pitch and hands follow the states of a real match.</summary>
public class ReplayTests
{
    /// <summary>Units of the stage in a frame: the fastest flight crosses the stage in a third of a second.</summary>
    const float LongestStep = 190;

    /// <summary>Between the opponent's panel and the turn controls.</summary>
    static readonly SKRect Grass = new(0, 132, Stage.Width, 1222);

    /// <summary>
    /// Runs once from the seat of each player, since own and opposing side change places on the
    /// screen.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_whole_match_is_shown_without_a_jump_and_everything_ends_where_the_server_has_it(int player)
    {
        using var pitch = new ReplayedPitch(RecordedMatch.Game(0, player));
        // Lives across the states, so a jump between the end of one change and the start of the
        // next is caught as well.
        Dictionary<SceneObject, Vector2> seen = [];
        foreach (var game in RecordedMatch.All(player))
        {
            pitch.Play(game, Watch);
            pitch.Wait(0.3, Watch);
            AssertShows(pitch.Views, game);
        }
        Assert.Empty(pitch.Log.All);

        void Watch()
        {
            var root = pitch.Views.Object;
            // Cards on the pitch, the bodies of hand cards and the ball, keyed by scene object.
            // The body is watched because that is what is seen of a hand card; its place in the
            // fan may change at once.
            var now = root.FindAll<PitchCardViewModel>().Concat<Component>(root.FindAll<HandCardBody>()).Append(pitch.Views.Pitch.Ball)
                .Where(thing => thing.IsLive).ToDictionary(thing => thing.Object, thing => thing.Object.StageMiddle);
            // An object without an earlier point has just appeared and can't have jumped. A step
            // counts only if it ends on the grass, so landing behind the panels is free to be
            // longer.
            foreach (var (thing, point) in now)
                if (seen.TryGetValue(thing, out var before) && Grass.Contains(point.X, point.Y))
                    Assert.True(Vector2.Distance(before, point) < LongestStep, $"{thing.Path} jumps from {before} to {point}.");
            // Replaced and not merged: something that was gone for a while starts afresh when it
            // comes back.
            seen = now;
        }
    }

    [Fact]
    public void Every_move_can_be_taken_back_as_when_the_server_refuses_it()
    {
        using var pitch = new ReplayedPitch(RecordedMatch.Game(0));
        // Keeps the changes that followed a request to team 0, which are the moves that this
        // player could have made.
        foreach (var move in RecordedMatch.All().Where(game => game.LastState!.InputRequired is { TeamIndex: 0 }))
        {
            // The same pair of states the other way round, so the state before the move becomes
            // the one to arrive at.
            var back = RecordedMatch.Game(move.LastState!, move.State);
            pitch.Views.Show(back);
            pitch.Play(move);
            pitch.Play(back);
            pitch.Wait(0.3);
            AssertShows(pitch.Views, back);
        }
        Assert.Empty(pitch.Log.All);
    }

    [Fact]
    public void Any_state_can_be_shown_at_once_after_any_other()
    {
        using var pitch = new ReplayedPitch(RecordedMatch.Game(0));
        // The fixed seed gives the same 60 states in each run, so a failure can be repeated.
        var random = new Random(18);
        for (var i = 0; i < 60; i++)
        {
            var game = RecordedMatch.Game(random.Next(RecordedMatch.States.Count));
            pitch.Views.Show(game);
            // A single frame is all that the views get; an animation still on its way would fail
            // the check.
            pitch.Runtime.Step(TestGame.Frame);
            AssertShows(pitch.Views, game);
        }
        Assert.Empty(pitch.Log.All);
    }

    /// <summary>
    /// FieldPosition is the same number for both players and is mirrored for player 1: 1 becomes 1
    /// for player 0 and 0 for player 1. The middle, 0, becomes 0.5, and 5 is held at the end of the
    /// range, 1.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 1)]
    [InlineData(1, 1, 0)]
    [InlineData(1, -1, 1)]
    [InlineData(0, 5, 1)]
    [InlineData(1, 0, 0.5f)]
    public void Either_team_plays_up_the_screen(int player, int fieldPosition, float target)
    {
        var state = RecordedMatch.States[3].Clone();
        state.FieldPosition = fieldPosition;
        Assert.Equal(target, new FieldModel(RecordedMatch.Game(state, null, player)).TargetPosition);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_shot_ends_in_the_goal_of_the_side_that_concedes(int player)
    {
        // The goal is team 0's in both cases, so player 0 scores and player 1 concedes, which
        // decides the goal to look at below.
        using var pitch = ReplayedPitch.Before(RecordedMatch.First(game => game.State.Teams[0].Goals > 0, player));
        // Ball and field are started together and not awaited; the second of waiting runs them
        // both.
        _ = pitch.Views.Pitch.Ball.AnimateScoring(playerScored: player == 0);
        _ = pitch.Views.Pitch.Field.AnimateScoring(isPlayer: player == 0);
        pitch.Wait(1);
        var turf = pitch.Views.Object.FindAll<Turf>().Single();
        var goal = (player == 0 ? turf.OpponentGoal : turf.PlayerGoal).Object.StageMiddle;
        var ball = pitch.Views.Pitch.Ball.Object.StageMiddle;
        Assert.True(Grass.Contains(goal.X, goal.Y));
        Assert.InRange(ball.X - goal.X, -170, 170);
        Assert.InRange(ball.Y - goal.Y, -60, 60);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void The_ball_hides_neither_numbers_nor_signs_on_a_full_pitch(int team)
    {
        // One state serves all six rounds; only its ball is replaced before it is shown again.
        var state = FullPitch();
        using var pitch = new ReplayedPitch(RecordedMatch.Game(state, null));
        // Turns 0 to 5 into row and column of a grid with two columns: slot 3 is (1, 1), slot 5 is
        // (2, 1).
        foreach (var (x, y) in Enumerable.Range(0, 6).Select(slot => Math.DivRem(slot, 2)))
        {
            state.Ball = new BallState { Team = team, Position = new(x, y) };
            pitch.Views.Show(RecordedMatch.Game(state, null));
            pitch.Wait(0.1);
            var ball = pitch.Views.Pitch.Ball.Object.StageRect;
            var numbers = pitch.Views.Pitch.Object.FindAll<PitchStat>().Where(stat => stat.IsLive).ToList();
            // Two teams with six cards each and two numbers on each card. The count keeps the loop
            // below from passing because numbers are missing.
            Assert.Equal(24, numbers.Count);
            foreach (var number in numbers.Select(stat => stat.Number.Object.StageRect))
            {
                var middle = new SKPoint(ball.MidX, ball.MidY);
                // The point of the label closest to the middle of the ball. If the middle lies
                // inside the label, both are the same, the distance is 0 and the check fails.
                var nearest = new SKPoint(Math.Clamp(middle.X, number.Left, number.Right), Math.Clamp(middle.Y, number.Top, number.Bottom));
                // A figure doesn't fill its label.
                Assert.True(SKPoint.Distance(middle, nearest) > 0.75f * ball.Width / 2, $"At {x}, {y} the ball {ball} lies on {number}.");
            }
            var signs = pitch.Views.Pitch.Object.FindAll<AbilityIconViewModel>().Where(sign => sign.IsLive)
                .Select(sign => sign.Object).Concat(pitch.Views.Pitch.Object.FindAll<SkillTypeIconViewModel>()
                    .Where(sign => sign.IsLive).Select(sign => sign.Object)).ToList();
            // Assert.All passes on an empty list, so there must be signs to check.
            Assert.NotEmpty(signs);
            // Signs are measured as circles: the middles must be further apart than both half
            // widths together.
            Assert.All(signs, sign => Assert.True(
                Vector2.Distance(sign.StageMiddle, pitch.Views.Pitch.Ball.Object.StageMiddle) > (ball.Width + sign.StageRect.Width) / 2,
                $"At {x}, {y} the ball {ball} lies on the sign {sign.StageRect}."));
        }

        static GameState FullPitch()
        {
            // Cards 1 to 6 of each team go onto the pitch. Hand and deck are emptied so that none
            // of them is in two places.
            var state = RecordedMatch.States[3].Clone();
            foreach (var side in state.Teams)
                (side.Hand, side.Deck, side.ActiveCards) = ([], [], [[1, 2], [3, 4], [5, 6]]);
            state.InputRequired = null;
            return state;
        }
    }

    [Fact]
    public void A_hand_of_any_size_stays_on_the_stage_and_every_card_can_be_taken_by_its_stub()
    {
        using var pitch = new ReplayedPitch(RecordedMatch.Game(0));
        var state = RecordedMatch.States[0];
        // Each size is played from the one before, so the hand grows, shrinks from 10 to 4, and
        // both starts and ends empty.
        foreach (var size in (int[])[0, 1, 2, 3, 6, 10, 4, 0])
        {
            var last = state;
            state = state.Clone();
            state.Teams[0].Hand = [.. Enumerable.Range(0, size)];
            pitch.Play(RecordedMatch.Game(state, last));
            pitch.Wait(0.3);
            var cards = CardsOf(pitch.Views.PlayerHand);
            Assert.Equal(size, cards.Count);
            foreach (var card in cards)
            {
                // A point in the card's own coordinates. FindAt has to return this very card, so a
                // neighbour in the fan that covers its stub fails the test.
                var stub = card.Object.ToStage(new Vector2(32, 140));
                Assert.InRange(stub.X, 20, Stage.Width - 20);
                Assert.Equal(card.Object, pitch.Runtime.Input.FindAt(stub));
            }
        }
    }

    /// <summary>
    /// The reason follows from where things are afterwards. A card in the discard pile is stunned
    /// unless another card has taken its slot or a goal was scored; a recalled card is in no pile
    /// and gets false three times.
    /// </summary>
    [Theory]
    [InlineData("beaten", true, false, true)]
    [InlineData("after a goal", true, false, false)]
    [InlineData("replaced", true, true, false)]
    [InlineData("recalled", false, false, false)]
    public void A_card_knows_why_it_leaves_the_pitch(string why, bool inDiscard, bool replaced, bool isStunned)
    {
        // The opponent's card in the same place of his own grid replaces nobody.
        var before = RecordedMatch.States.First(state => state.Teams.All(team => team.ActiveCards[1][0] >= 0));
        var after = before.Clone();
        var (team, card) = (after.Teams[0], before.Teams[0].ActiveCards[1][0]);
        // Only a replacement fills the slot again, with the first card of the deck; -1 leaves it
        // empty.
        team.ActiveCards[1][0] = why == "replaced" ? team.Deck[0] : -1;
        team.DiscardPile = why == "recalled" ? [] : [card];
        var uid = team.Cards[card].Uid;
        // Taken from the state before, because the card is no longer on the pitch in the one
        // after.
        var leaving = new PitchCardsModel(RecordedMatch.Game(before, null)).PitchCardModels[uid];
        var cards = new PitchCardsModel(RecordedMatch.Game(after, before)) { IsScored = why == "after a goal" };
        Assert.Equal(new PitchCardExit(inDiscard, replaced, isStunned), cards.ExitOf(uid, leaving));
    }

    [Fact]
    public void A_grid_that_is_too_large_is_reported_and_shown_as_far_as_it_fits()
    {
        using var pitch = new ReplayedPitch(RecordedMatch.Game(0));
        var state = RecordedMatch.States[0].Clone();
        // Three columns in the first row and four rows in all are each one too many. The second
        // row has a single column, so its slot (1, 1) exists but is switched off, while a fourth
        // row has no slot at all.
        state.Teams[0].ActiveCards = [[-1, -1, -1], [-1], [-1, -1], [-1, -1]];
        pitch.Play(RecordedMatch.Game(state, null));
        var grid = pitch.Views.Pitch.Grid;
        Assert.Contains(pitch.Log.All, line => line.Contains("Too many columns in grid model", StringComparison.Ordinal));
        Assert.Contains(pitch.Log.All, line => line.Contains("Too many rows in grid model", StringComparison.Ordinal));
        Assert.False(grid.GetSlot(true, new Position(1, 1))!.GetCardTransform().Active);
        Assert.Null(grid.GetSlot(true, new Position(3, 0)));
    }

    /// <summary>
    /// The scene is unloaded at four different moments, so that different parts of the goal's
    /// animation are cut off.
    /// </summary>
    [Theory]
    [InlineData(0.2)]
    [InlineData(1.0)]
    [InlineData(1.9)]
    [InlineData(2.7)]
    public void Whatever_moves_ends_with_the_scene(double seconds)
    {
        var goal = RecordedMatch.First(game => game.PlayerTeam.State.Goals > 0);
        using var pitch = ReplayedPitch.Before(goal);
        var playing = pitch.Views.Play(goal);
        pitch.Wait(seconds);
        pitch.Runtime.Scenes.Unload(pitch.Runtime.Scenes[0]);
        // Gives the cancellation time to reach whatever was still waiting.
        pitch.Wait(0.1);
        // Ending with an exception or running to its end would both be wrong, so the message tells
        // which it was.
        Assert.True(playing.IsCanceled, $"{playing.Status} {playing.Exception}");
        Assert.Empty(pitch.Log.All);
    }

    /// <summary>
    /// Live cards from left to right by their home in the fan and not by where they are seen, so a
    /// card in flight doesn't upset the order.
    /// </summary>
    static List<HandCardViewModel> CardsOf(HandCardsContainerViewModel hand) =>
        [.. hand.Object.FindAll<HandCardViewModel>().Where(card => card.IsLive).OrderBy(card => card.Home.Centre.X)];

    /// <summary>
    /// Holds once movement has come to rest. Counts are compared first, so a card left over on the
    /// pitch fails even if all expected ones are in place.
    /// </summary>
    static void AssertShows(PitchReplay views, GameModel game)
    {
        var grid = views.Pitch.Grid;
        var cards = views.Object.FindAll<PitchCardViewModel>().Where(card => card.IsLive).ToList();
        var expected = game.Teams.SelectMany(team => team.Cards).Where(card => card.Position != null).ToList();
        Assert.Equal(expected.Count, cards.Count);
        foreach (var card in expected)
        {
            // Both teams number their cards alike, so the side is needed beside the index to find
            // a single view.
            var view = cards.Single(view => view.Model!.IsPlayerCard == card.IsPlayer && view.Model.CardIndex == card.CardIndex);
            AssertNear(grid.GetSlot(card.IsPlayer, card.Position!.Value)!.GetCardTransform(), view, 20);
        }
        foreach (var (hand, team) in new[] { (views.PlayerHand, game.PlayerTeam), (views.OpponentHand, game.OpponentTeam) })
        {
            // Compares the order as well as the cards: the hand in the state runs from left to
            // right on the screen.
            Assert.Equal(team.State.Hand, CardsOf(hand).Select(card => card.Model!.CardIndex));
            Assert.All(CardsOf(hand), card => AssertNear(card, card.Body, 1));
        }
        var ball = game.State.Ball;
        // A negative team means that nobody has the ball, which then lies in midfield. Otherwise
        // comparing with PlayerIndex turns the team's number into own or opposing side.
        var anchor = ball.Team < 0
            ? grid.GetMidfieldTransform()
            : grid.GetSlot(ball.Team == game.PlayerIndex, ball.Position)!.GetBallTransform();
        AssertNear(anchor, views.Pitch.Ball, 40);
    }

    /// <summary>
    /// Compares the middles as seen on the stage, so the two may hang in different branches of the
    /// scene.
    /// </summary>
    static void AssertNear(SceneObject place, SceneObject thing, float within) =>
        Assert.True(Vector2.Distance(place.StageMiddle, thing.StageMiddle) < within, $"{thing.Path} is not at {place.Path}.");
}
