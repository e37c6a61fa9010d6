using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Printing.V1;

namespace Fieldmark.Client.Network.Api;

/// <summary>Cards that are printed and sent home.</summary>
public interface IPrintingApi
{
    IObservable<EstimateCostResponse> EstimateCost(EstimateCostRequest request);

    IObservable<CreateOrderResponse> CreateOrder(CreateOrderRequest request);

    IObservable<Unit> ConfirmOrder(string orderId);

    IObservable<WatchOrderResponse> WatchOrder(string orderId);

    /// <summary>Every order of the player. Says nothing to a player without one.</summary>
    IObservable<WatchOrderResponse> WatchOrderHistory();
}
