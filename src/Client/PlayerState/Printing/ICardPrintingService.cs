namespace Fieldmark.Client.PlayerState.Printing;

/// <summary>Has cards printed that the player owns.</summary>
public interface ICardPrintingService
{
    /// <summary>The present estimate or order at once, and then every change.</summary>
    IObservable<OrderStatus> OnOrderStatusChanged { get; }
}
