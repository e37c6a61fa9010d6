using Games.Corvane.TesselMobilePresentation.Inventory.V1;

namespace Fieldmark.Client.PlayerState;

/// <summary>Knows how many copies of a card all players have.</summary>
public interface IInventoryService
{
    IObservable<WatchGlobalCardCountResponse> WatchGlobalCardCount(string cardId);
}
