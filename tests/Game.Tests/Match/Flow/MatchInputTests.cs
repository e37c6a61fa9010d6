/*
 * Tests how the match screen treats taps and drags while the server is slow, refuses an action or
 * moves on to another state. Each test opens a MatchMoment at a recorded state that fits its
 * condition, acts on the screen and then plays the server's part: RefuseActions and AcceptActions
 * settle the answer, GoOn changes the state. It then steps until the screen has caught up and
 * reads the actions sent, the widgets still open or the log. New requests carry the id "next",
 * which tells them from the one before.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Match.Recorded;
using Fieldmark.Game.Tests.Match.Pitch;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>What becomes of the player's input when the server refuses it, or moves on.</summary>
public sealed class MatchInputTests
{
    static readonly FieldPosition Corner = new(new(0, 1));

    [Fact]
    public void A_card_lands_before_the_server_answers_and_comes_back_when_it_refuses()
    {
        using var match = new MatchMoment(CanPlace);
        // The index is kept, since the card is looked up in the hand again after it has come back.
        var (game, card) = (match.Game, match.Card(card => card.CanPlace).Model!.CardIndex);
        match.RefuseActions();

        game.Drag(match.Card(held => held.CardIndex == card), match.Slot(Corner));
        // Checked before the refusal is shown: the card stands in the corner though the server has
        // not accepted it.
        match.OnPitch(placed => placed is { IsPlayerCard: true } && placed.CardIndex == card && placed.Position == Corner);
        game.StepUntil(() => match.Screen.Difference(match.Model.State, 0) == null, "The state from before");
        game.See(game.Runtime.Texts.Get("errors.illegal_action.description"));

        match.AcceptActions();
        // CanPlace is asked again, so the card has to be playable once more and not merely back.
        game.Drag(match.Card(held => held.CardIndex == card && held.CanPlace), match.Slot(Corner));
        Assert.Equal(card, (int)match.Action()["card"]!);
    }

    [Fact]
    public void Two_answers_in_one_frame_are_one()
    {
        using var match = new MatchMoment(CanPlace);
        var place = match.Game.PlaceOf(match.Screen.TurnControls.YieldButton);

        // No step lies between this press and release and the tap that follows, so both answers
        // fall into the same frame.
        match.Game.Runtime.Input.Press(0, place);
        match.Game.Runtime.Input.Release(0, place);
        match.Game.Tap(place);

        Assert.Equal("yield", (string?)match.Action()["actionType"]);
        // Leaves time for a second call to go out, which the log would then show.
        match.Game.Step(1);
        Assert.Single(match.Game.Log.All, line => line.Contains("gRPC: Starting gRPC call") && line.Contains("/Action"));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void A_card_s_detail_closes_when_the_player_is_asked_anew_but_not_while_the_opponent_plays(int player, bool staysOpen)
    {
        // Team 0 is asked in both rows. As player 0 he is the one asked anew and the card closes;
        // as player 1 he watches the opponent's turn and it stays open.
        using var match = new MatchMoment(game => game.State.InputRequired?.TeamIndex == 0 && game.State.Phase != null, player);
        match.Game.Tap(match.Card(_ => true));
        var detail = match.Game.See<DetailCardViewModel>();

        match.GoOn(state =>
        {
            state.InputRequired = new() { Id = "next", TeamIndex = 0, Type = InputRequired.ChooseAction };
            state.TurnNumber = 9;
        });
        // The model shows the turn number one higher than the state, so 10 here means that the
        // state with 9 has arrived.
        match.Game.StepUntil(() => match.Screen.TurnControls.Model!.TurnNumber == 10);

        Assert.Equal(staysOpen, detail.IsLive);
    }

    [Fact]
    public void A_card_that_is_opened_as_the_turn_begins_can_use_its_ability()
    {
        // The player is team 1 while team 0 is to move, so that his own turn can begin with GoOn.
        using var match = new MatchMoment(
            game => game.State.InputRequired?.TeamIndex == 0 && game.PlayerTeam.ActiveCards.Any(column => column[0].Card != null),
            player: 1);
        var card = match.OnPitch(card => card is { IsPlayerCard: true, Position.Goalkeeper: false });
        var index = card.Model!.CardIndex;
        match.GoOn(state =>
        {
            var team = state.Teams[1];
            (team.Energy, team.Hand, team.Deck) = (9, [.. team.Hand, team.Deck[0]], team.Deck[1..]);
            team.Cards[index].Abilities = new() { ["ability"] = new() { Type = AbilityType.Activate } };
            // The payload lists the allowed abilities by card index; index and key must be those
            // given to the card above.
            state.InputRequired = new()
            {
                Id = "next", TeamIndex = 1, Type = InputRequired.ChooseAction,
                Payload = new JObject { ["possibleAbilities"] = new JObject { [$"{index}"] = new JArray("ability") } },
            };
        });
        match.Game.StepUntil(() => match.Screen.TurnControls.Model!.PlayerTurn);

        match.Game.Tap(card);
        match.Game.Tap(match.Game.See<AbilityKeyActivateViewModel>().Button);

        // The id must be that of the new request: an action with the old one would answer a
        // question that is over.
        Assert.Equal(("ability", "next"), ((string?)match.Action()["abilityId"], (string?)match.Action()["id"]));
    }

    [Theory]
    [InlineData(null, "first", true)]
    [InlineData(1, "second", false)]
    public void Only_the_ability_that_a_card_opens_with_is_counted(int? chosen, string activated, bool isCounted)
    {
        using var match = new MatchMoment(CanPlace);
        var card = match.Model.PlayerTeam.Hand[0].CardIndex;
        match.GoOn(state =>
        {
            (state.TurnNumber, state.Teams[0].Energy) = (9, 9);
            state.Teams[0].Cards[card].Abilities = new()
            {
                ["first"] = new() { Type = AbilityType.Activate }, ["second"] = new() { Type = AbilityType.Activate },
            };
            state.InputRequired = new()
            {
                Id = "next", TeamIndex = 0, Type = InputRequired.ChooseAction,
                Payload = new JObject { ["possibleAbilities"] = new JObject { [$"{card}"] = new JArray("first", "second") } },
            };
        });
        match.Game.StepUntil(() => match.Screen.TurnControls.Model!.TurnNumber == 10);

        // An opened card shows its first ability. The row with null uses that one; the row with 1
        // taps the second icon before, as ElementAt counts from 0.
        match.Game.Tap(match.Card(shown => shown.CardIndex == card));
        if (chosen is { } number)
            match.Game.Tap(match.Game.See<DetailCardViewModel>().Object.FindAll<AbilityKeyIconViewModel>().ElementAt(number));
        match.Game.Tap(match.Game.See<AbilityKeyActivateViewModel>().Button);

        Assert.Equal(activated, (string?)match.Action()["abilityId"]);
        // Both abilities reach the server, but only the first leaves this line in the log.
        Assert.Equal(isCounted, match.Game.Log.All.Any(line => line.Contains("energy_ability_activated")));
    }

    [Theory]
    [InlineData("goal")]
    [InlineData("strike")]
    [InlineData("concession")]
    [InlineData("half-time")]
    [InlineData("attack without a duel")]
    public void An_open_card_hides_no_big_moment(string moment)
    {
        // The opponent is to move, so no new request to the player can be what closes the card; it
        // has to be the moment.
        using var match = new MatchMoment(game => game.State.InputRequired?.TeamIndex == 0 && game.State.Phase != null, player: 1);
        match.Game.Tap(match.Card(_ => true));
        var detail = match.Game.See<DetailCardViewModel>();

        match.GoOn(state =>
        {
            switch (moment)
            {
                case "goal": state.Teams[0].Goals++; break;
                case "strike": state.Teams[0].Strikes++; break;
                case "concession": state.TeamConceded = new("flag", 0); break;
                case "attack without a duel": state.Banner = new() { Id = "skipped", Type = BannerType.AttackSkipped }; break;
                default: state.HalfTimeState = new() { Id = "break", Type = HalfTimeType.HalfTime }; break;
            }
        });

        match.Game.StepUntil(() => !detail.IsLive, "the card put away");
    }

    [Fact]
    public void A_card_that_is_opened_while_a_ribbon_passes_stays_open_after_it()
    {
        // The ribbon is already there when the card is opened, unlike a banner that arrives later
        // and puts the card away.
        using var match = new MatchMoment(game => game.State.Banner?.Type == BannerType.AttackSkipped);
        match.Game.Tap(match.Card(_ => true));
        var detail = match.Game.See<DetailCardViewModel>();

        match.GoOn(state => (state.Banner, state.TurnNumber) = (null, 9));
        match.Game.StepUntil(() => match.Screen.TurnControls.Model!.TurnNumber == 10);

        Assert.True(detail.IsLive);
    }

    [Fact]
    public void The_turn_ends_also_when_that_is_pressed_before_the_last_move_was_answered()
    {
        using var match = new MatchMoment(CanPlace);
        match.Game.Drag(match.Card(card => card.CanPlace), match.Slot(Corner));
        // The button is pressed while the placement is unanswered. Only the placement may go out
        // now; the yield waits for the next request.
        match.Game.Tap(match.Screen.TurnControls.YieldButton);
        match.Game.Step(1);
        Assert.Equal("placeCard", (string?)match.Action()["actionType"]);

        // The payload is kept and only the id is new, which is enough to let the waiting yield go
        // out.
        match.GoOn(state => state.InputRequired = new()
        {
            Id = "next", TeamIndex = 0, Type = InputRequired.ChooseAction, Payload = state.InputRequired!.Payload,
        });

        match.Game.StepUntil(() => match.Actions.Count() == 2, "the end of the turn");
        Assert.Equal("yield", (string?)match.Actions.Last()["actionType"]);
    }

    [Fact]
    public void Whoever_ended_his_turn_after_a_move_that_is_refused_may_move_again()
    {
        using var match = new MatchMoment(CanPlace);
        // Holds the answer back, so that the yield is certainly pressed before the refusal
        // arrives.
        var answer = new TaskCompletionSource();
        match.RefuseActions(answer.Task);
        match.Game.Drag(match.Card(card => card.CanPlace), match.Slot(Corner));
        match.Game.Tap(match.Screen.TurnControls.YieldButton);

        answer.SetResult();

        match.Game.See(match.Game.Runtime.Texts.Get("errors.illegal_action.description"));
        match.Game.Step(1);
        // One call means that the waiting yield was dropped with the refused move, not sent after
        // it.
        Assert.Single(match.Game.Log.All, line => line.Contains("gRPC: Starting gRPC call") && line.Contains("/Action"));
        Assert.True(match.Screen.TurnControls.YieldButton.Interactable);
    }

    [Fact]
    public void Whoever_tried_to_give_up_in_vain_can_still_end_a_turn_that_has_begun_meanwhile()
    {
        using var match = new MatchMoment(game => CanPlace(game) && game.State.CanSurrender);
        var (game, controls, answer) = (match.Game.Expect("illegal_action"), match.Screen.TurnControls, new TaskCompletionSource());
        match.RefuseActions(answer.Task);
        game.Tap(controls.SurrenderButton);
        game.Tap("Give up");
        match.GoOn(state => state.InputRequired = new()
        {
            Id = "next", TeamIndex = 0, Type = InputRequired.ChooseAction, Payload = state.InputRequired!.Payload,
        });
        game.StepUntil(() => controls.Model!.RequestId == "next", "the next request");
        game.Tap(controls.YieldButton);
        // The press locks the button; the refusal of the surrender has to unlock it, though the
        // surrender belongs to the request before.
        Assert.False(controls.YieldButton.Interactable);

        answer.SetResult();

        game.StepUntil(() => controls.YieldButton.Interactable, "the button to end the turn");
    }

    [Fact]
    public void Whoever_thinks_about_giving_up_sees_his_time_run()
    {
        using var match = new MatchMoment(game => CanPlace(game) && game.State.CanSurrender);

        match.Game.Tap(match.Screen.TurnControls.SurrenderButton);
        match.Game.See("Give up");
        match.Game.Step(1);

        Assert.Contains(match.Game.Runtime.Scenes.FindAll<TimeRing>(), ring => ring.Object.IsSeen());
    }

    [Fact]
    public void The_question_about_a_discard_ends_with_its_request_and_the_card_goes_back()
    {
        // Looked up first because the match must be opened as the team that is asked to discard.
        var moment = RecordedMatch.First(game => game.State.InputRequired?.Type == InputRequired.DiscardCard);
        using var match = new MatchMoment(game => game.State == moment.State, moment.State.InputRequired!.TeamIndex);
        var card = match.Card(card => card.CanDiscard);
        match.Game.Drag(card, match.Screen.DiscardZone);
        var question = match.Game.See<DiscardConfirmationScreenViewModel>();

        match.GoOn(state => state.InputRequired = null);

        match.Game.StepUntil(() => !question.IsLive && !card.IsLifted, "The card back in the fan");
        // Dropping the card only brought up the question, and the request ended before an answer,
        // so nothing may have been sent.
        Assert.False(match.HasActed);
    }

    [Fact]
    public void Whoever_comes_back_to_a_match_sees_no_old_goal()
    {
        using var match = new MatchMoment(game => CanPlace(game) && game.State.Teams.Any(team => team.Goals > 0));

        // No step is taken first: goals from before must already be part of what the screen shows.
        Assert.Null(match.Screen.Difference(match.Model.State, 0));
        // A celebration lying over the button would keep the pointer from it.
        Assert.NotNull(new Pointer(match.Game.Runtime).Reach(match.Screen.TurnControls.YieldButton));
    }

    static bool CanPlace(GameModel game) => game.PlayerTeam.Hand.Any(card => card.CanPlace);
}
