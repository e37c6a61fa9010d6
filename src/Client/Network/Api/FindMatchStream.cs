using System.Reactive.Disposables;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <summary>News of a search for a match, and its outcome as the last message. Whoever reads it disposes it.</summary>
public readonly struct FindMatchStream : IAsyncStreamReader<FindMatchResponse>, IDisposable
{
    readonly IAsyncStreamReader<FindMatchResponse> _inner;
    readonly IDisposable? _disposable;

    FindMatchStream(IAsyncStreamReader<FindMatchResponse> inner, IDisposable disposable) => (_inner, _disposable) = (inner, disposable);

    public FindMatchResponse Current => _inner.Current;

    public Task<bool> MoveNext(CancellationToken cancellationToken) => _inner.MoveNext(cancellationToken);

    public void Dispose() => _disposable?.Dispose();

    /// <param name="cancellationToken">
    /// The player no longer wants a match. The backend is told, and ends the search; a match that it has found by then still comes.
    /// </param>
    public static FindMatchStream Create<TRequest>(
        AsyncDuplexStreamingCall<TRequest, FindMatchResponse> call, CancellationToken cancellationToken) =>
        new(call.ResponseStream, StableCompositeDisposable.Create(
            cancellationToken.Register(() => call.RequestStream.CompleteAsync()), call));
}
