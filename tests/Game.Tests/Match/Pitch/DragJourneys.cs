/*
 * Plays mouse gestures on the match screen and checks where cards and ball go, which sounds are
 * heard and which action is sent. A test opens a MatchMoment with a predicate that finds a game
 * offering the needed moves, then presses, moves and releases in stage coordinates. StepUntil lets
 * time run until an expected condition holds, after which the test reads Heard, LitSlots or
 * Action. Flicks go straight to the input instead, so that no frame passes between press and
 * release. HasEveryChoice, CanSwap and Neighbours also serve the films of the same gestures.
 */
using System.Numerics;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Pitch;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Pitch;

/// <summary>What the mouse does to cards and ball, in the real match screen.</summary>
public class DragJourneys
{
    /// <summary>
    /// The sound of a refused gesture. Tests look for it in Heard to tell a refusal from a gesture
    /// that was merely called off.
    /// </summary>
    const string Refused = "NOT_ALLOWED";

    static readonly FieldPosition BackRight = new(new(2, 1));
    /// <summary>
    /// A point on the stage where a drop hits no slot, used to carry something away without playing
    /// it.
    /// </summary>
    static readonly SKPoint BesideTheSlots = new(60, 500);

    /// <summary>The player can place some of his cards, move others, and pass.</summary>
    internal static bool HasEveryChoice(GameModel game) => game.PlayerTeam is var team
        && team.Hand.Any(card => card.CanPlace) && team.Hand.Any(card => !card.CanPlace && !card.CanSkillBoost && !card.CanPlaceGoalkeeper)
        && team.Cards.Any(card => card.CanMove) && team.Cards.Any(card => card.ValidReceiver);

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_card_follows_the_pointer_at_once_glides_home_from_beside_the_slots_and_lands_on_one(int player)
    {
        using var match = new MatchMoment(HasEveryChoice, player);
        var (game, card) = (match.Game, match.Card(card => card.CanPlace));
        // Kept from the hand, because the card is found again on the pitch by this index after the
        // drop.
        var index = card.Model!.CardIndex;

        // At a slant, over the neighbour.
        game.Press(game.PlaceOf(card));
        game.MoveTo(game.PlaceOf(card) + new SKPoint(110, -30), TestGame.Frame);
        // Lifting a card that can be placed lights six slots.
        Assert.Equal(6, match.LitSlots.Count());
        // Half a second on the way is long enough to show that a card in motion neither opens the
        // preview nor repeats its sound.
        game.MoveTo(new SKPoint(card.Home.Centre.X, 400), 0.5);
        Assert.DoesNotContain("UI_CARD_EXPAND_SMALL", match.Heard);
        Assert.Single(match.Heard, "UI_CARD_MOVE");
        game.MoveTo(BesideTheSlots, TestGame.Frame);
        // After a single frame the drawn card must be within one unit of the pointer; a card that
        // eases towards it would lag behind.
        Assert.True(Vector2.Distance(BesideTheSlots, MatchMoment.Seen(card)) < 1);

        game.Release();
        // Read right after the release at height 500: the card must still be near that place,
        // which rules out a jump home to the hand.
        Assert.InRange(MatchMoment.Seen(card).Y, 480, 800);
        game.StepUntil(() => !card.IsLifted, "the card back in the hand");
        // Compares the place of the object with the place where the card is drawn. They part while
        // it is carried and must agree again at the end.
        Assert.True(Vector2.Distance(card.Object.StageMiddle, MatchMoment.Seen(card)) < 1);
        Assert.Single(match.Heard, Refused);
        Assert.Empty(match.LitSlots);
        Assert.False(match.HasActed);

        game.Drag(card, match.Slot(BackRight));
        var dropped = game.Runtime.Time.Now;
        game.StepUntil(() => match.Heard.Contains("UI_CARD_LAND"), "the card on its slot");
        // The landing is timed from the drop, so both a card that snaps into place and one that
        // dawdles fail.
        Assert.InRange(game.Runtime.Time.Now - dropped, 0.25, 0.42);
        Assert.Equal(BackRight, match.OnPitch(card => card.IsPlayerCard && card.CardIndex == index).Model!.Position);
        Assert.Equal(("placeCard", index), ((string?)match.Action()["actionType"], (int)match.Action()["card"]!));
        // Still the one refusal from the drop beside the slots; the good drop must not add
        // another.
        Assert.Single(match.Heard, Refused);
    }

