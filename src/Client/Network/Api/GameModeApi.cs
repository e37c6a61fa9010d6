using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <summary>What the ways to all game modes share.</summary>
public abstract class GameModeApi<T> : BaseApi<T> where T : ClientBase
{
    /// <summary>News of the search, and its outcome as the last message. It may take as long as it likes.</summary>
    protected IObservable<FindMatchResponse> FindMatch<TRequest>(
        Func<CallOptions, AsyncDuplexStreamingCall<TRequest, FindMatchResponse>> open, TRequest request) =>
        Converse(open, (requests, cancellation) => requests.WriteAsync(request, cancellation));
}
