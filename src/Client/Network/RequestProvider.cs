using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using System.Runtime.CompilerServices;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Errors.Screens;
using Fieldmark.Client.Navigation;
using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>
/// Waits for what a call needs, makes it, and decides what its failures mean. Whoever has called only ever hears answers, refusals,
/// and that nobody has answered: everything else is told to the player here, and the call made again.
/// </summary>
public sealed class RequestProvider : IRequestProvider
{
    /// <summary>Carries the same text for all attempts at one call, so that the backend does what is asked only once.</summary>
    public const string RequestIdHeader = "zqv-request-id";

    /// <summary>How often a single call is made again when nobody answers. Streams never give up.</summary>
    const int MostRetries = 5;

    static readonly TimeSpan FirstPause = TimeSpan.FromSeconds(0.1), LongestPause = TimeSpan.FromSeconds(5);

    /// <summary>One try at a call. It hands over every message, and ends as the call ends.</summary>
    delegate Task Attempt<out TResult>(CallOptions options, Action<TResult> receive, CancellationToken cancellation);

    Attempts _attempts = null!;
    IObservable<ApiOptions> _options = null!;
    ApiOptions? _latestOptions;
    IRequestAuthentication _requestAuthentication = null!;
    NetworkErrorMonitor _monitor = null!;
    IErrorService _errorService = null!;
    UnableNotice? _notice;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    Task _told = Task.CompletedTask;

    /// <summary>
    /// The calls that have been made and not been answered yet. Whoever steps the game faster than the clock lets no time pass meanwhile.
    /// </summary>
    public int Unanswered { get; private set; }

    void Initialise(
        IRequestOptions requestOptions, IRequestSettings requestSettings, IRequestAuthentication requestAuthentication,
        NetworkErrorMonitor monitor, IErrorService errorService, UnableNotice? notice, IGameLogger logger, Runtime runtime)
    {
        (_errorService, _notice, _attempts) = (errorService, notice, new Attempts(runtime));
        (_requestAuthentication, _monitor, _logger, _runtime) = (requestAuthentication, monitor, logger, runtime);
        requestOptions.ApiOptions.Subscribe(options => _latestOptions = options);
        // Facades make their clients for a channel: before there is one, there is nothing to call.
        _options = requestOptions.ApiOptions.CombineLatest(requestSettings.ApiSettings, static (options, _) => options);
    }

    public IObservable<TResult> ServerStreamingRequest<TResult>(
        Func<CallOptions, AsyncServerStreamingCall<TResult>> call, RequestType requestType, bool mayBeSilent,
        [CallerMemberName] string name = "")
    {
        Note("ServerStreamingRequest", name, requestType);
        return Request<TResult>(requestType, name, mayBeSilent, int.MaxValue,
            (options, receive, cancellation) => _attempts.Read(call, options, receive, cancellation));
    }

    public IObservable<TResult> UnaryRequest<TResult>(
        Func<CallOptions, AsyncUnaryCall<TResult>> call, RequestType requestType, [CallerMemberName] string name = "")
    {
        Note("UnaryRequest", name, requestType);
        string? id = null;
        return Request<TResult>(requestType, name, false, MostRetries, async (options, receive, cancellation) =>
        {
            // It outlives failures: nobody knows whether a call that was never answered has been carried out.
            id ??= Guid.NewGuid().ToString("N");
            var answer = await _attempts.Ask(call, WithRequestId(options, id), cancellation);
            id = null;
            receive(answer);
        });
    }

    /// <param name="name">A facade's, with the operation after a dot.</param>
    void Note(string kind, string name, RequestType requestType) =>
        _logger.Info($"RequestProvider::{kind}: '{name.Replace(".", "' - '", StringComparison.Ordinal)}' - '{requestType}'");

    IObservable<TResult> Request<TResult>(
        RequestType type, string name, bool mayBeSilent, int retries, Attempt<TResult> attempt) =>
        Observable.Create<TResult>(observer =>
        {
            var cancellation = new CancellationDisposable();
            Run(type, name, mayBeSilent, retries, attempt, observer, cancellation.Token);
            return cancellation;
        });

