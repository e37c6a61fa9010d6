using Games.Corvane.TesselMobilePresentation.Advertising.V1;
using Grpc.Core;
using Microsoft.AspNetCore.Authorization;

namespace Fieldmark.Backend.Calls;

/// <summary>There is no advertising network behind this backend. The id lets clients show what they bring themselves.</summary>
[AllowAnonymous]
sealed class AdvertisingCalls : AdvertisingService.AdvertisingServiceBase
{
    public override Task<GetConfigResponse> GetConfig(GetConfigRequest request, ServerCallContext call) =>
        Task.FromResult(new GetConfigResponse
        {
            Config = new() { Ironsource = new() { AppIds = { { (uint)IronSourceConfig.Types.Platform.Android, "fieldmark" } } } },
        });
}
