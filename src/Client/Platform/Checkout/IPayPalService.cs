using System.Reactive;

namespace Fieldmark.Client.Platform.Checkout;

/// <summary>Lets players pay for printed cards, on a page in their browser.</summary>
public interface IPayPalService
{
    /// <summary>Whether orders are only tried out.</summary>
    bool IsSandbox { get; }

    /// <param name="clientID">What the provider calls the shop, for those who want to know.</param>
    void Initialise(Environment environment, string? clientID);

    /// <summary>
    /// Opens the page for this order. The backend alone knows what comes of it, so the answer never has a value; it fails when the
    /// page could not be opened.
    /// </summary>
    /// <param name="orderID">What the provider calls the order.</param>
    IObservable<Unit> BeginCheckout(string orderID);
}
