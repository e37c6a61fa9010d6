/*
 * Hands out the free pack in a single change of the player's state, which both checks the stored
 * waiting time and starts the next wait.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.FreePack.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>The pack that costs nothing but patience.</summary>
sealed class FreePackCalls(PlayerStore players, PlayerClock clock, Rewards rewards) : FreePackService.FreePackServiceBase
{
    /// <summary>
    /// A claim at exactly FreePackFrom succeeds. The next wait counts from the claim, so waiting
    /// longer earns no second pack.
    /// </summary>
    public override Task<Empty> Claim(ClaimRequest request, ServerCallContext call) => players.Act(call, player =>
        player.FreePackFrom > clock.Now
            ? throw new Refusal(ErrorCodes.PackNotReady)
            : rewards.Award(player with { FreePackFrom = clock.Now + Economy.FreePackEvery }, [Goods.Of(Packs.Free)]));
}
