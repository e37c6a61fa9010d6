using System.Reactive;

namespace Fieldmark.Client.Network.Api;

/// <summary>The shop.</summary>
public interface IStoreApi
{
    /// <summary>Buys for a currency of the game.</summary>
    IObservable<Unit> PurchaseItem(string itemId);

    /// <summary>Hands in the receipt for what was paid with money on this platform.</summary>
    IObservable<Unit> RedeemPurchase(string platform, byte[] receipt);
}
