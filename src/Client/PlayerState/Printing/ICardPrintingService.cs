using System.Reactive;

namespace Fieldmark.Client.PlayerState.Printing;

/// <summary>Has cards printed that the player owns. The server prices the basket and leads the order; no money is computed here.</summary>
public interface ICardPrintingService
{
    /// <summary>In copies.</summary>
    int MaxBasketSize { get; }

    /// <summary>What printed cards can be paid in.</summary>
    IReadOnlyList<string> CurrencyCodes { get; }

    /// <summary>The basket at once, and then every new one.</summary>
    IObservable<Basket> OnBasketChanged { get; }

    /// <summary>The present estimate or order at once, and then every change. The end of an order is not among them.</summary>
    IObservable<OrderStatus> OnOrderStatusChanged { get; }

    /// <summary>One more copy, unless the basket is full or the player has no more printable ones.</summary>
    void AddToBasket(string cardId);

    /// <summary>One copy less.</summary>
    void RemoveFromBasket(string cardId);

    void SetUpgradeToMagneticCases(bool upgrade);

    void SetShippingOption(string deliveryOption);

    /// <summary>Orders what was estimated last, whether the answer is subscribed or not. Fails without a valid estimate.</summary>
    IObservable<Unit> StartOrder();

    /// <summary>
    /// Stops following the order, unless the player is paying it. The server is not told: an order that nobody confirms fails by itself.
    /// </summary>
    /// <param name="reset">Also forgets the shipping option and the upgrade.</param>
    void AbortOrder(bool reset);

    /// <summary>Lets the payment go through that the player has approved, and asks until the server has answered.</summary>
    IObservable<Unit> ConfirmOrder();

    /// <summary>Any one of the player's orders, live.</summary>
    IObservable<OrderStatus> WatchOrder(string orderID);

    /// <summary>All orders of the player, the newest first; none at first.</summary>
    IObservable<OrderStatus[]> WatchOrderHistory();
}
