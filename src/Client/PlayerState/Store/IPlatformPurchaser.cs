using System.Reactive;

namespace Fieldmark.Client.PlayerState.Store;

/// <summary>Sells for money through the store of the platform.</summary>
public interface IPlatformPurchaser
{
    /// <summary>What the platform's store sells, by product id; null until it has told.</summary>
    IObservable<IReadOnlyDictionary<string, PlatformProduct>?> Products { get; }

    /// <summary>The currency that the store shows its prices in; null until it has told its products.</summary>
    IObservable<string?> CurrencyCode { get; }

    /// <summary>Yields once the platform's store asks the player. The goods come later, with the player's state.</summary>
    IObservable<Unit> PurchaseProduct(string productId);

    /// <summary>Says which products the platform's store is asked for.</summary>
    void SetProductIds(IReadOnlyList<string> productIds);
}
