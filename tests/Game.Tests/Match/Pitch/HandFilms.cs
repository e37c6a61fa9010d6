/*
 * Plays the real client through short scenes with the cards of a hand and saves films and stills
 * for a person to look at; no method asserts anything about them, and they run only when asked for
 * explicitly. Each method picks a moment of the recorded match by a condition, waits for the
 * pictures, then drives the pointer and saves what is seen under a name of its own.
 */
using Fieldmark.Engine;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Pitch;

/// <summary>Pictures and films of a full hand that is read and played from, as small as the usual window shows it.</summary>
public class HandFilms
{
    const float UsualWindow = 546 / Stage.Width;

    static readonly SKRect Hand = new(0, 900, Stage.Width, Stage.Height);

    [Theory(Explicit = true)]
    [InlineData(6)]
    [InlineData(7)]
    public void Film_a_full_hand_that_is_read(int cards)
    {
        using var match = new MatchMoment(game => game.PlayerTeam.Hand.Length == cards && game.PlayerTeam.Hand.Any(card => card.CanPlace));
        var (game, input, stage) = (match.Game, match.Game.Runtime.Input, match.Game.Runtime.Stage);
        game.WaitForPictures();
        // The two ends and the middle of the fan: places 0, 3 and 5 for six cards, 0, 3 and 6 for
        // seven.
        foreach (var place in new[] { 0, cards / 2, cards - 1 })
        {
            // Looked up by CardIndex, because a place in the hand says nothing about which view
            // shows that card.
            var card = match.Card(card => card.CardIndex == match.Model.PlayerTeam.Hand[place].CardIndex);
            input.Move(0, stage.ToWindow(game.PlaceOf(card)));
            game.SaveFilm($"hand-{cards}-{place}-hover", 0.3, 6, Hand);
            game.Step(0.3);
            game.SavePicture($"hand-{cards}-{place}-hover", UsualWindow);
            game.Press(game.PlaceOf(card));
            game.SaveFilm($"hand-{cards}-{place}-held", 0.6, 9, Hand);
            game.SavePicture($"hand-{cards}-{place}-held", UsualWindow);
            game.Release();
            game.Step(0.5);
        }
    }

    [Fact(Explicit = true)]
    public void Film_a_closer_look_with_an_unsteady_hand()
    {
        using var match = new MatchMoment(DragJourneys.HasEveryChoice);
        match.Game.WaitForPictures();
        var card = match.Card(card => card.CanPlace);
        var start = match.Game.PlaceOf(card);
        match.Game.Hold(card);
        // The pointer drifts while the button stays down: after one second it is 60 to the right
        // of the start and 30 above it.
        match.Game.SaveFilm("hand-drift", 1, 12, Hand, time =>
            match.Game.Runtime.Input.Move(0, match.Game.Runtime.Stage.ToWindow(start + new SKPoint(60 * time, -30 * time))));
    }

    [Fact(Explicit = true)]
    public void Film_a_second_card_taken_up_at_once()
    {
        // The slot at row 2, column 1 must be empty, since the first card is dropped there, and
        // another playable card must be left over to take up.
        using var match = new MatchMoment(game => game.PlayerTeam.Hand.Count(card => card.CanPlace) > 2
            && game.PlayerTeam.ActiveCards[2][1].Card == null);
        var game = match.Game;
        game.WaitForPictures();
        match.AcceptActions();
        var first = match.Card(card => card.CanPlace);
        // Kept from before the drag, as both the search for the second card and the new state need
        // it.
        var index = first.Model!.CardIndex;
        game.Drag(first, match.Slot(new(new(2, 1))));
        var second = match.Card(card => card.CardIndex != index && match.Model.PlayerTeam.Cards[card.CardIndex].CanPlace);
        game.Press(game.PlaceOf(second));
        game.MoveTo(new SKPoint(60, 500));
        // The answer comes while the second card is held. GoOn starts from a copy of the first
        // state, so the move has to be written into it here, and it can be called once for each
        // match.
        match.GoOn(state =>
        {
            var team = state.Teams[0];
            team.Hand = [.. team.Hand.Where(card => card != index)];
            team.ActiveCards[2][1] = index;
            state.InputRequired!.Id = "next";
        });
        game.SaveFilm("hand-next", 2, 12);
        game.Release();
        game.SaveFilm("hand-next-dropped", 0.6, 6);
    }
}