    [Theory]
    [InlineData("placeCard")]
    [InlineData("moveCard")]
    [InlineData("passBall")]
    public void A_flick_that_is_over_within_one_frame_counts(string action)
    {
        using var match = new MatchMoment(HasEveryChoice);
        var receiver = match.Model.PlayerTeam.Cards.First(card => card.ValidReceiver).Position!.Value;
        var mover = match.OnPitch(card => card.CanMove);
        // The other row of the same column. With rows 0 and 1, 1 - Y turns 0 into 1 and 1 into 0.
        var behind = mover.Model!.Position.Position with { Y = 1 - mover.Model.Position.Position.Y };
        var (thing, target) = action switch
        {
            "placeCard" => (match.Card(card => card.CanPlace).Object, BackRight),
            "moveCard" => (mover.Object, new FieldPosition(behind)),
            _ => (match.Screen.Pitch.Ball.Object, receiver),
        };
        var (input, stage) = (match.Game.Runtime.Input, match.Game.Runtime.Stage);
        // Goes to the input directly, with no step of time before the release. No move event comes
        // between them either, so the drop has to be worked out from the release point alone.
        input.Press(0, stage.ToWindow(match.Game.PlaceOf(thing)));
        input.Release(0, stage.ToWindow(match.Slot(target).StageMiddle));
        Assert.Equal(action, (string?)match.Action()["actionType"]);
        Assert.DoesNotContain(Refused, match.Heard);
    }

    [Fact]
    public void A_touch_of_a_card_or_the_ball_is_heard_before_anything_moves()
    {
        using var match = new MatchMoment(HasEveryChoice);
        foreach (var thing in new[] { match.Card(card => card.CanPlace).Object, match.Screen.Pitch.Ball.Object })
        {
            // The sounds of the first round would otherwise be counted in the second.
            match.Heard.Clear();
            match.Game.Press(match.Game.PlaceOf(thing));
            Assert.Equal(["UI_CARD_TAP"], match.Heard);
            match.Game.Release();
            // A press and release without movement is a click, which can open the detail view of a
            // card. Escape and half a second clear the screen before the ball is pressed.
            match.Game.Key("Escape");
            match.Game.Step(0.5);
        }
    }

    [Fact]
    public void Whoever_plays_the_next_card_too_soon_is_not_told_to_wait_for_his_turn()
    {
        using var match = new MatchMoment(HasEveryChoice);
        var (game, card) = (match.Game, match.Card(card => card.CanPlace));
        game.Drag(card, match.Slot(BackRight));
        // Waits for the moment between sending the move and its answer, the only time in which a
        // second card comes too soon.
        game.StepUntil(() => match.Screen.TurnControls.Model is { HasActed: true }, "his move on its way");
        var next = match.Card(next => next.CardIndex != card.Model!.CardIndex);
        game.Drag(next, match.Slot(BackRight));
        // The second drop is refused by sound only. The text would be wrong here, since it still
        // is his turn.
        Assert.Contains(Refused, match.Heard);
        Assert.False(game.Shows("Wait for your turn."));
    }

