/*
 * Prices, creates, confirms and follows orders for printed cards. The first three are unary calls
 * under the usual deadline, while the watches are streams that reopen when they end.
 */
using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Printing.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IPrintingApi"/>
public sealed class PrintingApi : BaseApi<CardPrintingService.CardPrintingServiceClient>, IPrintingApi
{
    public IObservable<EstimateCostResponse> EstimateCost(EstimateCostRequest request) =>
        Ask(options => Client.EstimateCostAsync(request, options));

    /// <summary>
    /// Every subscription sends the request anew, so subscribing twice asks for two orders.
    /// </summary>
    public IObservable<CreateOrderResponse> CreateOrder(CreateOrderRequest request) =>
        Ask(options => Client.CreateOrderAsync(request, options));

    public IObservable<Unit> ConfirmOrder(string orderId) => Do(options => Client.ConfirmOrderAsync(new() { OrderId = orderId }, options));

    public IObservable<WatchOrderResponse> WatchOrder(string orderId) =>
        Watch(options => Client.WatchOrder(new() { OrderId = orderId }, options));

    /// <summary>
    /// A player without orders gets no message at all, so silence has to be declared as normal
    /// here.
    /// </summary>
    public IObservable<WatchOrderResponse> WatchOrderHistory() =>
        Watch(options => Client.WatchOrderHistory(new(), options), mayBeSilent: true);

    protected override CardPrintingService.CardPrintingServiceClient CreateClient(ChannelBase channel) => new(channel);
}
