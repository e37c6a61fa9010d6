using System.Diagnostics;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>
/// Thinks a move through by trying it. Nobody knows the other hand, or in which order the decks lie, so both are dealt anew: that gives
/// matches that could be this one. In each of them every move is made, both sides play on by habit for a while, and what has come of it
/// is counted. The worse half of the moves then drops out, and the rest is tried in twice as many matches, until one is left.
/// </summary>
public static class LookAhead
{
    /// <summary>How long the longest thought may take. A slow machine therefore thinks less, and never longer.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(60);

    const int MostTries = 400;
    const int FirstDeals = 3;
    const int TurnsAhead = 2;

    /// <summary>The best move that was found in <paramref name="patience"/>. With time enough, equal matches get equal moves.</summary>
    public static MatchAction Choose(MatchState match, TimeSpan patience)
    {
        var start = Stopwatch.GetTimestamp();
        var team = match.Request!.Team;
        var dice = new Dice($"thoughts {match.Setup.Seed} {match.LastId}");
        // What it would do at first sight comes first, and stands when there is no time to try anything.
        var options = Options(match).Prepend(ComputerPlayer.PlayByHabit(match)).Select(action => new Option(action)).ToList();
        var (deals, tries) = (FirstDeals, 0);
        while (options.Count > 1 && tries < MostTries)
        {
            for (var deal = 0; deal < deals; deal++)
            {
                var imagined = Imagine(match, team, dice);
                foreach (var option in options)
                {
                    if (Stopwatch.GetElapsedTime(start) > patience)
                        return Best();
                    option.Add(PlayOn(imagined.Clone(), team, option.Action));
                    tries++;
                }
            }
            options = [.. options.OrderByDescending(option => option.Average).Take((options.Count + 1) / 2)];
            deals *= 2;
        }
        return Best();

        MatchAction Best() => options.MaxBy(option => option.Average)!.Action;
    }

    static IEnumerable<MatchAction> Options(MatchState match)
    {
        var request = match.Request!;
        if (request.Moves is { } moves)
            return moves.All(match, request.Team).Where(action => action is not PassBall || match.Passes < ComputerPlayer.MostPasses);
        var picks = request.Cards.Select(card => request.Answer(card));
        return request.Optional ? picks.Append(request.Answer()) : picks;
    }

    /// <summary>A match that looks the same to a team. Whatever it can't see is dealt by <paramref name="dice"/>.</summary>
    public static MatchState Imagine(MatchState match, int team, Dice dice)
    {
        var imagined = match.Clone();
        // The goalkeeper is never drawn: as long as he isn't on the pitch, everybody knows that he is in the hand.
        var (hand, deck) = (imagined.Teams[1 - team].Hand, imagined.Teams[1 - team].Deck);
        var known = hand.Contains(MatchRules.Goalkeeper) ? 1 : 0;
        var held = hand.Count - known;
        deck.AddRange(hand.Skip(known));
        hand.RemoveRange(known, held);
        foreach (var side in imagined.Teams)
        {
            side.Deck.Sort();
            dice.Shuffle(side.Deck);
        }
        hand.AddRange(deck.TakeLast(held).Order());
        deck.RemoveRange(deck.Count - held, held);
        imagined.Random = dice.State;
        return imagined;
    }

    /// <summary>Makes a move, lets both sides play on, and answers how the match then stands for a team.</summary>
    static double PlayOn(MatchState match, int team, MatchAction move)
    {
        var end = match.Turn + TurnsAhead;
        for (; ; move = ComputerPlayer.PlayByHabit(match))
        {
            MatchRules.Rehearse(match, move);
            if (match.Result is not null || match.Turn >= end)
                return Worth(match, team) - Worth(match, 1 - team);
        }
    }

    /// <summary>What a team has, in goals.</summary>
    static double Worth(MatchState match, int team)
    {
        var side = match.Teams[team];
        if (match.Result is { } result)
            return result.WinningTeam == team ? MatchRules.GoalLimit : 0;
        return side.Goals
            + (match.IsOnOwnLine(1 - team) ? 0.4 : 0)
            + (match.Ball.Team == team ? 0.2 : 0)
            + 0.02 * (side.Energy + side.Hand.Count + side.Slots.Sum(card => card < 0 ? 0 : match.Card(team, card).Printed.Cost));
    }

    sealed class Option(MatchAction action)
    {
        double _sum;
        int _count;

        public MatchAction Action => action;

        public double Average => _count == 0 ? double.MinValue : _sum / _count;

        public void Add(double worth) => (_sum, _count) = (_sum + worth, _count + 1);
    }
}
