/*
 * Claims the free pack with an empty request; the call says nothing of the player but what its
 * authenticated options carry.
 */
using System.Reactive;
using Games.Corvane.TesselMobilePresentation.FreePack.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IFreePackApi"/>
public sealed class FreePackApi : BaseApi<FreePackService.FreePackServiceClient>, IFreePackApi
{
    public IObservable<Unit> Claim() => Do(options => Client.ClaimAsync(new(), options));

    protected override FreePackService.FreePackServiceClient CreateClient(ChannelBase channel) => new(channel);
}
