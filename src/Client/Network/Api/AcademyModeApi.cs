/*
 * Starts the search for an academy match by packing the ftueId into a request for the inherited
 * game mode code.
 */
using Games.Corvane.TesselMobilePresentation.Academy.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IAcademyModeApi"/>
public sealed class AcademyModeApi : GameModeApi<AcademyModeService.AcademyModeServiceClient>, IAcademyModeApi
{
    /// <summary>
    /// Three arguments select the inherited overload, so this doesn't call itself.
    /// </summary>
    public Task<FindMatchStream> FindMatch(string ftueId, CancellationToken cancellationToken) =>
        FindMatch(options => Client.FindMatch(options), new FindMatchRequest { FtueId = ftueId }, cancellationToken);

    protected override AcademyModeService.AcademyModeServiceClient CreateClient(ChannelBase channel) => new(channel);
}
