using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using System.Runtime.CompilerServices;
using Fieldmark.Client.Errors;
using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>
/// Waits for what a call needs, makes it on another thread, and brings what comes of it to the game's. A backend that can't be
/// reached is asked again a few times, and an access token that ran out is replaced on the way.
/// </summary>
public sealed class RequestProvider : IRequestProvider
{
    /// <summary>Carries the same text for all attempts at one call, so that the backend does what is asked only once.</summary>
    public const string RequestIdHeader = "zqv-request-id";

    const int MostRenewals = 3;

    static readonly TimeSpan UnaryLimit = TimeSpan.FromSeconds(15);

    /// <summary>One try at a call. It hands over every message, and ends as the call ends.</summary>
    delegate Task Attempt<out TResult>(CallOptions options, Action<TResult> receive, CancellationToken cancellation);

    IObservable<ApiOptions> _options = null!;
    ApiOptions? _latestOptions;
    IRequestAuthentication _requestAuthentication = null!;
    NetworkErrorMonitor _monitor = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    void Initialise(
        IRequestOptions requestOptions, IRequestSettings requestSettings, IRequestAuthentication requestAuthentication,
        NetworkErrorMonitor monitor, IGameLogger logger, Runtime runtime)
    {
        (_requestAuthentication, _monitor, _logger, _runtime) = (requestAuthentication, monitor, logger, runtime);
        requestOptions.ApiOptions.Subscribe(options => _latestOptions = options);
        // Facades make their clients for a channel: before there is one, there is nothing to call.
        _options = requestOptions.ApiOptions.CombineLatest(requestSettings.ApiSettings, static (options, _) => options);
    }

    public IObservable<TResult> ServerStreamingRequest<TResult>(
        Func<CallOptions, AsyncServerStreamingCall<TResult>> call, RequestType requestType, bool mayBeSilent,
        [CallerMemberName] string name = "") =>
        Request<TResult>(requestType, name, mayBeSilent, (options, receive, cancellation) => Read(call, options, receive, cancellation));

    public IObservable<TResult> UnaryRequest<TResult>(
        Func<CallOptions, AsyncUnaryCall<TResult>> call, RequestType requestType, [CallerMemberName] string name = "")
    {
        string? id = null;
        return Request<TResult>(requestType, name, false, async (options, receive, cancellation) =>
        {
            // It outlives failures: nobody knows whether a call that was never answered has been carried out.
            id ??= Guid.NewGuid().ToString("N");
            var answer = await Ask(call, WithRequestId(options, id), cancellation);
            id = null;
            receive(answer);
        });
    }

    IObservable<TResult> Request<TResult>(RequestType type, string name, bool mayBeSilent, Attempt<TResult> attempt) =>
        Observable.Create<TResult>(observer =>
        {
            var cancellation = new CancellationDisposable();
            Run(type, name, mayBeSilent, attempt, observer, cancellation.Token);
            return cancellation;
        });

    async void Run<TResult>(
        RequestType type, string name, bool mayBeSilent, Attempt<TResult> attempt, IObserver<TResult> observer,
        CancellationToken cancellation)
    {
        using var pauses = new ExponentialBackoff();
        var renewals = 0;
        var player = type == RequestType.Unauthenticated ? null : _latestOptions?.Player;
        while (true)
        {
            var stamp = 0;
            string? token = null;
            Exception? failure = null;
            try
            {
                var options = await Prepare(type, player, name, cancellation);
                token = type == RequestType.Unauthenticated ? null : options.AccessToken;
                if (!mayBeSilent)
                    stamp = _monitor.TickLastActionTimestamp();
                await attempt(
                    type == RequestType.Unauthenticated ? options.UnauthenticatedCallOptions : options.AuthenticatedCallOptions, Receive,
                    cancellation);
            }
            catch (Exception e)
            {
                failure = e;
            }

            if (cancellation.IsCancellationRequested)
            {
                _monitor.Withdraw(stamp);
                return;
            }
            if (failure == null)
            {
                observer.OnCompleted();
                return;
            }
            if (failure is RpcException unanswered && RequestException.IsUnanswered(unanswered) && pauses.MoveNext())
            {
                _logger.Warning($"RequestProvider: {name} doesn't reach the backend. Retrying in {pauses.Current}...");
                await Task.Delay(pauses.Current, _runtime.TimeProvider, cancellation)
                    .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
                continue;
            }
            failure = Explain(failure, name);
            if (!string.IsNullOrEmpty(token) && IsAboutToken(failure) && renewals++ < MostRenewals)
            {
                _logger.Info("RequestProvider: Access token expired. Attempting to refresh it...");
                // Of several calls that were refused together, only the first may drop the token that all of them carried.
                if (_latestOptions?.AccessToken == token)
                    _requestAuthentication.ClearAccessToken();
                type = RequestType.AwaitAuthentication;
                continue;
            }
            _logger.Info($"RequestProvider: {name} has failed.");
            observer.OnError(failure);
            return;
        }

        void Receive(TResult message)
        {
            if (cancellation.IsCancellationRequested)
                return;
            pauses.Reset();
            renewals = 0;
            _monitor.ResetLastActionTimestamp();
            try
            {
                observer.OnNext(message);
            }
            catch (Exception e)
            {
                // It ends the subscription, but it is no failure of the call.
                _logger.Exception(e);
            }
        }
    }

