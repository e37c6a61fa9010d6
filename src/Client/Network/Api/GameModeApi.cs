using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <summary>What the ways to all game modes share.</summary>
public abstract class GameModeApi<T> : BaseApi<T> where T : ClientBase
{
    /// <summary>News of the search, and its outcome as the last message. It may take as long as it likes.</summary>
    /// <param name="gaveUp">The player no longer wants one. A match that was found by then still comes, so that it can be declined.</param>
    protected IObservable<FindMatchResponse> FindMatch<TRequest>(
        Func<CallOptions, AsyncDuplexStreamingCall<TRequest, FindMatchResponse>> open, TRequest request, CancellationToken gaveUp) =>
        Converse(open, async (requests, ended) =>
        {
            await requests.WriteAsync(request, ended);
            using var either = CancellationTokenSource.CreateLinkedTokenSource(gaveUp, ended);
            await Task.Delay(Timeout.Infinite, either.Token)
                .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
            if (!ended.IsCancellationRequested)
                await requests.CompleteAsync();
        });
}
