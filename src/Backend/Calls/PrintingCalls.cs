using Games.Corvane.TesselMobilePresentation.Printing.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Backend.Calls;

/// <summary>Printed cards can't be ordered yet.</summary>
sealed class PrintingCalls : CardPrintingService.CardPrintingServiceBase
{
    public override Task<EstimateCostResponse> EstimateCost(EstimateCostRequest request, ServerCallContext call) => throw Closed();

    public override Task<CreateOrderResponse> CreateOrder(CreateOrderRequest request, ServerCallContext call) => throw Closed();

    public override Task<Empty> ConfirmOrder(ConfirmOrderRequest request, ServerCallContext call) => throw Closed();

    public override Task WatchOrder(WatchOrderRequest request, IServerStreamWriter<WatchOrderResponse> responses, ServerCallContext call) => throw Closed();

    public override Task WatchOrderHistory(Empty request, IServerStreamWriter<WatchOrderResponse> responses, ServerCallContext call) => throw Closed();

    static Refusal Closed() => new(ErrorCodes.PrintingClosed);
}
