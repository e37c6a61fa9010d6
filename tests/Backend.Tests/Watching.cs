using Grpc.Core;

namespace Fieldmark.Backend.Tests;

/// <summary>An open stream, read message by message.</summary>
public sealed class Watching<T>(AsyncServerStreamingCall<T> call) : IDisposable
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    /// <summary>The next message that is what a test waits for. Earlier ones are passed over.</summary>
    public async Task<T> Next(Func<T, bool>? isWanted = null)
    {
        using var limit = new CancellationTokenSource(Patience);
        while (await call.ResponseStream.MoveNext(limit.Token))
        {
            if (isWanted?.Invoke(call.ResponseStream.Current) ?? true)
                return call.ResponseStream.Current;
        }
        throw new InvalidOperationException("The stream has ended.");
    }

    public void Dispose() => call.Dispose();
}
