using Fieldmark.Client.Errors;
using Fieldmark.Client.Network.Api;
using Games.Corvane.TesselMobilePresentation.Inventory.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>Tells the player when the count can't be had, and then ends quietly.</summary>
public sealed class InventoryService : IInventoryService
{
    IErrorService _errorService = null!;
    IInventoryApi _inventoryApi = null!;

    void Initialise(IErrorService errorService, IInventoryApi inventoryApi) =>
        (_errorService, _inventoryApi) = (errorService, inventoryApi);

    public IObservable<WatchGlobalCardCountResponse> WatchGlobalCardCount(string cardId) =>
        _inventoryApi.WatchGlobalCardCount(cardId).UseErrorService(_errorService, retry: false);
}
