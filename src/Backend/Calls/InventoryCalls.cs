using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Inventory.V1;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Tells how many copies of a card exist.</summary>
sealed class InventoryCalls(GameWorld world, CardCounts counts, Follow follow) : InventoryService.InventoryServiceBase
{
    public override async Task WatchGlobalCardCount(
        WatchGlobalCardCountRequest request, IServerStreamWriter<WatchGlobalCardCountResponse> responses, ServerCallContext call)
    {
        if (!world.Cards.ContainsKey(request.CardId))
            throw new Refusal(ErrorCodes.CardUnknown);
        await follow.UntilClosed(call, async closed =>
        {
            var sent = -1L;
            while (true)
            {
                var (copies, changed) = await counts.Of(request.CardId);
                if (copies != sent)
                    await responses.WriteAsync(new() { Digital = sent = copies });
                await changed.WaitAsync(closed);
            }
        });
    }
}
