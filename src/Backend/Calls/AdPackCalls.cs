using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.AdPack.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Gold for watching a clip. The client claims first and plays the clip once the claim is granted.</summary>
sealed class AdPackCalls(PlayerStore players, PlayerClock clock, Rewards rewards) : AdPackService.AdPackServiceBase
{
    public override Task<Empty> Claim(ClaimRequest request, ServerCallContext call) => players.Act(call, player =>
        player.AdPackFrom > clock.Now
            ? throw new Refusal(ErrorCodes.PackNotReady)
            : rewards.Award(player with { AdPackFrom = clock.Now + Economy.AdEvery }, [Goods.Gold(Economy.AdGold)]));
}