    /// <summary>The options to call with, as soon as they suit the request.</summary>
    Task<ApiOptions> Prepare(RequestType type, string? player, string name, CancellationToken cancellation) => _options
        .Where(options =>
        {
            // What one player has asked for must not happen to the next one. Whoever signs out knows that it won't be done, so no screen
            // tells.
            if (player != null && options.Player != player)
                throw new ClientException(ErrorCodes.NetworkError, $"{name} was asked for by a player who is no longer signed in.");
            if (type != RequestType.AwaitAuthentication || !string.IsNullOrEmpty(options.AccessToken))
                return true;
            _logger.Info($"RequestProvider: No access token for {name}. Will wait for one...");
            return false;
        })
        .FirstAsync().ToTask(cancellation);

    /// <summary>Puts into the words of the error service why a call has failed for good.</summary>
    Exception Explain(Exception failure, string name)
    {
        if (failure is RpcException rpc)
            failure = RequestException.From(rpc);
        if (failure is RequestException { ErrorCode: not ErrorCodes.NetworkError })
            _monitor.ResetLastActionTimestamp();
        // As long as other calls are answered, no screen tells of a lost connection, so the player has to hear of this one.
        return failure is TimeoutException && _monitor.IsAnswering
            ? new ClientException(ErrorCodes.RequestTimedOut, $"{name} was never answered.", failure)
            : failure;
    }

    /// <summary>Whether the backend might have answered the same call with another token.</summary>
    static bool IsAboutToken(Exception failure) =>
        failure is RequestException refusal
            && (refusal.ResponseStatus == StatusCode.Unauthenticated || refusal.ErrorCode == ErrorCodes.AccessTokenExpired);

    static CallOptions WithRequestId(CallOptions options, string id)
    {
        var headers = new Metadata();
        foreach (var header in options.Headers ?? [])
            headers.Add(header);
        headers.Add(RequestIdHeader, id);
        return options.WithHeaders(headers);
    }

    async Task<TResult> Ask<TResult>(Func<CallOptions, AsyncUnaryCall<TResult>> call, CallOptions options, CancellationToken cancellation)
    {
        using var attempt = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        try
        {
            // Even the fastest answer waits for the frame loop: whoever subscribes must hold the subscription before it is called back.
            return await Task.Run(async () =>
            {
                using var started = call(options.WithCancellationToken(attempt.Token));
                return await started.ResponseAsync;
            }, attempt.Token).WaitAsync(UnaryLimit, _runtime.TimeProvider, cancellation)
                .ConfigureAwait(ConfigureAwaitOptions.ForceYielding | ConfigureAwaitOptions.ContinueOnCapturedContext);
        }
        finally
        {
            attempt.Cancel();
        }
    }

    async Task Read<TResult>(
        Func<CallOptions, AsyncServerStreamingCall<TResult>> call, CallOptions options, Action<TResult> receive,
        CancellationToken cancellation)
    {
        using var started = call(options.WithCancellationToken(cancellation));
        // The end travels behind the messages, on the same way.
        var ended = new TaskCompletionSource();
        _ = Task.Run(async () =>
        {
            try
            {
                await foreach (var message in started.ResponseStream.ReadAllAsync(cancellation))
                    _runtime.MainThread.Post(() => receive(message));
                _runtime.MainThread.Post(ended.SetResult);
            }
            catch (Exception e)
            {
                _runtime.MainThread.Post(() => ended.SetException(e));
            }
        }, CancellationToken.None);
        await ended.Task;
    }
}
