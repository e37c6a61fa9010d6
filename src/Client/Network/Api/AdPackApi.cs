/*
 * Claims the ad pack with an empty request; the caller gets a Unit, which carries nothing of what
 * the claim brought.
 */
using System.Reactive;
using Games.Corvane.TesselMobilePresentation.AdPack.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IAdPackApi"/>
public sealed class AdPackApi : BaseApi<AdPackService.AdPackServiceClient>, IAdPackApi
{
    public IObservable<Unit> Claim() => DoPatiently(options => Client.ClaimAsync(new(), options));

    protected override AdPackService.AdPackServiceClient CreateClient(ChannelBase channel) => new(channel);
}
