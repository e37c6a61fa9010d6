/*
 * Checks that the prompts of a match let a player give just the answers that are allowed. Most
 * tests look up a recorded moment at which the wanted request is open, tap or drag through the
 * real screen, and then compare the action that was sent with the card they chose. The wording of
 * an optional discard is checked on a bare stage instead, with a hand-made model.
 */
using Fieldmark.Client.Kit;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Match.Recorded;
using Fieldmark.Game.Tests.Match.Duel;
using Fieldmark.Game.Tests.Match.Pitch;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Prompts;

/// <summary>What a match asks, answered through the real client.</summary>
public class PromptJourneys
{
    [Fact]
    public void Offered_cards_can_be_confirmed_only_while_their_number_is_right()
    {
        using var match = Asked(game => new PickCardsSelectionModel(game).SelectionCardContainerModel.Models!.Count > 1);
        var game = match.Game;
        game.See("Take none");
        Assert.NotNull(match.Model.State.ActiveAbility);
        Assert.False(new AbilityBannerModel(match.Model, AbilityBannerType.Normal).Show, "No ribbon lies over the cards");
        var offered = game.Seen<SelectionCardViewModel>().ToList();

        game.Tap(offered[0]);
        game.Tap(offered[1]);
        game.See("Too many. Click one again to put it back.");
        Assert.False(match.Screen.PickCardsSelection.ConfirmButton.IsLive);
        // Tapping a chosen card again takes it out of the choice, so only the second is left and
        // the button can name it.
        game.Tap(offered[0]);
        game.Tap($"Take {offered[1].Model!.FullCardModel.DetailsModel.SecondName}");

        Assert.Equal(offered[1].Model!.CardReference.Card, (int)match.Action()["cards"]!.Single()["card"]!);
    }

    [Fact]
    public void A_card_on_the_pitch_is_picked_and_then_confirmed()
    {
        using var match = Asked(game => new ActiveCardSelectionModel(game) is { Show: true, SelectionOptional: false });
        var confirm = match.Screen.ActiveCardSelection.ConfirmButton;
        match.Game.See("Pick 1 card");
        // The button must be dead until a card is picked, or an empty answer could be sent.
        Assert.False(confirm.IsLive);
        var card = match.OnPitch(card => card.CanBeSelected);

        match.Game.Tap(card);
        match.Game.See("Confirm");
        match.Game.Tap(confirm);

        Assert.Equal(card.Model!.CardIndex, (int)match.Action()["cards"]!.Single()["card"]!);
    }

    [Fact]
    public void A_forced_discard_has_no_skip_and_asks_before_the_card_goes()
    {
        using var match = Asked(game => new DiscardSelectionModel(game) is { Show: true, Optional: false });
        var game = match.Game;
        var card = match.Card(card => card.CanDiscard);
        // Noted before the card is dropped, so that the comparison at the end doesn't depend on
        // what the view shows by then.
        var index = card.Model!.CardIndex;
        Assert.False(match.Screen.OptionalDiscardSelection.SkipButton.IsLive);

        // The first drop is called off with Escape and must send nothing; only the second is
        // confirmed.
        Drop(card);
        game.Key("Escape");
        game.StepUntil(() => !game.Shows("Keep it") && !card.IsLifted, "The card back in the hand");
        Assert.False(match.HasActed);
        Drop(card);
        game.Tap("Discard");

        Assert.Equal(index, (int)match.Action()["card"]!);

        // Returns once the question is on the screen, so the caller can answer it at once.
        void Drop(HandCardViewModel held)
        {
            game.Drag(held, match.Screen.DiscardZone);
            game.See("Keep it");
        }
    }

    [Fact]
    public void A_discard_that_is_no_must_does_not_read_like_one()
    {
        using var stage = new MomentStage<DiscardSelectionViewModel>();

        stage.View.Model = new(Show: true, Optional: true, Remaining: 1);
        stage.Step(0.5);

        Assert.Contains("You may discard 1 card", stage.Texts);
        Assert.Contains("Keep all", stage.Texts);
    }

    [Fact]
    public void The_button_that_ends_the_turn_shows_when_it_waits_for_the_server()
    {
        using var match = Asked(game => new TurnControlsModel(game, 10).CanYield);

        match.Game.Tap("End turn");
        Assert.Equal("yield", (string?)match.Action()["actionType"]);

        // The server already has the move here, so the ball must show while the next state is
        // still awaited.
        match.Game.StepUntil(() => match.Screen.TurnControls.Object.FindAll<LoadingBall>().Single().IsLive, "The rolling ball");
        Assert.False(match.Game.Shows("End turn"));
    }

    /// <summary>
    /// Chooses recording 0 if any of its states meets the request, and otherwise recording 1, which
    /// isn't searched here beforehand.
    /// </summary>
    static MatchMoment Asked(Func<GameModel, bool> request) => new(request, RecordedMatch.All(0).Any(request) ? 0 : 1);
}
