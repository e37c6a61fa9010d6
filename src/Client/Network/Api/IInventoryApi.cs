using Games.Corvane.TesselMobilePresentation.Inventory.V1;

namespace Fieldmark.Client.Network.Api;

/// <summary>What is known about the cards of all players.</summary>
public interface IInventoryApi
{
    IObservable<WatchGlobalCardCountResponse> WatchGlobalCardCount(string cardId);
}
