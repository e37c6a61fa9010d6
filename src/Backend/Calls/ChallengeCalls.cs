/*
 * Swaps an open challenge for the one PlayerClock.Next supplies and uses up one replacement, both
 * in a single change of the player's state.
 */
using Fieldmark.Backend.Players;
using Games.Corvane.TesselMobilePresentation.Challenge.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Lets a player swap a challenge for another.</summary>
sealed class ChallengeCalls(PlayerStore players, PlayerClock clock) : ChallengeService.ChallengeServiceBase
{
    public override Task<Empty> ReplaceChallenge(ReplaceChallengeRequest request, ServerCallContext call) => players.Act(call, player =>
    {
        var board = player.Challenges;
        // An unknown id makes Find return null, which fails the pattern just as a resting
        // challenge does, so both get the refusal of a spent allowance.
        if (board.ReplacementsLeft < 1 || board.Open.Find(open => open.Id == request.ChallengeId) is not { RestsUntil: null } open)
            throw new Refusal(ErrorCodes.ChallengeNotReplaceable);
        return player with
        {
            Challenges = board with
            {
                Open = board.Open.Replace(open, PlayerClock.Next(board, player.Id, clock.Now)),
                ReplacementsLeft = board.ReplacementsLeft - 1,
            },
        };
    });
}
