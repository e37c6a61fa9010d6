/*
 * Follows the global count of one card as a server stream, which is opened again when the backend
 * ends it, so a subscriber must dispose the subscription to stop.
 */
using Games.Corvane.TesselMobilePresentation.Inventory.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IInventoryApi"/>
public sealed class InventoryApi : BaseApi<InventoryService.InventoryServiceClient>, IInventoryApi
{
    public IObservable<WatchGlobalCardCountResponse> WatchGlobalCardCount(string cardId) =>
        Watch(options => Client.WatchGlobalCardCount(new() { CardId = cardId }, options));

    protected override InventoryService.InventoryServiceClient CreateClient(ChannelBase channel) => new(channel);
}