    /// <summary>
    /// With atOnce the thing is taken up before the first move has shown its effect, otherwise
    /// after it. In both cases it is still held when the next request arrives.
    /// </summary>
    [Theory]
    [InlineData("moveCard", true)]
    [InlineData("moveCard", false)]
    [InlineData("passBall", true)]
    [InlineData("passBall", false)]
    public void What_is_taken_up_before_the_last_move_is_answered_is_played_after_it(string action, bool atOnce)
    {
        using var match = new MatchMoment(HasEveryChoice);
        var (game, mover, ball) = (match.Game, match.OnPitch(card => card.CanMove), match.Screen.Pitch.Ball);
        var place = mover.Model!.Position.Position;
        var (thing, target) = action == "moveCard"
            ? (mover.Object, new FieldPosition(place with { Y = 1 - place.Y }))
            : (ball.Object, match.Model.PlayerTeam.Cards.First(card => card.ValidReceiver).Position!.Value);

        game.Drag(match.Card(card => card.CanPlace), match.Slot(BackRight));
        if (!atOnce)
            game.StepUntil(() => ball.Model is { CanPass: false }, "his move on its way");
        // Taken up here but dropped only after the new request, so the drag has to survive the
        // models changing underneath it.
        game.Press(game.PlaceOf(thing));
        game.MoveTo(BesideTheSlots);
        // In the case of atOnce this is where the ball stops being passable, with the thing
        // already in hand. In the other case the condition holds already.
        game.StepUntil(() => ball.Model is { CanPass: false }, "his move on its way");
        match.AskAnew(team: 0);
        game.StepUntil(() => ball.Model is { CanPass: true }, "the next request");
        game.MoveTo(match.Slot(target).StageMiddle);
        game.Release();

        game.StepUntil(() => match.Actions.Count() == 2, "the second move");
        // The second action must carry the id "next" and not that of the first request, or it
        // would answer a question that is already settled.
        Assert.Equal((action, "next"), ((string?)match.Actions.Last()["actionType"], (string?)match.Actions.Last()["id"]));
    }

    [Fact]
    public void A_card_that_can_move_stays_outlined_from_one_move_to_the_next_and_no_longer()
    {
        using var match = new MatchMoment(HasEveryChoice);
        var (game, card) = (match.Game, match.OnPitch(card => card.CanMove));
        var outline = card.Object.FindAll<TargetOutline>().Single();

        game.Drag(match.Card(card => card.CanPlace), match.Slot(BackRight));
        game.StepUntil(() => card.Model is { CanMove: false }, "his move on its way");
        // The card can't be moved at this moment, yet the outline stays, so it doesn't flicker
        // between two moves of the same player. Only the request to the other team puts it out.
        Assert.True(outline.IsLive);
        match.AskAnew(team: 1);
        game.StepUntil(() => !outline.IsLive, "no outline in the opponent's turn");
    }

    [Fact]
    public void A_flick_onto_the_discard_zone_counts_too()
    {
        using var match = new MatchMoment(game => game.PlayerTeam.Hand.Any(card => card.CanDiscard));
        var (input, stage) = (match.Game.Runtime.Input, match.Game.Runtime.Stage);
        // As with the flicks onto slots, press and release follow each other without a frame
        // between.
        input.Press(0, stage.ToWindow(match.Game.PlaceOf(match.Card(card => card.CanDiscard))));
        input.Release(0, stage.ToWindow(match.Screen.DiscardZone.Object.StageMiddle));
        // The drop leads to a question and not straight to an action, so the test looks for one of
        // the answers.
        match.Game.See("Keep it");
        Assert.DoesNotContain(Refused, match.Heard);
    }

    [Fact]
    public void A_closer_look_stays_while_the_hand_trembles_and_opens_for_good_by_a_double_click()
    {
        using var match = new MatchMoment(HasEveryChoice);
        var (game, card) = (match.Game, match.Card(card => card.CanPlace));
        var place = game.PlaceOf(card);
        game.Hold(card);
        // A shift of (60, -40) is about 72 units and must not end the preview; the move to the far
        // point below must.
        game.MoveTo(place + new SKPoint(60, -40));
        Assert.True(match.Screen.PlayerHand.IsPreviewing);
        game.MoveTo(BesideTheSlots);
        Assert.False(match.Screen.PlayerHand.IsPreviewing);
        game.Release();
        game.StepUntil(() => !card.IsLifted, "the card back in the hand");

        // Covers quick and slow double clicks. Each must open exactly one detail view, which is
        // closed again before the next round.
        foreach (var pause in new[] { 0.15, 0.25, 0.35 })
        {
            game.DoubleClick(place, pause);
            game.Step(0.5);
            Assert.Single(game.Seen<DetailCardViewModel>());
            game.Key("Escape");
            game.Step(0.5);
        }
        match.Heard.Clear();
        // Nothing is open any more, so this Escape must stay silent.
        game.Key("Escape");
        Assert.Empty(match.Heard);
    }

