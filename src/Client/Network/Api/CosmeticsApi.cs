/*
 * Asks the backend to equip a cosmetic with one unary call per subscription; the empty answer
 * becomes a Unit, so subscribers learn only of success or failure.
 */
using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Cosmetics.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="ICosmeticsApi"/>
public sealed class CosmeticsApi : BaseApi<CosmeticsService.CosmeticsServiceClient>, ICosmeticsApi
{
    public IObservable<Unit> EquipCosmetic(string cosmeticId) =>
        Do(options => Client.EquipCosmeticAsync(new() { CosmeticId = cosmeticId }, options));

    protected override CosmeticsService.CosmeticsServiceClient CreateClient(ChannelBase channel) => new(channel);
}
