/*
 * Streams the backend's part of the configuration with an empty request. The stream reopens when
 * it ends, but an error passes to the subscriber and stops the watch.
 */
using Games.Corvane.TesselMobilePresentation.Remoteconfig.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IRemoteConfigApi"/>
public sealed class RemoteConfigApi : BaseApi<RemoteConfigService.RemoteConfigServiceClient>, IRemoteConfigApi
{
    public IObservable<WatchResponse> WatchRemoteConfig() => Watch(options => Client.Watch(new(), options));

    protected override RemoteConfigService.RemoteConfigServiceClient CreateClient(ChannelBase channel) => new(channel);
}
