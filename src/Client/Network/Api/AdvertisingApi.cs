/*
 * Fetches the advertising configuration with an empty request, sent as an authenticated one, and
 * gives the caller the typed response and not just a Unit.
 */
using Games.Corvane.TesselMobilePresentation.Advertising.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IAdvertisingApi"/>
public sealed class AdvertisingApi : BaseApi<AdvertisingService.AdvertisingServiceClient>, IAdvertisingApi
{
    public IObservable<GetConfigResponse> GetConfig() =>
        AskPatiently(options => Client.GetConfigAsync(new(), options), RequestType.Authenticated);

    protected override AdvertisingService.AdvertisingServiceClient CreateClient(ChannelBase channel) => new(channel);
}