    [Fact]
    public void The_ball_is_not_in_the_way_of_a_card_that_is_carried()
    {
        using var match = new MatchMoment(HasEveryChoice);
        var (game, ball) = (match.Game, match.Screen.Pitch.Ball.Object);
        game.Press(game.PlaceOf(match.Card(card => card.CanPlace)));
        game.MoveTo(BesideTheSlots);
        // Asks what lies at the middle of the ball while a card is carried. If it were the ball,
        // it would catch the pointer meant for the slot beneath.
        Assert.NotEqual(ball, game.Runtime.Input.FindAt(ball.StageMiddle));
        game.Release();
        game.StepUntil(() => game.Runtime.Input.FindAt(ball.StageMiddle) == ball, "the ball to be taken again");
    }

    [Fact]
    public void A_card_is_previewed_while_it_is_held_and_opened_by_a_click_that_drifts()
    {
        using var match = new MatchMoment(HasEveryChoice);
        var (game, hand) = (match.Game, match.Screen.PlayerHand);
        // The opposite of the other tests: a card that can't be played, for which dragging has no
        // meaning.
        var card = match.Card(card => !card.IsPlayable);
        var place = game.PlaceOf(card);

        game.Hold(card);
        Assert.True(hand.IsPreviewing);
        game.MoveTo(BesideTheSlots);
        Assert.False(hand.IsPreviewing);
        // The pointer is at height 500 while the card must stay below 1500; heights grow
        // downwards.
        Assert.True(MatchMoment.Seen(card).Y > 1500, "A card that can't be played stays in the hand.");
        game.MoveTo(place);
        Assert.True(hand.IsPreviewing);
        game.Release();
        Assert.False(hand.IsPreviewing);
        // One sound for the first preview and one for its return when the pointer came back to the
        // card.
        Assert.Equal(2, match.Heard.Count(sound => sound == "UI_CARD_EXPAND_SMALL"));
        Assert.Empty(game.Seen<DetailCardViewModel>());

        // A drift of (7, -9) is about 11 units within a tenth of a second and still has to count
        // as a click.
        game.Drag(place, place + new SKPoint(7, -9), 0.1);
        game.See<DetailCardViewModel>();
    }

    [Fact]
    public void The_card_under_the_mouse_rises_and_the_others_stay_bright_while_it_is_carried()
    {
        // Two cards that can be placed are needed: one to carry and one to watch.
        using var match = new MatchMoment(game => game.PlayerTeam.Hand.Count(card => card.CanPlace) > 1);
        var (game, card) = (match.Game, match.Card(card => card.CanPlace));
        var other = match.Card(other => other.CanPlace && other != card.Model);
        var (input, stage) = (game.Runtime.Input, game.Runtime.Stage);

        input.Move(0, stage.ToWindow(game.PlaceOf(card)));
        game.StepUntil(() => Rise(card) > 25, "the card risen");
        input.Move(0, stage.ToWindow(game.PlaceOf(other)));
        game.StepUntil(() => Rise(card) < 1 && Rise(other) > 25, "the other card risen instead");

        game.Press(game.PlaceOf(card));
        game.MoveTo(BesideTheSlots, 1.5);
        // In order: the other card isn't dimmed, it keeps its outline, and the carried card has
        // lost its own.
        Assert.Equal((false, true, false), (other.Body.IsDim, other.Body.IsOutlined, card.Body.IsOutlined));
        Assert.InRange(Rise(other), -1, 1);

        // The prediction asks the player for nothing, but the next state may.
        game.MoveTo(match.Slot(BackRight).StageMiddle, 0.1);
        game.Release();
        game.StepUntil(() => match.Heard.Contains("UI_CARD_LAND"), "the card on its slot");
        Assert.Equal((false, true), (other.Body.IsDim, other.Body.IsOutlined));

        // How far the card is drawn above the place of its object. Heights grow downwards, so a
        // card at rest at 1600 and drawn at 1570 has risen by 30.
        static float Rise(HandCardViewModel card) => card.Object.StageMiddle.Y - MatchMoment.Seen(card).Y;
    }

