using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>Makes single attempts at calls on another thread, and brings what comes of them to the game's.</summary>
sealed class Attempts(Runtime runtime)
{
    static readonly TimeSpan UnaryLimit = TimeSpan.FromSeconds(15);

    /// <summary>Asks for one answer, and gives up after a while.</summary>
    public async Task<TResult> Ask<TResult>(
        Func<CallOptions, AsyncUnaryCall<TResult>> call, CallOptions options, CancellationToken cancellation)
    {
        using var attempt = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        try
        {
            // Even the fastest answer waits for the frame loop: whoever subscribes must hold the subscription before it is called back.
            return await Task.Run(async () =>
            {
                using var started = call(options.WithCancellationToken(attempt.Token));
                return await started.ResponseAsync;
            }, attempt.Token).WaitAsync(UnaryLimit, runtime.TimeProvider, cancellation)
                .ConfigureAwait(ConfigureAwaitOptions.ForceYielding | ConfigureAwaitOptions.ContinueOnCapturedContext);
        }
        finally
        {
            attempt.Cancel();
        }
    }

    /// <summary>Hands over every message, and ends as the call ends.</summary>
    public async Task Read<TResult>(
        Func<CallOptions, AsyncServerStreamingCall<TResult>> call, CallOptions options, Action<TResult> receive,
        CancellationToken cancellation)
    {
        using var started = await Task.Run(() => call(options.WithCancellationToken(cancellation)), cancellation);
        // The end travels behind the messages, on the same way.
        var ended = new TaskCompletionSource();
        _ = Task.Run(async () =>
        {
            try
            {
                await foreach (var message in started.ResponseStream.ReadAllAsync(cancellation))
                    runtime.MainThread.Post(() => receive(message));
                runtime.MainThread.Post(ended.SetResult);
            }
            catch (Exception e)
            {
                runtime.MainThread.Post(() => ended.SetException(e));
            }
        }, CancellationToken.None);
        await ended.Task;
    }
}
