using System.Reactive;

namespace Fieldmark.Client.PlayerState.Store;

/// <summary>Where the player buys; one purchase at a time. What was bought arrives with the player's state.</summary>
public interface IStoreService
{
    bool PurchaseInProgress { get; }

    /// <summary>
    /// Yields true when it is bought, or when the platform's store has taken over; false when the player can't afford it, and is shown
    /// what is missing.
    /// </summary>
    IObservable<bool> BuyItem(StoreItemData item);

    IObservable<Unit> BuyFreePack();

    IObservable<Unit> ClaimAdPack();

    IObservable<bool> ShowAdsInStore { get; }

    /// <summary>The page where new versions of the game are found and rated; none unless the configuration names one.</summary>
    string? GetMarketplaceUrl();
}