    [Fact]
    public void Pulling_at_a_card_that_cannot_be_moved_is_refused()
    {
        // The goalkeeper is left out, so that the predicate is met by a card in the field.
        using var match = new MatchMoment(game =>
            game.PlayerTeam.Cards.Any(card => card is { Position.Goalkeeper: false, CanMove: false }));
        match.Game.Drag(match.OnPitch(card => card is { IsPlayerCard: true, CanMove: false }).Object.StageMiddle, BesideTheSlots);
        Assert.Single(match.Heard, Refused);
    }

    [Fact]
    public void A_card_makes_way_for_one_that_is_held_over_it_and_comes_back()
    {
        using var match = new MatchMoment(HasEveryChoice);
        var (game, lying) = (match.Game, match.OnPitch(card => card.IsPlayerCard));
        var slot = lying.Object.StageMiddle;

        // Cards that can boost are passed over, because a boost is aimed at a card on the pitch
        // and this test needs a card competing for the slot.
        game.Press(game.PlaceOf(match.Card(card => card is { CanPlace: true, CanSkillBoost: false })));
        game.MoveTo(slot);
        // Nothing has been dropped yet; holding the card over the slot is enough to push the other
        // one more than 90 units away.
        game.StepUntil(() => Vector2.Distance(slot, lying.Object.StageMiddle) > 90, "the card pushed aside");
        game.MoveTo(BesideTheSlots);
        game.StepUntil(() => Vector2.Distance(slot, lying.Object.StageMiddle) < 1, "the card back on its slot");
        game.Release();
        Assert.False(match.HasActed);
    }

    [Fact]
    public void A_swap_is_shown_before_the_drop_and_called_off_by_going_back()
    {
        using var match = new MatchMoment(CanSwap);
        var (game, (moved, other)) = (match.Game, Neighbours(match));
        // Both places are noted before anything moves. Later the cards themselves no longer tell
        // where the slots are.
        var (here, there) = (moved.Object.StageMiddle, other.Object.StageMiddle);

        game.Press(here);
        game.MoveTo(there);
        game.StepUntil(() => Vector2.Distance(here, other.Object.StageMiddle) < 1, "the other card on the first one's slot");
        Assert.True(Vector2.Distance(there, moved.Object.StageMiddle) < 1);
        // Going back takes one frame and the release follows at once, so the other card is still
        // on the wrong slot. Calling off must work even then, without an action and without a
        // refusal.
        game.MoveTo(here, TestGame.Frame);
        game.Release();
        game.StepUntil(() => Vector2.Distance(there, other.Object.StageMiddle) < 1, "the other card back");
        Assert.False(match.HasActed);
        Assert.DoesNotContain(Refused, match.Heard);

        // This time the same way ends in a drop, and only now an action is sent.
        game.Drag(here, there);
        Assert.Equal("moveCard", (string?)match.Action()["actionType"]);
        // The elevation is checked along with the place, because a card that is still held up can
        // already be above its slot.
        game.StepUntil(() => moved.Object.Elevation < 17 && Vector2.Distance(there, moved.Object.StageMiddle) < 1, "the card lying there");
        Assert.True(Vector2.Distance(here, other.Object.StageMiddle) < 1);
    }

    [Fact]
    public void A_card_that_may_be_picked_can_still_be_read()
    {
        using var match = new MatchMoment(game => game.Teams.Any(team => team.Cards.Any(card => card.CanBeSelected)), player: 1);
        var (game, card) = (match.Game, match.OnPitch(card => card.CanBeSelected));
        game.Tap(card);
        Assert.True(card.Model!.IsSelected);
        game.Tap("Unselect");
        Assert.False(card.Model!.IsSelected);
        Assert.Empty(game.Seen<DetailCardViewModel>());

        // The card has a button of its own for reading. It opens the detail view where a tap on
        // the card itself would select it.
        game.Tap(card.Object.FindAll<ColliderButton>().First());
        game.See<DetailCardViewModel>();
        Assert.False(card.Model!.IsSelected);
        game.Key("Escape");
        game.StepUntil(() => !game.Seen<DetailCardViewModel>().Any(), "the pitch again");
        // A card that can't be selected needs no such button: the plain tap opens the detail view.
        game.Tap(match.OnPitch(card => !card.CanBeSelected));
        game.See<DetailCardViewModel>();
    }

