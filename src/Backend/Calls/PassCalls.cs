/*
 * Pays one reward of the player's current season pass per call. The checks, the payment count and
 * the award all happen inside one change of the player's state, so a refusal leaves the count as
 * it was.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.ChallengeEvent.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Pays the rewards of the season pass. The client offers them; whether they are earned is decided here.</summary>
sealed class PassCalls(PlayerStore players, GameWorld world, Rewards rewards) : ChallengeEventService.ChallengeEventServiceBase
{
    public override Task<Empty> ClaimReward(ClaimRewardRequest request, ServerCallContext call) => players.Act(call, player =>
    {
        var progress = player.Pass;
        var pass = world.PassOf(new(progress.Period));
        if (request.EventId != pass.Id || pass.Find(request.RewardTrackId, request.RewardId) is not var (level, reward))
            throw new Refusal(ErrorCodes.RewardUnavailable);
        if (request.RewardTrackId == SeasonPass.PremiumTrack && !progress.HasPremium)
            throw new Refusal(ErrorCodes.PassNeeded);
        // A reward can be earned several times: with three earned and one paid, this claim pays
        // the second and stores 2.
        var (paid, earned) = (progress.Paid.GetValueOrDefault(reward.Id), SeasonPass.TimesEarned(level, progress.Xp));
        // Nothing earned yet means not reached; otherwise all that was earned is already paid.
        if (paid >= earned)
            throw new Refusal(earned == 0 ? ErrorCodes.RewardNotReached : ErrorCodes.RewardTaken);
        progress = progress with { Paid = progress.Paid.SetItem(reward.Id, paid + 1) };
        // Worked out from the player as they were before the award, since afterwards the goods
        // would already be theirs.
        if (reward.Goods.Any(item => item.IsLook()))
            progress = progress with { Given = progress.Given.SetItem(reward.Id, player.WouldGet(reward.Goods)) };
        return rewards.Award(player with { Pass = progress }, reward.Goods);
    });
}
