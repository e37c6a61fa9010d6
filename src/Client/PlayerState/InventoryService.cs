using Fieldmark.Client.Errors;
using Fieldmark.Client.Network.Api;
using Games.Corvane.TesselMobilePresentation.Inventory.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>A count that can't be had stays unknown. It isn't worth an error.</summary>
public sealed class InventoryService : IInventoryService
{
    IInventoryApi _inventoryApi = null!;
    IGameLogger _logger = null!;

    void Initialise(IInventoryApi inventoryApi, IGameLogger logger) => (_inventoryApi, _logger) = (inventoryApi, logger);

    public IObservable<WatchGlobalCardCountResponse> WatchGlobalCardCount(string cardId) =>
        _inventoryApi.WatchGlobalCardCount(cardId).RetryQuietly(_logger);
}
