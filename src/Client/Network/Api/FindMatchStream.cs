using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <summary>A running search for a match: news, and the outcome as the last message. Whoever reads it disposes it.</summary>
public sealed class FindMatchStream : IAsyncStreamReader<FindMatchResponse>, IDisposable
{
    readonly IAsyncStreamReader<FindMatchResponse> _inner;
    readonly Action _end;

    FindMatchStream(IAsyncStreamReader<FindMatchResponse> inner, Action end) => (_inner, _end) = (inner, end);

    /// <summary>What was read last. It stays when the search has ended, since that is when the outcome counts.</summary>
    public FindMatchResponse Current { get; private set; } = new();

    public async Task<bool> MoveNext(CancellationToken cancellationToken)
    {
        if (!await _inner.MoveNext(cancellationToken))
            return false;
        Current = _inner.Current;
        return true;
    }

    public void Dispose() => _end();

    /// <param name="cancellationToken">Tells the backend that the player has given up; it then ends the search.</param>
    public static FindMatchStream Create<TRequest>(
        AsyncDuplexStreamingCall<TRequest, FindMatchResponse> call, CancellationToken cancellationToken)
    {
        var registration = cancellationToken.Register(() => call.RequestStream.CompleteAsync());
        return new(call.ResponseStream, () =>
        {
            registration.Dispose();
            call.Dispose();
        });
    }
}
