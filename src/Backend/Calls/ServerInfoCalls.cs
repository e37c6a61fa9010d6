/*
 * Answers with a fixed environment name and reads no state; AllowAnonymous lets a client ask
 * before it has signed in.
 */
using Games.Corvane.TesselMobilePresentation.ServerInfo.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Microsoft.AspNetCore.Authorization;

namespace Fieldmark.Backend.Calls;

/// <summary>Says which backend this is.</summary>
[AllowAnonymous]
sealed class ServerInfoCalls : ServerInfoService.ServerInfoServiceBase
{
    public override Task<GetServerInfoResponse> GetServerInfo(Empty request, ServerCallContext call) =>
        Task.FromResult(new GetServerInfoResponse { Environment = "local" });
}
