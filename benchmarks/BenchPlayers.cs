using Fieldmark.Backend.Match;
using Fieldmark.Backend.World;

namespace Fieldmark.Bench;

/// <summary>People of different wits, as far as a few lines can play like them.</summary>
static class BenchPlayers
{
    /// <summary>Makes any legal move.</summary>
    public static MatchAction Dicer(MatchState match)
    {
        var request = match.Request!;
        var dice = new Dice($"dicer {match.Setup.Seed} {match.LastId}");
        if (request.Moves is { } moves)
            return dice.Pick([.. moves.All(match, request.Team)]);
        return request.Cards.Length == 0 || request.Optional && dice.Chance(50)
            ? request.Answer()
            : request.Answer(dice.Pick(request.Cards));
    }

    /// <summary>
    /// Knows the rules and looks at the biggest number: the best attacker has the ball, the best defender faces it, and the others fill
    /// the front row. Never compares two sides, boosts, activates or moves a card.
    /// </summary>
    public static MatchAction Newcomer(MatchState match)
    {
        var request = match.Request!;
        var team = request.Team;
        if (request.Moves is not { } moves)
            return request.Optional
                ? request.Answer()
                : request.Answer(request.Cards.MinBy(card => match.Card(card.Team, card.Card).Printed.Cost));
        var side = match.Teams[team];
        var hasBall = match.Ball.Team == team;
        if (moves.Goalkeepers != 0)
            return new PlaceGoalkeeper(MatchRules.Goalkeeper);
        foreach (var column in match.Phase!.Fast ? [] : (ReadOnlySpan<int>)[Pitch.Column(match.Ball.Slot), 1, 0, 2])
        {
            var slot = hasBall && match.Carrier < 0 ? match.Ball.Slot : Pitch.Slot(column, 0);
            int[] cards = [.. side.Hand.Where(card => moves.Places[card] != 0)];
            if (side.Slots[slot] < 0 && cards.Length > 0)
                return new PlaceCard(cards.MaxBy(Worth), slot);
        }
        int[] receivers = [.. Pitch.Members(moves.Receivers)];
        if (match.Passes > 0 || receivers.Length == 0)
            return new Yield();
        var best = receivers.MaxBy(Worth);
        return match.Carrier < 0 || side.Cards[match.Carrier].Exhaustion > 0 || Worth(best) > Worth(match.Carrier)
            ? new PassBall(best) : new Yield();

        int Worth(int card) => match.Card(team, card).Printed is var face && hasBall ? face.Attack : face.Defence;
    }
}
