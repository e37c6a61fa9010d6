/*
 * Looks a code up in the world, then marks it as used and awards its goods in one change of the
 * player's state.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Codes.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Redeems promotional codes, which arrive exactly as typed.</summary>
sealed class CodesCalls(PlayerStore players, GameWorld world, Rewards rewards) : CodesService.CodesServiceBase
{
    public override Task<Empty> Redeem(RedeemRequest request, ServerCallContext call)
    {
        // An unknown code is refused before the player's state is touched.
        var goods = PromotionalCodes.Find(world, request.CodeId) ?? throw new Refusal(ErrorCodes.CodeUnknown);
        var code = PromotionalCodes.Normalise(request.CodeId);
        // The normalised code is what gets remembered, so another spelling that normalises alike
        // counts as used.
        return players.Act(call, player => player.HasUsedCode(world, code)
            ? throw new Refusal(PromotionalCodes.IsSeasonal(code) ? ErrorCodes.CodeUsedThisSeason : ErrorCodes.CodeUsed)
            : rewards.Award(player.UseUpCode(world, code), goods));
    }
}
