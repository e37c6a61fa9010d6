/*
 * Streams the player's state and card collection from the backend, reopening either stream after a
 * short pause when it ends.
 */
using Games.Corvane.TesselMobilePresentation.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IFrontendApi"/>
public sealed class FrontendApi : BaseApi<FrontendService.FrontendServiceClient>, IFrontendApi
{
    /// <summary>
    /// Both codes are fixed at this call and sent again at each reopening; a change of currency or
    /// country needs a new watch.
    /// </summary>
    public IObservable<WatchResponse> WatchFrontend(string currencyCode, string countryCode) =>
        Watch(options => Client.Watch(new() { CurrencyCode = currencyCode, CountryCode = countryCode }, options));

    public IObservable<WatchCardInventoryResponse> WatchCardInventory() => Watch(options => Client.WatchCardInventory(new(), options));

    protected override FrontendService.FrontendServiceClient CreateClient(ChannelBase channel) => new(channel);
}
