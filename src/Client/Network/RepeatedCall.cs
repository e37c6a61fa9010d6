/*
 * Joins a series of duplex attempts into one duplex call. Open hands Attempt to the request
 * function, which may run it again after a break; answers from the attempts pass through one
 * channel to MoveNext. WriteAsync and CompleteAsync only note what is wanted and wake Speak, which
 * runs once per attempt, started on the main thread, and does the sending. End settles whatever is
 * still waited for: the opening, a write or a read.
 */
using System.Threading.Channels;
using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>
/// A two-way call that is made again whenever it breaks off, and is one call to whoever holds it. Each message says all that he wants:
/// a new attempt begins with the latest. Once he is done, no attempt follows.
/// </summary>
sealed class RepeatedCall<TRequest, TResult>(
    Func<CallOptions, AsyncDuplexStreamingCall<TRequest, TResult>> open, Runtime runtime)
    : IClientStreamWriter<TRequest>, IAsyncStreamReader<TResult>
    where TRequest : class
{
    readonly Channel<TResult> _answers = Channel.CreateUnbounded<TResult>();
    readonly TaskCompletionSource _opened = new();
    TaskCompletionSource _news = new();
    /// <summary>
    /// Settled when an attempt has written the latest message, or when the whole call ends.
    /// </summary>
    TaskCompletionSource? _said;
    TRequest? _latest;
    AsyncDuplexStreamingCall<TRequest, TResult>? _attempt;
    volatile bool _isDone;
    Exception? _end;

    public TResult Current { get; private set; } = default!;

    public WriteOptions? WriteOptions { get; set; }

    /// <param name="request">Makes attempts for as long as somebody is subscribed.</param>
    public async Task<AsyncDuplexStreamingCall<TRequest, TResult>> Open(
        Func<Func<CallOptions, AsyncServerStreamingCall<TResult>>, IObservable<TResult>> request)
    {
        var attempts = request(Attempt).Subscribe(answer => _answers.Writer.TryWrite(answer), End, () => End(null));
        // Returns once the first Speak has started, so _attempt is set below; a failure before
        // that is thrown here.
        await _opened.Task;
        return new(this, this, _attempt!.ResponseHeadersAsync, () => _attempt.GetStatus(), () => _attempt.GetTrailers(), () =>
        {
            attempts.Dispose();
            // Disposing a subscription reports no end, so a pending read or write has to be
            // released by hand.
            End(new OperationCanceledException());
        });
    }

    public async Task<bool> MoveNext(CancellationToken cancellationToken)
    {
        // Answers already buffered are still handed out after the end. Then an orderly end gives
        // false, and a failure is thrown.
        if (!await _answers.Reader.WaitToReadAsync(cancellationToken) || !_answers.Reader.TryRead(out var next))
            return false;
        Current = next;
        return true;
    }

    public Task WriteAsync(TRequest message)
    {
        if (_end != null)
            return Task.FromException(_end);
        _latest = message;
        _said = new();
        Tell();
        return _said.Task;
    }

    public Task CompleteAsync()
    {
        _isDone = true;
        Tell();
        return Task.CompletedTask;
    }

    void Tell()
    {
        // The new source is in place before the old one completes, because completing it may run
        // Speak at once, which must find something fresh to wait for.
        var news = _news;
        _news = new();
        news.SetResult();
    }

    /// <summary>
    /// Null means an orderly end, which counts a pending write as done. The Try methods allow a
    /// second end, as when the call is disposed after it has completed.
    /// </summary>
    void End(Exception? failure)
    {
        _end = failure ?? new InvalidOperationException("The call is over.");
        _answers.Writer.TryComplete(failure);
        if (failure == null)
        {
            _said?.TrySetResult();
            return;
        }
        _opened.TrySetException(failure);
        _said?.TrySetException(failure);
    }

    AsyncServerStreamingCall<TResult> Attempt(CallOptions options)
    {
        // Only a repeat is refused: the first attempt goes ahead even if the holder is already
        // done, so that his message is still sent.
        if (_isDone && _attempt != null)
            throw new OperationCanceledException("Nobody asks any more.");
        var attempt = _attempt = open(options);
        var ended = CancellationTokenSource.CreateLinkedTokenSource(options.CancellationToken);
        // Taken now, since the source may already be disposed when the posted Speak runs, and
        // would then throw on being asked for its token.
        var token = ended.Token;
        runtime.MainThread.Post(() => Speak(attempt.RequestStream, token));
        return new(attempt.ResponseStream, attempt.ResponseHeadersAsync, attempt.GetStatus, attempt.GetTrailers, () =>
        {
            ended.Cancel();
            ended.Dispose();
            attempt.Dispose();
        });
    }

    async void Speak(IClientStreamWriter<TRequest> requests, CancellationToken ended)
    {
        _opened.TrySetResult();
        // Starts empty for each attempt. If A and B were written before the break, the next
        // attempt writes B only.
        TRequest? last = null;
        try
        {
            while (!ended.IsCancellationRequested)
            {
                // The task is taken along with the state, so a change that comes after this
                // completes it and the wait below returns at once.
                var (news, latest, said) = (_news.Task, _latest, _said);
                if (latest != null && latest != last)
                {
                    // Long messages take a while to be written down.
                    await Task.Run(() => requests.WriteAsync(latest), ended);
                    last = latest;
                    said!.TrySetResult();
                }
                else if (_isDone)
                {
                    // Reached only when the latest message has been written, as the branch above
                    // comes first.
                    await requests.CompleteAsync();
                    return;
                }
                else
                    await news.WaitAsync(ended);
            }
        }
        catch (Exception e) when (e is RpcException or IOException or InvalidOperationException or OperationCanceledException)
        {
            // This attempt is over, and whoever reads the answers is told if it was the last.
        }
    }
}