    [Fact]
    public void Whoever_is_asked_for_a_card_on_the_pitch_can_give_up()
    {
        using var match = new MatchMoment(
            game => game.State.CanSurrender && game.Teams.Any(team => team.Cards.Any(card => card.CanBeSelected)), player: 1);
        match.Game.Tap(match.Screen.ActiveCardSelection.SurrenderButton);
        // The first button only asks; the concession is sent after this second tap.
        match.Game.Tap("Give up");
        // A concession is told by its "type", whereas moves are told by their "actionType".
        Assert.Equal("concede", (string?)match.Action()["type"]);
    }

    [Fact]
    public void A_remark_makes_way_for_a_goal()
    {
        // The player is 1 while input is required from team 0, so it isn't his turn and the drag
        // below brings up the remark.
        using var match = new MatchMoment(
            game => game.State.InputRequired?.TeamIndex == 0 && game.PlayerTeam.ActiveCards.Any(column => column[0].Card != null),
            player: 1);
        var (game, goal) = (match.Game, match.Game.Runtime.Texts.Get("goal.against"));
        game.Drag(match.OnPitch(card => card is { IsPlayerCard: true, Position.Goalkeeper: false }).Object.StageMiddle, BesideTheSlots);
        game.See("Wait for your turn.");
        // Team 0 is the opponent of player 1, which is why the text for a goal against him is
        // expected.
        match.GoOn(state => state.Teams[0].Goals++);
        game.StepUntil(() => game.Shows(goal), "the goal");
        Assert.False(game.Shows("Wait for your turn."));
    }

    [Fact]
    public void A_pass_to_nobody_is_refused_and_leaves_no_line()
    {
        using var match = new MatchMoment(HasEveryChoice);
        var game = match.Game;
        game.Press(game.PlaceOf(match.Screen.Pitch.Ball));
        // A lit slot stands for each player who can receive the ball, and for nobody else.
        Assert.Equal(match.Model.PlayerTeam.Cards.Count(card => card.ValidReceiver), match.LitSlots.Count());
        // Released where it was pressed, the ball was only touched: the lights go out and no
        // refusal is heard.
        game.Release();
        Assert.Empty(match.LitSlots);
        Assert.DoesNotContain(Refused, match.Heard);

        game.Press(game.PlaceOf(match.Screen.Pitch.Ball));
        // An opponent's card is a target that the pass can't have. The line is drawn there all the
        // same, and the refusal comes with the drop.
        game.MoveTo(match.OnPitch(card => !card.IsPlayerCard).Object.StageMiddle);
        var line = match.Screen.Object.FindAll<PassLine>().Single();
        Assert.True(line.IsLive);
        game.Release();
        Assert.False(line.IsLive);
        Assert.Contains(Refused, match.Heard);
        Assert.False(match.HasActed);
    }

