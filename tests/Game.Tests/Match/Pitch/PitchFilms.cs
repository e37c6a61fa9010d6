/*
 * Saves films of the pitch for a person to look at, without asserting anything about them. A film
 * needs a game model that knows its state and the one before it: most are found in the recorded
 * match by the conditions in the table, the others are made by cloning a recorded state and
 * changing the clone. All end in Shoot, which plays the change from one state to the next on a
 * replayed pitch.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Recorded;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Pitch;

/// <summary>Films of all that moves on the pitch and in the hands by itself, to be looked at.</summary>
public class PitchFilms
{
    /// <summary>
    /// Length of the film in seconds and the condition for its moment, by name. The first recorded
    /// game that meets the condition is filmed, and the name also ends up in the name of the film.
    /// </summary>
    static readonly Dictionary<string, (double Seconds, Func<GameModel, bool> Moment)> Films = new()
    {
        ["drawn"] = (0.4, game => game.PlayerTeam.Hand.Length > game.PlayerTeam.LastState!.Hand.Length),
        ["placed"] = (0.9, game => Hand(game.PlayerTeam).PlayedCards.Count > 0),
        ["placed-by-opponent"] = (0.9, game => Hand(game.OpponentTeam).PlayedCards.Count > 0),
        ["boosted"] = (0.9, game => game.Teams.Any(team => Hand(team).SkillBoostedCards.Count > 0)),
        ["discarded"] = (0.5, game => game.LastState!.InputRequired is { Type: InputRequired.DiscardCard, TeamIndex: 0 }),
        ["beaten"] = (1.6, game => game.LastState!.Attack is { WinningTeam: 1, AttackingTeam: 0 }),
        ["pass"] = (0.5, game => game.State.Ball.MovementType == MovementType.Pass),
        ["goal"] = (3.2, game => game.PlayerTeam.State.Goals > 0),
        ["goal-against"] = (3.2, game => game.OpponentTeam.State.Goals > 0),
        ["camera-forward"] = (0.9, game => game.State.FieldPosition == 1),
        ["camera-back"] = (0.9, game => game.State.FieldPosition == -1),
    };

    public static TheoryData<string> Names => [.. Films.Keys];

    [Theory(Explicit = true)]
    [MemberData(nameof(Names))]
    public void Film(string name) => Shoot(name, RecordedMatch.First(Films[name].Moment), Films[name].Seconds);

    [Fact(Explicit = true)]
    public void Film_a_swap()
    {
        // The pattern asks for exactly three rows, with two columns in the first two, whose first
        // columns both hold a card; -1 marks an empty slot. Swapping with one of them empty would
        // film a plain move.
        var before = RecordedMatch.States.First(state => state.Teams[0].ActiveCards is [[>= 0, _], [>= 0, _], _]);
        var after = before.Clone();
        var grid = after.Teams[0].ActiveCards;
        (grid[0][0], grid[1][0]) = (grid[1][0], grid[0][0]);
        Shoot("swapped", RecordedMatch.Game(after, before), 0.4);
    }

    [Fact(Explicit = true)]
    public void Film_a_recall()
    {
        // Needs a goalkeeper on the pitch, whose place is then emptied with -1 while the hand
        // grows by one card at its front.
        var before = RecordedMatch.States.First(state => state.Teams[0].ActiveGoalkeeper >= 0);
        var after = before.Clone();
        (after.Teams[0].Hand, after.Teams[0].ActiveGoalkeeper) = ([0, .. before.Teams[0].Hand], -1);
        Shoot("recalled", RecordedMatch.Game(after, before), 0.8);
    }

    [Fact(Explicit = true)]
    public void Film_a_forced_discard()
    {
        var before = RecordedMatch.States[4];
        var after = before.Clone();
        var team = after.Teams[1];
        // The third card of team 1. It has to leave the hand, enter the discard pile and be named
        // as the forced discard in the same state.
        var card = team.Hand[2];
        (team.DiscardPile, team.ForceDiscardedState, team.Hand) = ([card], new("late", card), [.. team.Hand.Except([card])]);
        Shoot("forced-discard", RecordedMatch.Game(after, before), 1.9);
    }

    static HandCardsContainerModel Hand(TeamModel team) => new(team);

    static void Shoot(string name, GameModel game, double seconds)
    {
        using var pitch = ReplayedPitch.Before(game, hasPictures: true);
        // Not awaited, because the animation moves on only as the film below runs its frames.
        _ = pitch.Views.Play(game);
        pitch.Runtime.SaveFilm($"pitch-{name}", seconds);
    }
}
