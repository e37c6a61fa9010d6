using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Game.Store.Payment;

/// <summary>Where money is paid. It keeps each receipt until it is told that the goods have been handed over.</summary>
public interface IPlatformStore
{
    /// <summary>Those of these products that are for sale. Fails when there is no such store, or no way to it.</summary>
    Task<PlatformCatalogue> GetProducts(IReadOnlyList<string> productIds);

    /// <summary>Asks the player, and takes his money. Answers null when he declines.</summary>
    Task<PlatformReceipt?> Purchase(PlatformProduct product, string account);

    /// <summary>What this account has paid for and not received yet.</summary>
    IEnumerable<PlatformReceipt> PendingReceipts(string account);

    void ConfirmPendingPurchase(PlatformReceipt receipt);
}