    [Fact]
    public void What_the_rules_refuse_is_answered_with_the_rule_and_a_sign_with_what_it_counts()
    {
        using var match = new MatchMoment(game => HasEveryChoice(game) && game.PlayerTeam.Cards.Any(card => IsFar(game, card.Position)));
        var (game, texts) = (match.Game, match.Game.Runtime.Texts);
        var far = match.OnPitch(card => card.IsPlayerCard && IsFar(match.Model, card.Position));
        var panel = match.Screen.PlayerPanel.Object.StageRect;

        // The same far card serves twice, first as a receiver out of reach and then as the target
        // for a goalkeeper who can't be played yet.
        game.Drag(match.Screen.Pitch.Ball, far);
        game.See(texts.Get("refused.PassTooFar"));
        game.Drag(match.Card(card => card is { IsPlayable: false, CardModel.DetailsModel.PlayerPosition: PlayerPosition.Goalkeeper }), far);
        game.See(texts.Get("refused.GoalkeeperWaits"));
        // Hits a sign on the panel by its distance from the panel's left edge, so it depends on
        // the layout of the panel.
        game.Tap(new SKPoint(panel.Left + 800, panel.MidY));
        game.See(texts.Get("hud.signs.discardPile"));
        game.StepUntil(() => !game.Shows(texts.Get("hud.signs.discardPile")), "the answer gone by itself");
        game.Tap(texts.Get("hud.phase.positioning"));
        game.See(texts.Get("hud.phase.allows.attack"));
        Assert.False(match.HasActed);

        // Far means more than one column from the ball: with the ball in column 0, column 2 is far
        // and column 1 is not. The pattern also rules out a card without a place and the
        // goalkeeper's slot.
        static bool IsFar(GameModel game, FieldPosition? place) =>
            place is { Goalkeeper: false, Position.X: var column } && Math.Abs(column - game.State.Ball.Position.X) > 1;
    }

    [Fact]
    public void The_camera_steps_back_for_the_goalkeeper_and_he_can_be_put_into_his_goal()
    {
        using var match = new MatchMoment(game => game.PlayerTeam.GoalkeeperSlot.ValidPlace);
        var (game, goal) = (match.Game, match.Slot(FieldPosition.GoalkeeperSlot()));
        game.Press(game.PlaceOf(match.Card(card => card.CanPlaceGoalkeeper)));
        game.MoveTo(new SKPoint(540, 1300));
        // The slot moves on the stage as the camera steps back, so its middle is only read for the
        // drop after this wait.
        game.StepUntil(() => goal.StageRect.Bottom < 1222, "the goalkeeper's slot above the table");
        game.MoveTo(goal.StageMiddle);
        game.Release();
        Assert.Equal("placeGoalkeeper", (string?)match.Action()["actionType"]);
        game.StepUntil(() => match.Heard.Contains("UI_CARD_GK_LAND"), "the goalkeeper in his goal");
        // The camera must not have come forward again at the moment of landing, or the goal would
        // be hidden just then.
        Assert.True(goal.StageRect.Bottom < 1222);
    }

    [Theory]
    [InlineData("highlightFirstPlaceCardRework", "academy.placeFirstCard")]
    [InlineData("highlightFirstPassRework", "academy.firstPass")]
    [InlineData("highlightMoveCardRework", "academy.moveCard")]
    public void What_a_lesson_asks_for_is_shown_until_the_player_has_acted(string cue, string key)
    {
        using var match = new MatchMoment(HasEveryChoice, cue: cue);
        var game = match.Game;
        // The hint is found by its text key, so a change of wording or language doesn't break the
        // test.
        game.See<Label>(label => label.LocText?.LocString?.Key == key);
        // The same card is placed whatever the lesson asks for: any of the three hints has to go
        // once the player has acted.
        game.Drag(match.Card(card => card.CanPlace), match.Slot(BackRight));
        game.StepUntil(() => !game.Seen<Label>().Any(label => label.LocText?.LocString?.Key == key), "the hint gone");
    }

    /// <summary>
    /// Asks for exactly three columns of two slots, with a card that can move in the first slot of
    /// the left column and a card in the first slot of the centre. The player's own ball may not be
    /// on that centre slot.
    /// </summary>
    internal static bool CanSwap(GameModel game) => game.PlayerTeam.ActiveCards is [[var left, _], [var centre, _], _]
        && left.Card is { CanMove: true } && centre.Card != null
        && (game.State.Ball.Team != game.PlayerIndex || game.State.Ball.Position != centre.Position);

    /// <summary>
    /// Finds the cards at (0, 0) and (1, 0), the two places that CanSwap has checked, so it belongs
    /// to moments picked with that predicate.
    /// </summary>
    internal static (PitchCardViewModel Left, PitchCardViewModel Centre) Neighbours(MatchMoment match) => (
        match.OnPitch(card => card.IsPlayerCard && card.Position == new FieldPosition(new(0, 0))),
        match.OnPitch(card => card.IsPlayerCard && card.Position == new FieldPosition(new(1, 0))));
}
