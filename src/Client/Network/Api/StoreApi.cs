/*
 * Buys items for game currency and hands in receipts for real payments. Both calls go the patient
 * way, without the usual deadline, so a slow purchase isn't cut short by it.
 */
using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Store.V1;
using Google.Protobuf;
using Grpc.Core;
using StoreKind = Games.Corvane.TesselMobilePresentation.Store.V1.Store;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IStoreApi"/>
public sealed class StoreApi : BaseApi<StoreService.StoreServiceClient>, IStoreApi
{
    /// <summary>Desktops have no store of their own.</summary>
    static readonly Dictionary<string, StoreKind> StoreMappings = new()
    {
        ["Windows"] = StoreKind.Development,
        ["macOS"] = StoreKind.Development,
        ["Linux"] = StoreKind.Development,
        ["iOS"] = StoreKind.AppStore,
        ["Android"] = StoreKind.GooglePlay,
    };

    public IObservable<Unit> PurchaseItem(string itemId) =>
        DoPatiently(options => Client.PurchaseItemAsync(new() { StoreItemId = itemId }, options));

    /// <summary>
    /// The lookup is exact: "iOS" gives AppStore, while "ios" or another unlisted name gives the
    /// enum's zero value instead of failing. The receipt is copied when the call is made, so the
    /// array must stay unchanged until then.
    /// </summary>
    public IObservable<Unit> RedeemPurchase(string platform, byte[] receipt) =>
        DoPatiently(options =>
            Client.RedeemPurchaseAsync(
                new() { Store = StoreMappings.GetValueOrDefault(platform), Receipt = ByteString.CopyFrom(receipt) }, options));

    protected override StoreService.StoreServiceClient CreateClient(ChannelBase channel) => new(channel);
}
