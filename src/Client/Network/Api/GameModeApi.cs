using System.Runtime.CompilerServices;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <summary>What the ways to all game modes share.</summary>
public abstract class GameModeApi<T> : BaseApi<T> where T : ClientBase
{
    /// <summary>Begins a search once the player is signed in. It may take as long as it likes.</summary>
    protected async Task<FindMatchStream> FindMatch<TRequest>(
        Func<CallOptions, AsyncDuplexStreamingCall<TRequest, FindMatchResponse>> open, TRequest request,
        CancellationToken cancellationToken, [CallerMemberName] string name = "") where TRequest : class
    {
        var call = await Converse(open, name);
        var isAsked = call.RequestStream.WriteAsync(request);
        // The player may give up before the backend has even been reached.
        var search = FindMatchStream.Create(call, cancellationToken);
        try
        {
            await isAsked;
            return search;
        }
        catch
        {
            search.Dispose();
            throw;
        }
    }
}
