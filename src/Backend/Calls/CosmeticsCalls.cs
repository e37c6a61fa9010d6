/*
 * Equips an owned cosmetic and takes off others of its kind, then tells the player's opponents.
 */
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Cosmetics.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Puts on one of the player's cosmetics, in place of the one of its kind.</summary>
sealed class CosmeticsCalls(PlayerStore players) : CosmeticsService.CosmeticsServiceBase
{
    /// <summary>
    /// Opponents are told only once the change has gone through; a refusal skips it, but choosing
    /// what is already worn doesn't.
    /// </summary>
    public override async Task<Empty> EquipCosmetic(EquipCosmeticRequest request, ServerCallContext call)
    {
        var answer = await players.Act(call, player => Equip(player, request.CosmeticId));
        await players.TellOpponents(call.Player());
        return answer;
    }

    /// <summary>
    /// The id must be both owned and in the catalogue, which supplies the kind. Owned items that
    /// the catalogue lacks keep their state.
    /// </summary>
    static PlayerState Equip(PlayerState player, string id)
    {
        if (player.Cosmetics.Find(owned => owned.Id == id) is not { } chosen || Cosmetics.Find(chosen.Id) is not { } cosmetic)
            throw new Refusal(ErrorCodes.CosmeticUnknown);
        return chosen.Equipped ? player : player with
        {
            Cosmetics = [.. player.Cosmetics.Select(owned =>
                Cosmetics.Find(owned.Id)?.Kind == cosmetic.Kind ? owned with { Equipped = owned == chosen } : owned)],
        };
    }
}
