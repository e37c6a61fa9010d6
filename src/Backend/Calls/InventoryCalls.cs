/*
 * Streams the digital and printed counts of one card for as long as the call is open, writing only
 * when they differ from those sent last.
 */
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
        // Checked before the stream starts, so an unknown card is refused instead of watched.
        if (!world.Cards.ContainsKey(request.CardId))
            throw new Refusal(ErrorCodes.CardUnknown);
        await follow.UntilClosed(call, async closed =>
        {
            WatchGlobalCardCountResponse? sent = null;
            while (true)
            {
                // The task to wait for is fetched together with the counts, before the write, so
                // that a change during the write still ends the wait.
                var (copies, printed, changed) = await counts.Of(request.CardId);
                var count = new WatchGlobalCardCountResponse { Digital = copies, Printed = printed };
                if (!count.Equals(sent))
                    await responses.WriteAsync(sent = count);
                await changed.WaitAsync(closed);
            }
        });
    }
}
