/*
 * Turns a state of the match into the numbers, cards and places that the stage should show, and
 * reports where the stage differs. Difference goes through the player's side and then the
 * opponent's, and Team strings together the checks of panel, hand, pitch and ball. They are lazy
 * sequences, so nothing after the first difference is looked at. The checks read the live scene
 * objects and change nothing, so they can be repeated frame by frame while cards are still moving.
 */
using System.Numerics;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>Compares what lies and stands on the stage with what the server has said.</summary>
static class StageCheck
{
    /// <summary>The first difference, in words; none while the stage shows the state.</summary>
    public static string? Difference(this MatchScreenViewModel screen, GameState state, int playerIndex) =>
        Team(screen, state, playerIndex, isPlayer: true).Concat(Team(screen, state, 1 - playerIndex, isPlayer: false)).FirstOrDefault();

    static IEnumerable<string> Team(MatchScreenViewModel screen, GameState state, int index, bool isPlayer)
    {
        var team = state.Teams[index];
        var side = isPlayer ? "The player's" : "The opponent's";
        var differences = Panel(isPlayer ? screen.PlayerPanel : screen.OpponentPanel, team)
            .Concat(Hand(isPlayer ? screen.PlayerHand : screen.OpponentHand, team))
            .Concat(Pitch(screen.Pitch, team, isPlayer));
        // The ball is only checked on the side of the team that has it, so a ball in the wrong
        // place is reported once.
        var ballsSlot = screen.Pitch.Grid.GetSlot(isPlayer, state.Ball.Position)!;
        if (state.Ball.Team == index && !IsAt(screen.Pitch.Ball, ballsSlot.GetBallTransform()))
            differences = differences.Append($"ball is not at {state.Ball.Position}");
        return differences.Select(difference => $"{side} {difference}");
    }

    /// <summary>
    /// Both lists are sorted first, so it doesn't matter which label shows which number: 2 goals, 9
    /// cards in the deck, none discarded and 3 energy match the labels 0, 2, 3 and 9 in any
    /// arrangement. One number too many is a difference as well.
    /// </summary>
    static IEnumerable<string> Panel(TeamPanelViewModel panel, TeamState team)
    {
        int[] numbers = [team.Goals, team.Deck.Length, team.DiscardPile.Length, team.Energy];
        if (!Numbers(panel).Order().SequenceEqual(numbers.Order()))
            yield return $"panel says {string.Join(' ', Numbers(panel))}, not {string.Join(' ', numbers)}";
    }

    static IEnumerable<string> Hand(HandCardsContainerViewModel hand, TeamState team)
    {
        // Sorted from left to right by their homes in the fan, so the order must be the server's,
        // not only the cards.
        var cards = hand.Object.FindAll<HandCardViewModel>().Where(card => card.IsLive).OrderBy(card => card.Home.Centre.X).ToList();
        if (!cards.Select(card => card.Model!.CardIndex).SequenceEqual(team.Hand))
            yield return $"hand holds {string.Join(' ', cards.Select(card => card.Model!.CardIndex))}, not {string.Join(' ', team.Hand)}";
        // A lifted card is always a difference. One under the pointer may be away from its home,
        // so its place isn't checked.
        foreach (var card in cards)
            if (card.IsLifted || !card.IsHovered && !IsAt(card.Body.Object.FindAll<FullCardViewModel>().Single(), card))
                yield return $"card {card.Model!.CardIndex} is not in the fan";
    }

    static IEnumerable<string> Pitch(PitchStage pitch, TeamState team, bool isPlayer)
    {
        // A negative number marks an empty slot and drops out; the goalkeeper is added to the
        // field cards at his own slot.
        var wanted = team.ActiveCards
            .SelectMany((column, x) => column.Select((card, y) => (Card: card, Place: new FieldPosition(new(x, y)))))
            .Append((Card: team.ActiveGoalkeeper, Place: FieldPosition.GoalkeeperSlot()))
            .Where(slot => slot.Card >= 0).ToList();
        // A live card without a model passes this filter on both halves, and so spoils the count
        // instead of going unnoticed.
        var shown = pitch.Object.FindAll<PitchCardViewModel>().Where(card => card.IsLive && card.Model?.IsPlayerCard != !isPlayer).ToList();
        if (shown.Count != wanted.Count)
            yield return $"half has {shown.Count} cards, not {wanted.Count}";
        foreach (var (card, place) in wanted)
        {
            // Here the order counts, unlike on the panel: attack first, then defence, and no third
            // number on the card.
            var (attack, defence) = (team.Cards[card].Attack.Value, team.Cards[card].Defence.Value);
            var view = shown.Find(view => view.Model?.CardIndex == card);
            if (view == null || !IsAt(view, pitch.Grid.GetSlot(isPlayer, place)!.GetCardTransform()))
                yield return $"card {card} is not at {place}";
            else if (view.Object.FindAll<CardStatViewModel>().SelectMany(stat => Numbers(stat)).ToArray() is var said
                && !said.SequenceEqual([attack, defence]))
                yield return $"card {card} says {string.Join(' ', said)}, not {attack} {defence}";
        }
    }

    /// <summary>What lies on the pitch floats a little above its slot.</summary>
    static bool IsAt(SceneObject thing, SceneObject place) => Vector2.Distance(thing.StageMiddle, place.StageMiddle) < 45;

    /// <summary>
    /// Labels whose text isn't a whole number are skipped.
    /// </summary>
    static IEnumerable<int> Numbers(SceneObject below) => below.FindAll<Label>()
        .Where(label => label.IsLive)
        .SelectMany(label => int.TryParse(label.Text, out var number) ? [number] : Array.Empty<int>());
}
