using Games.Corvane.TesselMobilePresentation.Remoteconfig.V1;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Settings that a backend gives its clients; this one leaves them as they were shipped.</summary>
sealed class RemoteConfigCalls(Follow follow) : RemoteConfigService.RemoteConfigServiceBase
{
    public override async Task Watch(WatchRequest request, IServerStreamWriter<WatchResponse> responses, ServerCallContext call)
    {
        await responses.WriteAsync(new() { Config = new() });
        await follow.Open(call);
    }
}
