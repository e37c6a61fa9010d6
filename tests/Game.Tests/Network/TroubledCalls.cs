using Fieldmark.Client.Network;
using Grpc.Core;

namespace Fieldmark.Game.Tests.Network;

/// <summary>
/// Makes of the real backend one that answers but doesn't serve: calls take their whole way through the client, and fail where they
/// would leave it.
/// </summary>
/// <param name="trouble">What a call with these options meets, if anything.</param>
sealed class TroubledCalls(IRequestProvider real, Func<CallOptions, RpcException?> trouble) : IRequestProvider
{
    public IObservable<TResult> ServerStreamingRequest<TResult>(
        Func<CallOptions, AsyncServerStreamingCall<TResult>> call, RequestType requestType, bool mayBeSilent, string name) =>
        real.ServerStreamingRequest(options => trouble(options) is { } failure ? throw failure : call(options), requestType, mayBeSilent, name);

    public IObservable<TResult> UnaryRequest<TResult>(
        Func<CallOptions, AsyncUnaryCall<TResult>> call, RequestType requestType, string name) =>
        real.UnaryRequest(options => trouble(options) is { } failure ? throw failure : call(options), requestType, name);
}
