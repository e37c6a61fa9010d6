using Games.Corvane.TesselMobilePresentation.V1;

namespace Fieldmark.Client.Network.Api;

/// <summary>Everything that belongs to the player, as it changes.</summary>
public interface IFrontendApi
{
    IObservable<WatchResponse> WatchFrontend(string currencyCode, string countryCode);

    IObservable<WatchCardInventoryResponse> WatchCardInventory();
}
