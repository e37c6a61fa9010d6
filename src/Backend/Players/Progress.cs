/*
 * Adds a feat to the open challenges that it advances, and pays pass experience for those that
 * reach their target. Did collects the changes to the board on the side and puts it into the
 * player last, while GainXp changes the pass at once.
 */
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Players;

/// <summary>Counts what a player does towards challenges, and pays for the finished ones at once.</summary>
public sealed class Progress(TimeProvider time)
{
    public PlayerState Did(PlayerState player, Feat feat, int amount = 1)
    {
        var board = player.Challenges;
        // Replace makes a new list, so the loop goes on through the one it began with.
        foreach (var open in board.Open)
        {
            if (open.RestsUntil is not null || Challenges.Find(open.ChallengeId) is not { } challenge)
                continue;
            var value = challenge.Advance(open.Value, feat, amount);
            if (value == open.Value)
                continue;
            var isDone = value >= challenge.Target;
            board = board with
            {
                Open = board.Open.Replace(
                    open, open with { Value = value, RestsUntil = isDone ? time.GetUtcNow() + Challenges.Cooldown : null }),
            };
            if (isDone)
                player = GainXp(player, challenge.Xp).Show(new() { ChallengeClaimed = new() { Xp = challenge.Xp } });
        }
        // Where no challenge moved, the caller gets back the instance it passed in.
        return ReferenceEquals(board, player.Challenges) ? player : player with { Challenges = board };
    }

    public static PlayerState GainXp(PlayerState player, int xp) => player with { Pass = player.Pass with { Xp = player.Pass.Xp + xp } };
}