    async void Run<TResult>(
        RequestType type, string name, bool mayBeSilent, int retries, Attempt<TResult> attempt, IObserver<TResult> observer,
        CancellationToken cancellation)
    {
        using var pauses = new ExponentialBackoff(FirstPause, LongestPause, int.MaxValue);
        var isRenewed = false;
        var isAwaited = false;
        var player = type == RequestType.Unauthenticated ? null : _latestOptions?.Player;
        using var end = Disposable.Create(() => _notice?.Forget(observer));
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
                {
                    stamp = _monitor.TickLastActionTimestamp();
                    (isAwaited, Unanswered) = (true, Unanswered + 1);
                }
                await attempt(
                    type == RequestType.Unauthenticated ? options.UnauthenticatedCallOptions : options.AuthenticatedCallOptions, Receive,
                    cancellation);
            }
            catch (Exception e)
            {
                failure = e;
            }
            NoteAnswer();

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
            failure = Explain(failure, name);
            var kind = (failure as RequestException)?.Kind;
            if (kind == FailureKind.SignedOut && !string.IsNullOrEmpty(token))
            {
                _logger.Exception(failure);
                Renew(token);
                type = RequestType.AwaitAuthentication;
                if (!isRenewed)
                {
                    isRenewed = true;
                    continue;
                }
                // Whoever doesn't take the new token either can't do his part.
                kind = FailureKind.Unable;
            }
            if (kind is FailureKind.Unable or FailureKind.Closed)
                await Tell(observer, (RequestException)failure, mayBeSilent, cancellation);
            else if (kind != FailureKind.Unanswered || retries-- == 0)
            {
                _logger.Info($"RequestProvider: {name} has failed.");
                observer.OnError(failure);
                return;
            }
            pauses.MoveNext();
            _logger.Warning($"RequestProvider: {name} can't be done now: {failure.Message} Retrying in {pauses.Current}...");
            await Task.Delay(pauses.Current, _runtime.TimeProvider, cancellation)
                .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        }

        void NoteAnswer()
        {
            if (isAwaited)
                (isAwaited, Unanswered) = (false, Unanswered - 1);
        }

        void Receive(TResult message)
        {
            NoteAnswer();
            if (cancellation.IsCancellationRequested)
                return;
            pauses.Reset();
            isRenewed = false;
            _monitor.ResetLastActionTimestamp();
            _notice?.Forget(observer);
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
            _logger.Info("RequestProvider: No access token. Will wait for one...");
            return false;
        })
        .FirstAsync().ToTask(cancellation);

    /// <summary>Puts into the words of the error service why a call has failed for good.</summary>
    Exception Explain(Exception failure, string name)
    {
        if (failure is RpcException rpc)
            failure = RequestException.From(rpc);
        if (failure is RequestException { Kind: not FailureKind.Unanswered })
            _monitor.ResetLastActionTimestamp();
        // As long as other calls are answered, no screen tells of a lost connection, so the player has to hear of this one.
        return failure is TimeoutException && _monitor.IsAnswering
            ? new ClientException(ErrorCodes.RequestTimedOut, $"{name} was never answered.", failure)
            : failure;
    }

    void Renew(string token)
    {
        _logger.Info("RequestProvider: Access token expired. Attempting to refresh it...");
        // Of several calls that were refused together, only the first may drop the token that all of them carried.
        if (_latestOptions?.AccessToken == token)
            _requestAuthentication.ClearAccessToken();
    }

    /// <summary>Tells the player, once for all calls, why nothing comes of them. A match goes on without, and isn't disturbed.</summary>
    async Task Tell(object call, RequestException failure, bool mayBeSilent, CancellationToken cancellation)
    {
        if (_runtime.IsInMatch())
        {
            _notice?.Forget(call);
            return;
        }
        if (failure.Kind != FailureKind.Closed)
        {
            // The player needn't sign in again, whatever the server says of his token.
            _notice?.Tell(call, failure.Kind == FailureKind.SignedOut ? null : failure.ErrorCode, mayBeSilent);
            return;
        }
        if (_told.IsCompleted)
            _told = _errorService.ReportException(failure).ToTask();
        await _told.WaitAsync(cancellation)
            .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
    }

    static CallOptions WithRequestId(CallOptions options, string id)
    {
        var headers = new Metadata();
        foreach (var header in options.Headers ?? [])
            headers.Add(header);
        headers.Add(RequestIdHeader, id);
        return options.WithHeaders(headers);
    }
}
