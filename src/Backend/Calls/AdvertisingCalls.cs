using Games.Corvane.TesselMobilePresentation.Advertising.V1;
using Grpc.Core;
using Microsoft.AspNetCore.Authorization;

namespace Fieldmark.Backend.Calls;

/// <summary>There is no advertising network behind this backend, so it has nothing to configure.</summary>
[AllowAnonymous]
internal sealed class AdvertisingCalls : AdvertisingService.AdvertisingServiceBase
{
    public override Task<GetConfigResponse> GetConfig(GetConfigRequest request, ServerCallContext call) => Task.FromResult(new GetConfigResponse());
}
