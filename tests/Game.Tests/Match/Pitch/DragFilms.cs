/*
 * Records mouse gestures on the match screen as films and stills for a person to judge; it asserts
 * nothing, and its tests run only when asked for explicitly. A test picks a match moment with a
 * predicate that makes the gesture possible, then names the thing to drag and its target. Shoot
 * performs the drag while the film is being taken. The preview and the pick involve no drag and do
 * their own recording.
 */
using System.Numerics;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Engine;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Pitch;

/// <summary>Films of what the mouse does to cards and ball, to be looked at.</summary>
public class DragFilms
{
    [Fact(Explicit = true)]
    public void Film_a_preview()
    {
        // The predicate guarantees a card that can be placed, which the hold below needs.
        using var match = new MatchMoment(DragJourneys.HasEveryChoice);
        match.Game.WaitForPictures();
        match.Game.Hold(match.Card(card => card.CanPlace), 0.25);
        // The rectangle limits the film to the full width between heights 1220 and 1800; the
        // picture afterwards is taken without such a limit.
        match.Game.SaveFilm("pitch-previewed", 0.27, 9, new SKRect(0, 1220, Stage.Width, 1800));
        match.Game.SavePicture("match-preview");
    }

    [Theory(Explicit = true)]
    [InlineData("dropped", 2, 1)]
    [InlineData("replaced", 0, 0)]
    public void Film_a_card_from_the_hand(string name, int column, int row)
    {
        using var match = new MatchMoment(DragJourneys.HasEveryChoice);
        // A card that can also boost is passed over, as this film is about placing.
        Shoot(match, name, match.Card(card => card is { CanPlace: true, CanSkillBoost: false }), match.Slot(new(new(column, row))));
    }

    [Fact(Explicit = true)]
    public void Film_a_move()
    {
        using var match = new MatchMoment(DragJourneys.CanSwap);
        var (left, centre) = DragJourneys.Neighbours(match);
        // Aims at the parent of the centre card and not at the card. Shoot reads the target's
        // place anew at each step, and the centre card moves away as soon as the swap is
        // previewed, so the pointer would chase it.
        Shoot(match, "moved", left, centre.Object.Parent!);
    }

    [Fact(Explicit = true)]
    public void Film_a_pass()
    {
        using var match = new MatchMoment(DragJourneys.HasEveryChoice);
        var receiver = match.Model.PlayerTeam.Cards.Last(card => card.ValidReceiver);
        Shoot(match, "passed", match.Screen.Pitch.Ball, match.Slot(receiver.Position!.Value));
    }

    [Fact(Explicit = true)]
    public void Film_the_goalkeeper()
    {
        using var match = new MatchMoment(game => game.PlayerTeam.GoalkeeperSlot.ValidPlace);
        Shoot(match, "goalkeeper", match.Card(card => card.CanPlaceGoalkeeper), match.Slot(FieldPosition.GoalkeeperSlot()));
    }

    [Fact(Explicit = true)]
    public void Film_a_discard()
    {
        using var match = new MatchMoment(game => game.PlayerTeam.Hand.Any(card => card.CanDiscard));
        Shoot(match, "to-discard", match.Card(card => card.CanDiscard), match.Screen.DiscardZone);
    }

    [Fact(Explicit = true)]
    public void Film_a_boost()
    {
        using var match = new MatchMoment(game => game.PlayerTeam.Hand.Any(card => card.CanSkillBoost));
        var target = match.Model.PlayerTeam.Cards.First(card => card.ValidSkillBoost).Position!.Value;
        Shoot(match, "to-boost", match.Card(card => card.CanSkillBoost), match.Slot(target));
    }

    [Fact(Explicit = true)]
    public void Show_a_pick()
    {
        using var match = new MatchMoment(game => game.Teams.Any(team => team.Cards.Any(card => card.CanBeSelected)), player: 1);
        match.Game.Tap(match.OnPitch(card => card.CanBeSelected));
        match.Game.Step(0.4);
        match.Game.SavePicture("match-picked");
    }

    /// <summary>The way takes the first four pictures; the pointer then rests for two, and lets go.</summary>
    static void Shoot(MatchMoment match, string name, SceneObject thing, SceneObject target)
    {
        // isDown is shared with the callback below and makes sure that the button is released only
        // once.
        var (game, isDown) = (match.Game, true);
        game.WaitForPictures();
        // The place is read before the press, because the thing leaves it once it is dragged.
        var start = game.PlaceOf(thing);
        game.Press(start);
        game.SaveFilm($"pitch-{name}", 1.1, eachStep: time =>
        {
            // The way takes 0.3 seconds: at 0.15 the pointer is halfway, and from 0.3 on Math.Min
            // holds it on the target. Input expects window coordinates, hence the conversion.
            var place = game.Runtime.Stage.ToWindow(Vector2.Lerp(start, target.StageMiddle, Math.Min(1, time / 0.3f)));
            if (time < 0.5f)
                game.Runtime.Input.Move(0, place);
            else if (isDown)
            {
                // Taken before the release, so that the still shows the thing held over its
                // target. The remaining 0.6 seconds of the film show what the drop does.
                game.SavePicture($"match-{name}");
                game.Runtime.Input.Release(0, place);
                isDown = false;
            }
        });
    }
}
