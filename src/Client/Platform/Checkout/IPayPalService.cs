using System.Reactive;

namespace Fieldmark.Client.Platform.Checkout;

/// <summary>Lets players pay for printed cards, on a page of the payment provider.</summary>
public interface IPayPalService
{
    void Initialise(PayPalEnvironment environment, string? clientID);

    /// <summary>Opens the page for this order. The backend alone knows what comes of it, so the answer never has a value.</summary>
    /// <param name="orderID">What the provider calls the order.</param>
    IObservable<Unit> BeginCheckout(string orderID);
}

public enum PayPalEnvironment
{
    /// <summary>Nobody really pays.</summary>
    Sandbox = 0,
    Production = 1,
}
