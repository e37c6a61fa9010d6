using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <summary>What the ways to all game modes share.</summary>
public abstract class GameModeApi<T> : BaseApi<T> where T : ClientBase
{
    /// <summary>Begins a search once the player is signed in. A search may take as long as it likes.</summary>
    protected async Task<FindMatchStream> FindMatch<TRequest>(
        Func<CallOptions, AsyncDuplexStreamingCall<TRequest, FindMatchResponse>> open, TRequest request,
        CancellationToken cancellationToken)
    {
        var call = open(await SignedIn());
        try
        {
            await call.RequestStream.WriteAsync(request, CancellationToken.None);
            return FindMatchStream.Create(call, cancellationToken);
        }
        catch
        {
            call.Dispose();
            throw;
        }
    }
}
