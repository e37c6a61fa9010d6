/*
 * Redeems a code, which goes into the request just as the caller gives it; the Unit returned
 * doesn't tell what it brought.
 */
using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Codes.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="ICodesApi"/>
public sealed class CodesApi : BaseApi<CodesService.CodesServiceClient>, ICodesApi
{
    public IObservable<Unit> RedeemCode(string codeId) => Do(options => Client.RedeemAsync(new() { CodeId = codeId }, options));

    protected override CodesService.CodesServiceClient CreateClient(ChannelBase channel) => new(channel);
}
